#pragma once

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string_view>
#include <vector>

#include "engine/base/handle.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/modules/control.h"
#include "game/config/tables/level_item_base.h"
#include "game/play/audio/notes/tone_field.h"
#include "game/play/touch/lines/touch_const.h"
#include "game/progress/player/player_level_data.h"

namespace Proj_Pvlo {
struct SettleScoreConfig;
}

namespace Proj_Pvlo::Touch {

class TouchLevel;

// Hands fingers to the keys they lie on, judges what the notes report, keeps combo, health and score, and
// tells when the level is won or lost.
class TouchControl : public GameFrame::ControlBase<TouchControl>, public Audio::ToneJudge {
 public:
  TouchControl();
  void OnInit() override;
  void Updata(float elapseSeconds, float realElapseSeconds) override;
  void OnDispose() override;

  // While off no finger reaches a key; those on keys count as lifted.
  using GameFrame::ControlBase<TouchControl>::ActiveUpdate;
  void ActiveUpdate(bool active) override;

  // The level to be judged; none when it has ended in whatever way, which also calls a planned success off.
  void SetLevel(TouchLevel* level);
  // Full health, an empty record, no items.
  void InitLevelTouch(int levelId);
  // Keys without a song: only fingers are handed on.
  void InitFreeTouch();
  void InitDrumSetTouch() { InitFreeTouch(); }

  // A finger on a key during this frame. Times in ms on the level clock.
  struct KeyFinger {
    engine::Handle<Audio::ToneKeyBase> key;
    int finger = 0;
    engine::Vec3 point{0};
    float pressure = 1;
    std::optional<double> fromMs, untilMs;  // it came or left in this frame
  };
  // In order of time; what the notes do by themselves in between comes in its place.
  void TouchKeys(std::vector<KeyFinger> fingers);

  TouchDetectType DetectTouchByPos(double posZ) const override;
  void TouchBlock(double posZ, bool isUseItem, const Audio::NoteMoment& moment) override;
  bool CheckLevelItemTrigger(LevelItemType levelItemType) override;
  void PlayToneAudio(const MusicPlayConfig& musicConfig, float forcePercent) override;
  void PlanToneAudio(const MusicPlayConfig& musicConfig, double inMs) override;
  void PlayTone(const MusicPlayConfig& musicConfig) override;
  int GetScore(int hitCount, TouchDetectType type) const;

  // The keys of a keyboard that stand for so many tracks, from left to right; none for other numbers.
  static std::vector<std::string_view> LettersOf(size_t tracks);

  int HitCount() const { return hitCount_; }  // combo
  int LevelHP() const override { return levelHP_; }
  TouchDetectType PlayTouchDetectType() const override { return playTouchDetectType_; }
  Player::PlayerLevelData& LevelDataPlaying() { return levelDataPlaying_; }
  // Of the judgement that is being told by "Touch_ShowTouchDetect".
  const Audio::NoteMoment& JudgedNote() const { return judged_; }

  int GetReliveGoldCost() const;
  // Pays, unless a video was watched for it, and goes on. False when the player can't pay.
  bool LevelRelive(ReliveType reliveType);

  // Items chosen before a level (product → count) and those in force (product → item).
  bool PurchaseLevelProduct(int productId, int productCount);
  void SettleLevelItem();
  GameFrame::OrderedMap<int, int> purchaseLevelProducts;
  GameFrame::OrderedMap<int, std::shared_ptr<LevelItemBase>> LevelItems;

  void ChangeLevelPlayRate(bool isUp);

  // The score of a run without a fault.
  int FullScore();
  // The first grade whose percentage the score reaches.
  const SettleScoreConfig& GetLevelScoreSettleConfig(int score);

 private:
  void UpdateTouch();
  void AddTouches(std::vector<KeyFinger>& fingers);
  void AddLetters(std::vector<KeyFinger>& fingers);
  void AddLetter(std::vector<KeyFinger>& fingers, int finger, std::string_view letter,
                 Audio::ToneKeyBase* key);
  TouchDetectType TouchPerfect();
  TouchDetectType TouchGreat(bool useItem);
  TouchDetectType TouchGood(bool useItem);
  TouchDetectType TouchMiss(bool useItem);
  void ChangeLevelHP(int value);
  float ForceOf(const MusicPlayConfig& musicConfig, float forcePercent) const;
  void TakeBackTones();
  void CheckTonePlayOver(int toneId);
  void PlanSuccess();
  void LevelOver();
  void BuyLevelItem(int productId);
  void CallSuccessOff();
  double LevelMs() const;
  void LiftAll();

  TouchLevel* level_ = nullptr;
  Player::PlayerLevelData levelDataPlaying_;
  int hitCount_ = 0;
  int levelHP_ = 0;
  int levelToneCountOutId_ = 0;  // the closing fade begins behind it
  int lastToneId_ = 0;
  std::set<int> plannedTones_;
  TouchDetectType playTouchDetectType_ = TouchDetectType::Count;
  Audio::NoteMoment judged_;
  std::optional<int> nowLevelFullScore_;
  std::optional<double> finaleMs_, successMs_;  // on the level clock, so that a pause holds them
  bool isSongOver_ = false;
  bool isOutOfHealth_ = false;
  std::map<int, engine::Handle<Audio::ToneKeyBase>> fingerKeys_;  // where each finger lay last
};

}  // namespace Proj_Pvlo::Touch
