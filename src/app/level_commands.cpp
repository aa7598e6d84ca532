/*
 * Lets a script load a level and play it with touches worked out from its notes. PlayLevel waits
 * for the game, starts the level and returns once it is ready and running; AutoPlay then needs
 * that running level. It turns the notes into a list of moves sorted by time, and before each
 * frame pushes those that are due. At the end it lifts the fingers and prints what the game has
 * counted.
 */
#include "app/level_commands.h"

#include <algorithm>
#include <charconv>
#include <iostream>
#include <string>
#include <vector>

#include "app/script.h"
#include "engine/input/input.h"
#include "engine/render/drawable.h"
#include "engine/scene/scene_object.h"
#include "game/config/config_mgr.h"
#include "game/config/note_rows.h"
#include "game/play/audio/keys/tone_key_base.h"
#include "game/play/level/level_control.h"
#include "game/play/level/modes/play_mode_base.h"
#include "game/play/touch/touch_control.h"

namespace app {

using namespace Proj_Pvlo;
using Level::LevelControl;
using Level::PlayModeBase;

namespace {

constexpr int kFirstFinger = 10;  // others may play along
constexpr double kTapMs = 60;

// A missing word gives the value for that case, but a word that is there must be a number to its
// end.
double Number(const Script::Words& words, size_t at, double otherwise) {
  if (at >= words.size()) return otherwise;
  double value = 0;
  const char* const end = words[at].data() + words[at].size();
  if (std::from_chars(words[at].data(), end, value).ptr != end)
    Script::Fail("'" + words[at] + "' is no number");
  return value;
}

// What a finger does: it comes to a key or leaves it, at a time on the level clock.
struct Move {
  double ms;
  int key;
  bool down;
};

void AddTouch(std::vector<Move>& moves, int key, double fromMs, double untilMs) {
  moves.push_back({fromMs, key, true});
  moves.push_back({untilMs, key, false});
}

// Lateness moves the start of a touch. A note of type 1 at 1000 ms, played 90 ms late, goes down
// at 1090 and up at 1150.
std::vector<Move> MovesFor(const PlayModeBase& level, double lateMs) {
  std::vector<Move> moves;
  for (const auto& [id, row] : level.NowLevelMusicInfo()) {
    double at = row.time + lateMs;
    if (row.playType == 1) AddTouch(moves, row.toneIndex, at, at + kTapMs);
    // The end is counted from the note's own time, so a late start makes the hold shorter and not
    // later.
    if (row.playType == 2) AddTouch(moves, row.toneIndex, at, row.time + HoldLength(row) + 5);
    if (row.playType != 3) continue;
    for (size_t step = 0; step < row.slideTones.size(); ++step) {
      // A step without a time still needs a touch that lasts, but does not put off the next one.
      // Times of 200 and 0 from 1000 ms give touches from 1000 to 1200 and from 1200 to 1260.
      const double length = row.slideTimes[step] > 0 ? row.slideTimes[step] : kTapMs;
      AddTouch(moves, row.slideTones[step], at, at + length);
      at += row.slideTimes[step];
    }
  }
  // At the same time leaving comes before coming, so a key struck twice in a row is let go before
  // it is pressed again.
  std::stable_sort(moves.begin(), moves.end(),
                   [](const Move& a, const Move& b) { return a.ms != b.ms ? a.ms < b.ms : a.down < b.down; });
  return moves;
}

void Push(const PlayModeBase& level, const Move& move) {
  const Audio::ToneKeyBase* const key = level.FindKey(move.key);
  if (!key || !level.SceneCamera()) return;
  const engine::Vec3 place = level.SceneCamera()->WorldToScreen(key->Object()->Position());
  // Each key has its own finger, key 2 the finger 12, so that the release ends the touch which
  // began there and chords don't mix.
  engine::Input::PushTouch(kFirstFinger + move.key,
                           move.down ? engine::TouchPhase::Began : engine::TouchPhase::Ended,
                           {place.x, place.y});
}

// level ID: loads it without the screens before it and lets its notes fall.
void PlayLevel(Script& script, const Script::Words& words) {
  const int id = static_cast<int>(Number(words, 1, 0));
  if (!script.WaitFor([] { return !ConfigMgr::Instance().dicLevel.empty() && LevelControl::Exists(); }, 60))
    Script::Fail("the game has not started");
  script.Wait(1);
  const LevelConfig* const row = ConfigMgr::Instance().dicLevel.Find(id);
  if (!row) Script::Fail("there is no level " + std::to_string(id));
  // The mode comes from the level's row and is set before the level is started.
  GameDefine::SetPlayMode(static_cast<GamePlayMode>(row->playMode));
  LevelControl::I().StartPlayMode(id);
  const auto isReady = [] {
    const auto& level = LevelControl::I().PlayModeInstance;
    return level && level->IsReady();
  };
  if (!script.WaitFor(isReady, 60)) Script::Fail("the level does not load");
  LevelControl::I().LevelStart();
}

// autoplay perfect|great|good|none [SECONDS]: until the time or the level is over.
void AutoPlay(Script& script, const Script::Words& words) {
  const auto level = LevelControl::I().PlayModeInstance;
  if (!level || level->LevelToneKeys().empty()) Script::Fail("no level is being played");
  const std::string how = words.size() > 1 ? words[1] : "perfect";
  const double lateMs = how == "great" ? 90 : how == "good" ? 160 : 0;
  const std::vector<Move> moves = how == "none" ? std::vector<Move>() : MovesFor(*level, lateMs);
  // Takes the first key's clock, so there must be a key; play looks for that before it asks.
  const auto clockMs = [&] { return level->LevelToneKeys().begin()->second->ClockMs(); };
  // When the level is already under way, moves that lie behind the clock are left out.
  auto next =
      std::find_if(moves.begin(), moves.end(), [&](const Move& move) { return move.ms >= clockMs(); });
  const auto play = [&] {
    if (level->LevelToneKeys().empty()) return true;
    // A touch pushed now is met by the frame to come, so moves up to one frame ahead are due: at
    // 1000 ms those up to about 1016.7.
    constexpr double kNextFrameMs = 1000.0 / 60;
    for (; next != moves.end() && next->ms <= clockMs() + kNextFrameMs; ++next) Push(*level, *next);
    return false;
  };
  script.WaitFor(play, Number(words, 2, 1000));
  // When the time ran out in mid-level, fingers may still be down.
  for (const auto& [number, key] : level->LevelToneKeys()) Push(*level, {0, number, false});
  const Player::PlayerLevelData& reached = Touch::TouchControl::I().LevelDataPlaying();
  std::cout << "perfect " << reached.PerfectCount << ", great " << reached.GreatCount << ", good "
            << reached.GoodCount << ", miss " << reached.MissCount << ", combo " << reached.MaxHitCount
            << ", score " << reached.BestScore << " of " << Touch::TouchControl::I().FullScore() << std::endl;
}

}  // namespace

void AddLevelCommands() {
  Script::AddCommand("level", PlayLevel);
  Script::AddCommand("autoplay", AutoPlay);
}

}  // namespace app
