/*
 * Measures how long single frames of a song's logic take, with scene objects for the notes but
 * nothing drawn. The benchmark first writes a song of two minutes together with the touches that
 * play it. A level made from both is then stepped until it has a result, and each step is timed on
 * its own. Blocks that the level gives back go to a pool and are handed out again, so new objects
 * are built only when the pool is empty.
 */
#include <benchmark/benchmark.h>

#include <chrono>
#include <vector>

#include "distribution.h"
#include "engine/render/drawable.h"
#include "engine/scene/scene_object.h"
#include "game/config/tables/music_play_config.h"
#include "game/config/tables/system_tables.h"
#include "game/play/audio/notes/block_disappear.h"
#include "game/play/judge/quiet_level.h"

namespace {

using engine::SceneObject;
using namespace Proj_Pvlo;

constexpr int kTracks = 5;
constexpr int kSongMs = 120000;

// Notes with pictures as a scene has them: a mesh of 24 corners, lines that the judgement line swallows.
class PicturedLevel : public Judge::QuietLevel {
 public:
  using QuietLevel::QuietLevel;
  // A block from the pool comes back as it was released, still inactive and with its components. A
  // new one gets a head and two bars, whose meshes have 24 + 4 + 4 = 32 corners together.
  SceneObject* GetToneBlock(const Audio::ToneBlockParams&) override {
    if (!pool_.empty()) {
      SceneObject* const block = pool_.back();
      pool_.pop_back();
      return block;
    }
    SceneObject* const block = SceneObject::Create("note");
    SceneObject* const head = SceneObject::Create("head", block);
    head->Add<engine::MeshRenderer>()->vertices.resize(24);
    head->Add<Audio::BlockDisappear_Click>();
    SceneObject* const lines = SceneObject::Create("gameObjectLine", block);
    for (const char* name : {"normalBar", "grayBar"}) {
      SceneObject* const bar = SceneObject::Create(name, lines);
      SceneObject* const line = SceneObject::Create("line", bar);
      SceneObject* const end = SceneObject::Create("bar", bar);
      line->Add<engine::MeshRenderer>()->vertices.resize(4);
      end->Add<Audio::BlockDisappear_LineBar>();
      // Each line refers to the end piece of its own bar, so the end has to exist before this.
      line->Add<Audio::BlockDisappear_Line>()->LineBar = end;
    }
    return block;
  }
  void ReleaseToneBlock(SceneObject* block, const Audio::ToneBlockParams&) override {
    block->SetActive(false);
    pool_.push_back(block);
  }

 private:
  std::vector<SceneObject*> pool_;
};

// Ten touches and ten tones of the accompaniment a second, every fourth touch held.
void BusySongWithoutDrawing(benchmark::State& state) {
  SystemTables::Instance().settingConfig.AllMusic_HP = 100;
  std::vector<MusicPlayConfig> notes;
  std::vector<Judge::KeyTouch> touches;
  // 1200 steps of 100 ms, each with two notes and one touch.
  for (int time = 0; time < kSongMs; time += 100) {
    MusicPlayConfig note;
    note.id = static_cast<int>(notes.size()) + 1;
    note.time = time;
    note.toneIndex = 1;
    notes.push_back(note);
    // The same struct is changed and stored a second time, so ids run on without gaps: 1 and 2,
    // then 3 and 4.
    ++note.id;
    // At 800 ms this gives track 8 % 5 + 1 = 4, and 8 % 4 == 0 makes the note a held one.
    note.toneIndex = time / 100 % kTracks + 1;
    note.playType = time / 100 % 4 == 0 ? 2 : 1;
    if (note.playType == 2) note.KeyParam = 300, note.KeyParam2 = 100;
    notes.push_back(note);
    // The held note at 800 ms is touched from 820 to 1130 ms, which ends before its track comes up
    // again at 1300.
    touches.push_back({note.toneIndex, time + 20.0, time + 30.0 + note.KeyParam});
  }
  std::vector<double> ms;
  for (auto _ : state) {
    // A new level for each iteration begins with an empty pool; building it is not part of the
    // frame times.
    PicturedLevel level(notes, touches);
    while (level.GetResult() == Judge::QuietLevel::Result::None) {
      const auto start = std::chrono::steady_clock::now();
      // The step is fixed, so the song advances equally per frame however fast the machine is.
      level.Frame(1 / 60.0);
      ms.push_back(
          std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    state.counters["missed"] = Touch::TouchControl::I().LevelDataPlaying().MissCount;
  }
  ReportSpread(state, "frame_ms", std::move(ms));
}
BENCHMARK(BusySongWithoutDrawing)->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace
