/*
 * Gives level tests a running level without pictures. The constructor fills the shared tables,
 * Play or Start builds a QuietLevel from notes and scripted touches, and a message listener copies
 * the verdicts from the shared TouchControl into judged. A test steps the level in frames of fixed
 * length, then compares judged, health or result with what it expects. Tables and control are
 * singletons, so state would run over from test to test if the constructor did not set it and the
 * destructor did not reset the engine.
 */
#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "engine/base/reset.h"
#include "framework/core/events/msg_dispatcher.h"
#include "game/config/tables/music_play_config.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/play/judge/quiet_level.h"

// Levels without pictures, with round numbers in the tables: health 100, a miss costs 10, a hit gives 2.
class LevelTest : public testing::Test {
 protected:
  using TouchControl = Proj_Pvlo::Touch::TouchControl;
  using QuietLevel = Proj_Pvlo::Judge::QuietLevel;
  using KeyTouch = Proj_Pvlo::Judge::KeyTouch;
  using Notes = std::vector<Proj_Pvlo::MusicPlayConfig>;
  using Touches = std::vector<KeyTouch>;

  struct Judgement {
    int note;
    int clock;
    std::string type;
    bool operator==(const Judgement&) const = default;
    friend std::ostream& operator<<(std::ostream& out, const Judgement& judgement) {
      return out << judgement.note << ' ' << judgement.type << " at " << judgement.clock;
    }
  };

  LevelTest() {
    // A reference, so these writes land in the shared table. A test may change a value there, as
    // one does with CorrectHP, because the constructor runs anew for the next test.
    auto& setting = Proj_Pvlo::SystemTables::Instance().settingConfig;
    setting.AllMusic_HP = 100;
    setting.MissHP = 10;
    setting.CorrectHP = 2;
    setting.AllMusic_PlayWaitTime = setting.AllMusic_DownTime = 3000;
    // With 3000 ms of fall over 25 units, a note due in 1500 ms stands at 12.5; the picture tests
    // compute with this.
    setting.AllMusic_DownPos = 25;
    setting.Touch_GreatTime = 60;
    setting.Touch_GoodTime = 132;
    setting.Touch_DetectTime = 240;
    setting.Touch_MissUpTime = 192;
    setting.Touch_MissDownTime = 216;
    setting.Relive_Gold_BaseCost = 100;
    setting.Relive_Gold_MaxCost = 800;
    Proj_Pvlo::MusicTables::Instance().dicGameMode.Clear();
    Proj_Pvlo::MusicTables::Instance().dicHit = {{1, Hits(1, 10, 100, 60, 30)},
                                                 {2, Hits(2, 9999, 200, 120, 60)}};
    Proj_Pvlo::MusicTables::Instance().dicSettleScore = {
        {1, Grade(1, 95, "SSS")}, {2, Grade(2, 60, "A")}, {3, Grade(3, 0, "C")}};
    SetFall();
  }
  ~LevelTest() override {
    // Members die only after this body, so without this line the level would still be alive when
    // the engine is reset.
    level.reset();
    engine::Reset();
  }

  static void SetFall(int rate = 100, int adapt = 0) {
    Proj_Pvlo::Touch::TouchConst::InitFallAndLines(rate, adapt);
  }

  static Proj_Pvlo::HitConfig Hits(int id, int upTo, int perfect, int great, int good) {
    Proj_Pvlo::HitConfig row;
    row.id = id, row.hitCount = upTo;
    row.perfectScore = perfect, row.greatScore = great, row.goodScore = good;
    return row;
  }
  static Proj_Pvlo::SettleScoreConfig Grade(int id, double percent, const char* text) {
    Proj_Pvlo::SettleScoreConfig row;
    row.id = id, row.scorePercent = percent, row.gradeText = text;
    return row;
  }

  // Notes get the ids 1, 2, 3 … by Number.
  static Proj_Pvlo::MusicPlayConfig Tap(int key, int time, int type = 1) {
    Proj_Pvlo::MusicPlayConfig row;
    row.time = time, row.toneIndex = key, row.playType = type, row.force = 80;
    return row;
  }
  static Proj_Pvlo::MusicPlayConfig Hold(int key, int time, int length, int interval) {
    auto row = Tap(key, time, 2);
    row.KeyParam = length, row.KeyParam2 = interval;
    return row;
  }
  static Proj_Pvlo::MusicPlayConfig Slide(int time, std::vector<int> keys, std::vector<int> times,
                                          int interval) {
    // The first key is read here, before the next statement moves keys away; keys must not be
    // empty.
    auto row = Tap(keys[0], time, 3);
    row.slideTones = std::move(keys), row.slideTimes = std::move(times), row.slideDetectTime = interval;
    return row;
  }
  // Taken by value, so the caller's notes keep their ids.
  static Notes Number(Notes notes) {
    for (size_t i = 0; i < notes.size(); ++i) notes[i].id = static_cast<int>(i) + 1;
    return notes;
  }

  // Plays to the end, or until a note waits in vain, and notes every judgement.
  std::vector<Judgement> Play(const Notes& notes, const Touches& touches, double fps = 60) {
    Start(notes, touches);
    while (level->GetResult() == QuietLevel::Result::None && !level->IsLeftWaiting()) level->Frame(1 / fps);
    // A copy, so it survives the next Start, which clears judged.
    return judged;
  }
  void Start(const Notes& notes, const Touches& touches) {
    judged.clear();
    // make_unique builds the new level before the assignment drops the old one; the reset keeps
    // two levels from living at once.
    level.reset();
    level = std::make_unique<QuietLevel>(Number(notes), touches);
  }
  // Stops at the first frame that reaches clockMs, so at 60 fps it may overshoot by up to 16.7 ms.
  // The clock must be running: a paused level would never get there.
  void RunTo(double clockMs, double fps = 60) {
    while (level->ClockMs() < clockMs) level->Frame(1 / fps);
  }
  // A space follows each type, the last one too, as in "Perfect Miss ".
  std::string Types() const {
    std::string types;
    for (const Judgement& judgement : judged) types += judgement.type + ' ';
    return types;
  }

  TouchControl& control = TouchControl::I();
  std::unique_ptr<QuietLevel> level;
  std::vector<Judgement> judged;

 private:
  // Declared last, so it is destroyed before judged, the list its handler fills.
  engine::Subscription listening_ =
      GameFrame::MsgDispatcher::Subscribe("Touch_ShowTouchDetect", [this](const GameFrame::MsgArgs&) {
        const auto& note = control.JudgedNote();
        // Rounded to whole milliseconds, so that two runs can be compared with ==.
        judged.push_back({note.noteId, static_cast<int>(std::lround(note.clockMs)),
                          Proj_Pvlo::Touch::NameOf(control.PlayTouchDetectType())});
      });
};
