/*
 * Checks the moving scenery by stepping the engine loop and reading where the pieces under a
 * holder object stand. The fixture registers the animations and fills the tables with one song and
 * one play rate. Each test creates its holder first, makes an animation by name, then calls Init
 * and Start, and JoinSong where the beats matter. Dispose comes before the holder is destroyed.
 */
#include <gmock/gmock.h>

#include <cmath>
#include <set>

#include "engine/app/loop.h"
#include "engine/render/drawable.h"
#include "engine/scene/scene_object.h"
#include "engine/time/game_time.h"
#include "framework/core/modules/join_frames.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/play/level/scene/skin_animas.h"
#include "level_fixture.h"

namespace {

using engine::SceneObject;
using Proj_Pvlo::Level::SceneAnimaRegistry;

class SceneryTest : public LevelTest {
 protected:
  SceneryTest() {
    Proj_Pvlo::Level::RegisterScenery();
    auto& tables = Proj_Pvlo::MusicTables::Instance();
    Proj_Pvlo::PlayRateConfig rate;
    rate.id = 1, rate.blockRate = rate.flowRate = rate.terrainRate = rate.musicBPMRate = 100;
    tables.dicPlayRate = {{1, rate}};
    Proj_Pvlo::LevelConfig song;
    song.id = 11, song.levelMusicId = 1;
    tables.dicLevel = {{11, song}};
    Proj_Pvlo::MusicConfig music;
    music.id = 1, music.BPM = kBeatsPerMinute * 1000;
    tables.dicMusic = {{1, music}};
    skin.sceneFlowPosZ = 50;
    skin.musicFlowBPMRate = 1;
    skin.musicFlowDisposePosZ = -10;
    engine::GameTime().Begin(0);
    GameFrame::JoinFrames();
  }

  // Step is given the moment and not the span, so now keeps the running sum, also across the
  // rounds of one test.
  void Frame(double seconds) { engine::Loop::Step(now += seconds); }
  static SceneObject* Holder(const char* name, float pieceLength) {
    SceneObject* holder = SceneObject::CreateInWorld(name, nullptr);
    SceneObject::CreateInWorld("piece", holder)->Add<engine::MeshRenderer>()->SetFloor(0, 1, 0, pieceLength);
    return holder;
  }

  // About 619 ms a beat, unlike the 500 and 400 ms in the song's beat list, so pieces that kept to
  // this number would miss the beats.
  static constexpr int kBeatsPerMinute = 97;
  Proj_Pvlo::SkinSceneConfig skin;
  Proj_Pvlo::Level::SceneEffects effects;
  double now = 0;
};

// The song has beats of 500 ms, then of 400 ms; its clock shows -3 seconds when its first notes set out.
TEST_F(SceneryTest, WhatPassesByReachesTheLineOnEveryBeatAtItsOwnPace) {
  auto& beats = Proj_Pvlo::MusicTables::Instance().dicMusic.begin()->second.beats;
  // Goes 10500, 11000, 11400: the step changes once 11000 is reached.
  for (int ms = 1000; ms < 30'000; ms += ms < 11'000 ? 500 : 400) beats.push_back(ms);
  for (const double fps : {30.0, 60.0, 144.0}) {
    SceneObject* holder = Holder("objMusicFlowPat", 1);
    const auto scenery = SceneAnimaRegistry::Make("LevelPlay_SceneAnima_Skin1");
    scenery->Init(skin, 11, effects);
    scenery->Start();
    // The scenery runs on its own before the song joins, for 2.6 s at 30 fps but only 0.5 s at
    // 144, so the beats must not depend on when it started.
    for (int i = 0; i < 77; ++i) Frame(1 / fps);
    scenery->JoinSong();
    const double start = now + 3;
    std::vector<double> arrivals;  // in the song
    std::set<const SceneObject*> passed;
    while (now < start + 29) {
      Frame(1 / fps);
      for (const auto& flow : holder->Children()) {
        if (!flow->ActiveSelf()) continue;
        // A piece ahead of the line is forgotten, so it counts again when it is reused. Insert
        // succeeds only on the first frame past the line. Crossings before 0.9 s belong to no
        // beat, the first being at 1000 ms.
        if (flow->Position().z > 0)
          passed.erase(flow.get());
        else if (passed.insert(flow.get()).second && now > start + 0.9)
          arrivals.push_back((now - start) * 1000);
      }
    }
    // The loop ends at 29 s but the beats go on to 29800, so the last few are not awaited.
    ASSERT_GE(arrivals.size(), beats.size() - 4);
    // The tolerance is a little over one frame, 18.3 ms at 60 fps, because a crossing is seen only
    // on the frame after it.
    for (size_t i = 0; i < arrivals.size(); ++i)
      EXPECT_NEAR(arrivals[i], beats[i], 1100 / fps) << "beat " << i << " at " << fps;
    EXPECT_LT(holder->ChildCount(), 25) << "those that have passed come again";
    scenery->Dispose();
    SceneObject::DestroyNow(holder);
  }
}

TEST_F(SceneryTest, BordersCoverTheSceneAndComeAgainBehindTheLast) {
  struct Case {
    float length, far;
    int pieces;
  };
  // 80 / 20 gives 4 pieces and 80 / 30 is rounded up to 3, but pieces of length 1 stop at 52.
  for (const Case& one : {Case{20, 80, 4}, Case{30, 80, 3}, Case{1, 80, 52}}) {
    SceneObject* holder = Holder("objBorderFlowPat", one.length);
    skin.sceneFlowPosZ = one.far;
    const auto scenery = SceneAnimaRegistry::Make("LevelPlay_SceneAnima_Skin1");
    scenery->Init(skin, 11, effects);
    EXPECT_EQ(holder->ChildCount(), one.pieces) << one.length;
    scenery->Start();
    for (int i = 0; i < 900; ++i) Frame(1 / 60.0);
    std::vector<float> places;
    for (const auto& piece : holder->Children()) places.push_back(piece->Position().z);
    // Pieces that come again go behind the last one, so the order of the children is not the order
    // of their places.
    std::sort(places.begin(), places.end());
    EXPECT_GE(places.front(), -1.5f * one.length - 0.2f);
    for (size_t i = 1; i < places.size(); ++i)
      EXPECT_NEAR(places[i] - places[i - 1], one.length, 1e-2) << "gap behind piece " << i;
    scenery->Dispose();
    SceneObject::DestroyNow(holder);
  }
}

}  // namespace
