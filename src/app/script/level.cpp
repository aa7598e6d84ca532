/*
 * Starts, plays and ends levels for scripts and checks how a run went. PlayLevel goes the player's
 * way from the title to the song list and into the level. AutoPlay turns the level's notes into a
 * list of finger moves sorted by time and feeds them to the input as the level clock reaches them.
 * Win and Lose end the level directly, and ExpectReached compares the counts of the run. What
 * needs a running level gets it from RunningLevel, which fails the line when there is none.
 */
#include <algorithm>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "app/script/actions.h"
#include "app/script/commands.h"
#include "app/script/script.h"
#include "engine/input/input.h"
#include "engine/render/drawable.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/controls.h"
#include "framework/core/storage/data_manager.h"
#include "framework/lang/lang_module.h"
#include "game/config/main/mine_game_main.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/note_rows.h"
#include "game/play/audio/notes/tone_key_base.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/control/play_mode_base.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/progress/login/user_net_control.h"
#include "game/progress/skins/skin_manager.h"
#include "game/ui/common/loading_ui.h"
#include "game/ui/guide/guide_control.h"
#include "game/ui/mainmenu/level/level_fun_item_ui.h"
#include "game/ui/mainmenu/songs/music_info_ui.h"
#include "game/ui/mainmenu/songs/select_level.h"
#include "game/ui/mainmenu/title/home_ui.h"
#include "sdk/ads/ads_manager.h"
#include "sdk/core/krm_sdk_manager.h"

namespace app {

using namespace Proj_Pvlo;
using Level::LevelControl;
using Level::PlayModeBase;

namespace {

constexpr int kFirstFinger = 10;  // others may play along
// How long a tap lasts, and also a slide's step that has no length of its own.
constexpr double kTapMs = 60;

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

// Makes a press and a release for each touch a note needs. Types 1 and 11 are tapped, 2 is held,
// and 3 goes from key to key; other types get no touch.
std::vector<Move> MovesFor(const PlayModeBase& level, double lateMs) {
  std::vector<Move> moves;
  for (const auto& [id, row] : level.NowLevelMusicInfo()) {
    // With lateMs 90, a note at 2000 is touched at 2090, but one of type 11 at 1910.
    double at = row.time + lateMs;
    // What waits at the line can't be touched late, only early.
    if (row.playType == 11) at = row.time - lateMs;
    if (row.playType == 1 || row.playType == 11) AddTouch(moves, row.toneIndex, at, at + kTapMs);
    // The release is counted from the note's own time, so a late start shortens the hold instead
    // of moving its end.
    if (row.playType == 2) AddTouch(moves, row.toneIndex, at, row.time + HoldLength(row) + 5);
    if (row.playType != 3) continue;
    for (size_t step = 0; step < row.slideTones.size(); ++step) {
      // A step without a length still gets a tap but doesn't move the time on. From 1000 with
      // times 200, 0, 300: the first key is held 1000 to 1200, the second 1200 to 1260, the third
      // 1200 to 1500. slideTimes needs an entry for every tone.
      const double length = row.slideTimes[step] > 0 ? row.slideTimes[step] : kTapMs;
      AddTouch(moves, row.slideTones[step], at, at + length);
      at += row.slideTimes[step];
    }
  }
  // The notes come in the order of their ids, and their touches overlap, so they must be sorted
  // for AutoPlay to walk through them once. At equal times releases come first; otherwise a key
  // pressed again at that moment would lose its new touch to the old one's release.
  std::stable_sort(moves.begin(), moves.end(),
                   [](const Move& a, const Move& b) { return a.ms != b.ms ? a.ms < b.ms : a.down < b.down; });
  return moves;
}

void Push(const PlayModeBase& level, const Move& move) {
  const Audio::ToneKeyBase* const key = level.FindKey(move.key);
  // The key or the camera may be gone when a level is closing; the move is dropped then.
  if (!key || !level.SceneCamera()) return;
  const engine::Vec3 place = level.SceneCamera()->WorldToScreen(key->Object()->Position());
  // Each key has a finger of its own, so a release meets the press of the same key, and several
  // keys can be held at once.
  engine::Input::PushTouch(kFirstFinger + move.key,
                           move.down ? engine::TouchPhase::Began : engine::TouchPhase::Ended,
                           {place.x, place.y});
}

UI::LevelFunItemUI* Helpers() {
  return Screens::Get<UI::LevelFunItemUI>();
}

bool IsTitleOpen() {
  return Screens::Get<UI::HomeUI>() != nullptr;
}

bool IsLevelReady() {
  const auto* loading = Screens::Get<UI::LoadingUI>();
  // The helpers' screen must be there, and the loading screen absent or collapsed.
  return Helpers() && Helpers()->gameObject() && !(loading && !loading->gameObject()->IsCollapsed());
}

bool IsPlaying() {
  return Touch::TouchControl::I().ActiveUpdate();
}

bool IsAdvertOpen() {
  return KRMSDK::AdsManager::Instance().IsInterstOpen();
}

// An advert that comes before the level is closed.
bool IsPlayingAfterAdvert() {
  // This condition acts: each time it is asked, it presses the back key on an open advert. Use it
  // only where adverts are to be closed.
  const auto& goBack = KRMSDK::KRMSDKManager::Host().takesBackKey;
  if (IsAdvertOpen() && goBack) goBack();
  return IsPlaying();
}

// Enters the game if need be, starts the level from the song list, and presses "Play" unless helpers are to
// be chosen first.
engine::Routine PlayLevel(Words words) {
  const int id = static_cast<int>(words.Number(1, 0));
  co_await Reached(IsTitleOpen, 60);
  // Reached ends in the same way when the seconds are over, so the condition is asked again to
  // tell the two apart.
  if (!IsTitleOpen()) Fail("the game has not started");
  if (!MusicTables::Instance().dicLevel.ContainsKey(id)) Fail("there is no level " + std::to_string(id));
  // Skipped when the game has been entered before, as by an earlier "level".
  if (!MineGameMain::EnterGame) UserNetControl::I().Login();
  Screens::Open<UI::MusicInfoUI>();
  UI::SelectMusicLevel(id);
  const bool chooses = words.Text(2, "") == "choose";
  // With "choose", an open advert is left standing and counts as an end of the wait. Without it,
  // the same check closes the advert and goes on waiting for the level.
  const std::function<bool()> isReady = [chooses] {
    return IsLevelReady() || (chooses ? IsPlaying() || IsAdvertOpen() : IsPlayingAfterAdvert());
  };
  co_await Reached(isReady, 60);
  if (!isReady()) Fail("the level does not load");
  if (chooses || IsPlaying()) co_return;  // some begin by themselves
  // As the level isn't playing, isReady held because of IsLevelReady, so the helpers' screen
  // exists.
  Helpers()->Get<engine::Button>("btnStart")->Click();
  // An advert may also come after the button; the condition closes it.
  co_await Reached(IsPlayingAfterAdvert, 60);
}

std::vector<std::string> AllLevels() {
  std::vector<std::string> levels;
  const MusicTables& tables = MusicTables::Instance();
  for (const auto& [id, level] : tables.dicLevel) {
    const MusicConfig* music = tables.dicMusic.Find(level.levelMusicId);
    // Such as "12  # Title, 3". The title stays empty when the level's song is not in the table.
    levels.push_back(std::to_string(id) + "  # " + (music ? GameFrame::Lang{music->title}.Value() : "") +
                     ", " + std::to_string(level.difficultLevel));
  }
  return levels;
}

// The shared pointer keeps the level alive for a caller that waits over many frames. Both lists
// are filled when it returns, so callers may take the first key.
std::shared_ptr<PlayModeBase> RunningLevel() {
  const auto level = LevelControl::I().PlayModeInstance;
  if (!level || level->LevelToneKeys().empty() || level->NowLevelMusicInfo().empty())
    Fail("no level is being played");
  return level;
}

// Until the time or the level is over. The fingers stay where they are then.
engine::Routine AutoPlay(Words words) {
  const auto level = RunningLevel();
  const std::string how = words.Text(1, "perfect");
  // Any other word plays like "perfect".
  const double lateMs = how == "great" ? 90 : how == "good" ? 160 : 0;
  const std::vector<Move> moves = how == "none" ? std::vector<Move>() : MovesFor(*level, lateMs);
  // The clock is read from the first key, so there must be one; play checks this each time before
  // it asks.
  const auto clockMs = [&] { return level->LevelToneKeys().begin()->second->ClockMs(); };
  // A level may be joined midway: what lies before the clock is not played again.
  auto next =
      std::find_if(moves.begin(), moves.end(), [&](const Move& move) { return move.ms >= clockMs(); });
  // The fingers begin where they belong at this moment, on what is being held.
  std::map<int, bool> held;
  // Starting with false for every key also lifts fingers that an earlier autoplay left lying.
  for (const auto& [number, key] : level->LevelToneKeys()) held[number] = false;
  // The last move before now decides: a key pressed at 900 and released at 1200 is held when the
  // clock shows 1000.
  for (auto move = moves.begin(); move != next; ++move) held[move->key] = move->down;
  for (const auto& [number, isHeld] : held) Push(*level, {0, number, isHeld});
  // Serves as the condition of Reached but does the playing, once per check. It holds when the
  // keys are gone, which is the end of the level. It refers to locals of this routine, which live
  // on until the wait is over.
  const auto play = [&] {
    if (level->LevelToneKeys().empty()) return true;
    constexpr double kNextFrameMs = 1000.0 / 60;
    // Moves due within the next frame are sent now, as they would be late by the following check.
    // At 1000 ms everything up to about 1016.7 goes out.
    for (; next != moves.end() && next->ms <= clockMs() + kNextFrameMs; ++next) Push(*level, *next);
    return false;
  };
  co_await Reached(play, words.Number(2, 1000));
}

std::vector<std::string> WaysToPlay() {
  return {"perfect", "great", "good", "none"};
}

engine::Routine Win(Words words) {
  const auto level = RunningLevel();
  auto& touch = Touch::TouchControl::I();
  Player::PlayerLevelData& run = touch.LevelDataPlaying();
  // A full score of 2000 and "win 85" give 1700. The run is a reference to the live data, so it
  // must be filled in before Succeed ends the level.
  run.BestScore = static_cast<int>(touch.FullScore() * words.Number(1, 100) / 100);
  // Counts are only raised, never lowered: the combo to at least the number of notes, the perfect
  // hits to at least the combo.
  run.MaxHitCount = std::max(run.MaxHitCount, static_cast<int>(level->NowLevelMusicInfo().size()));
  run.PerfectCount = std::max(run.PerfectCount, run.MaxHitCount);
  level->Succeed();
  co_return;
}

std::vector<std::string> Shares() {
  return {"100", "95", "85", "75", "60", "40", "10"};
}

engine::Routine Lose(Words) {
  // This Fail is the level's own, not the one that fails a script's line.
  RunningLevel()->Fail(true);
  co_return;
}

// Makes the scene the player's own and plays in it from the next level on.
engine::Routine UseSkin(Words words) {
  auto* skins = GameFrame::DataManagerPool::Instance().GetModel<Skin::SkinManager>();
  const int id = static_cast<int>(words.Number(1, 1));
  if (!skins || !ItemTables::Instance().dicSkinScene.ContainsKey(id)) Fail("there is no such scene");
  // Unlocked first, so that the scene is the player's own when it is put to use.
  skins->Skin_SceneDatas.At(id).isUnlock = true;
  skins->UseSkinScene(id);
  co_return;
}

std::vector<std::string> AllSkins() {
  std::vector<std::string> skins;
  for (const auto& [id, skin] : ItemTables::Instance().dicSkinScene) skins.push_back(std::to_string(id));
  return skins;
}

// reached KIND COUNT …: the present or last run has come so far. Kinds: perfect, great, good, miss, combo,
// score; the score may be "full".
void ExpectReached(Script&, const Words& words) {
  const Player::PlayerLevelData& run = Touch::TouchControl::I().LevelDataPlaying();
  const std::map<std::string, int> reached{{"perfect", run.PerfectCount}, {"great", run.GreatCount},
                                           {"good", run.GoodCount},       {"miss", run.MissCount},
                                           {"combo", run.MaxHitCount},    {"score", run.BestScore}};
  // Words come in pairs: "reached perfect 120 miss 0" reads kinds at 1 and 3, counts at 2 and 4. A
  // kind without a count fails like an unknown one.
  for (size_t i = 1; i < words.Count(); i += 2) {
    const std::string& kind = words.Text(i);
    const auto count = reached.find(kind);
    if (count == reached.end() || i + 1 == words.Count()) Fail("nothing is known of '" + kind + "'");
    const int wanted =
        words.Text(i + 1) == "full" ? Touch::TouchControl::I().FullScore() : words.Whole(i + 1);
    // The count must be met exactly, not just passed; the first that differs ends the check.
    if (count->second != wanted)
      Fail(kind + " is " + std::to_string(count->second) + " instead of " + std::to_string(wanted));
  }
}

}  // namespace

void AddLevelCommands() {
  Actions::Add(
      {"level ID [choose]  play a level as from the song list; \"choose\" stops at its helpers,\n"
       "  or at an advert before it",
       PlayLevel, AllLevels});
  // Only sets a flag, so it belongs before the line that enters the game.
  Script::AddCommand("lesson",
                     "lesson  a new player who enters is taken through the first song, as in play;\n"
                     "  without it scripts come to the list of songs at once",
                     [](Script&, const Words&) { GuideControl::isGreeting = true; });
  Actions::Add({"autoplay perfect|great|good|none [SECONDS]  fingers that play it, until its end unless told",
                AutoPlay, WaysToPlay});
  // The captions warn that pressing outside a level reports an error; it comes from RunningLevel.
  Actions::Add({"lose  end the running level as lost", Lose, nullptr, "游戏结束(未在游戏点击会报错)"});
  Actions::Add({"win [PERCENT]  end it as won, with so much of the full score", Win, Shares,
                "游戏成功(未在游戏点击会报错)"});
  Actions::Add({"skin ID  play in this scene from the next level on", UseSkin, AllSkins});
  Script::AddCommand(
      "reached",
      "reached KIND COUNT …  what the run has come to: perfect, great, good, miss, combo or score;\n"
      "  a score may be \"full\"",
      ExpectReached);
}

}  // namespace app
