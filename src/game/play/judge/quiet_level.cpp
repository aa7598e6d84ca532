/*
 * Plays a level frame by frame without showing it, feeding recorded touches to the real touch
 * control. The constructor builds the keys from the rows, registers the level with the shared
 * TouchControl and starts it; each Frame then runs the hooks set there. Touch times are shifted by
 * the time spent waiting for fingers, because the level clock stands still meanwhile. The
 * destructor detaches the level and resets the engine's running state, so two levels must not
 * overlap.
 */
#include "game/play/judge/quiet_level.h"

#include <algorithm>

#include "engine/base/reset.h"
#include "engine/time/game_time.h"
#include "framework/core/modules/update_manager.h"
#include "game/config/tables/note_rows.h"
#include "game/play/audio/notes/make_tone_key.h"
#include "game/play/audio/notes/pause_tone_key.h"
#include "game/play/audio/notes/register_notes.h"

namespace Proj_Pvlo::Judge {

using Touch::TouchControl;

namespace {
constexpr int kAfterLastMs = 1000;  // longer than a note stays when it is over
}

QuietLevel::QuietLevel(const std::vector<MusicPlayConfig>& rows, std::vector<KeyTouch> touches, int fadeMs)
    : touches_(std::move(touches)) {
  Audio::RegisterNotes();
  // Sets the shared frame time back to 0, where time_ starts as well.
  engine::GameTime() = {};
  engine::GameTime().Begin(0);
  // Fingers are handed over before the touch control updates, so it judges them in the same frame.
  // While a note waits, the clock gets no further: the frame's length goes to waitedMs_ and
  // touches are given only up to the present moment.
  frame_.modules = [this](float scaled, float real) {
    const double frameMs = scaled * 1000.0;
    const bool isWaiting = Audio::PauseToneKey::IsAnyAwaited(keys_);
    if (isRunning_ && isWaiting) waitedMs_ += frameMs;
    if (isRunning_) GiveTouches(ClockMs() + (isWaiting ? 0 : frameMs));
    TouchControl::I().Updata(scaled, real);
  };
  frame_.handles = [](float, float) { GameFrame::UpdateManager::Instance().Update(); };
  // Stable, so touches that begin together keep their order from the file. GiveTouches relies on
  // the sorting, as it stops at the first touch that lies ahead.
  std::stable_sort(touches_.begin(), touches_.end(),
                   [](const KeyTouch& a, const KeyTouch& b) { return a.down < b.down; });
  int endMs = 0;
  for (const MusicPlayConfig& row : rows) {
    rows_.Add(row.id, row);
    // A toneIndex below 1 lands on key 1. Keys that only a slide passes are made without getting
    // the row.
    MakeKey(std::max(row.toneIndex, 1))->UpdateToneConfig(row);
    for (const int tone : row.slideTones) MakeKey(tone);
    endMs = std::max(endMs, row.time + HoldLength(row));
  }
  // Counted from the last row, though an earlier long note may end later: with the last row at
  // 9000 and the latest end at 9500 the delay is 1500 ms.
  if (!rows.empty()) config_.delayTime = endMs - rows.back().time + kAfterLastMs;
  config_.downTime = fadeMs;
  TouchControl::I().SetLevel(this);
  TouchControl::I().InitLevelTouch(config_.id);
  LevelPlayPause(true, true);
}

QuietLevel::~QuietLevel() {
  // Detached first, so that TouchControl no longer points at a level whose keys are being stopped.
  TouchControl::I().SetLevel(nullptr);
  for (const auto& [index, key] : keys_)
    if (key) key->StopTone();
  engine::Reset(engine::ResetStep::Running);
}

// Rows on the same key share one object: an index that was made before gets its existing key.
Audio::ToneKeyBase* QuietLevel::MakeKey(int toneKeyIndex) {
  if (const auto* made = keys_.Find(toneKeyIndex)) return made->Get();
  auto* const object = engine::SceneObject::Create("key");
  Audio::LevelToneKey* const key = Audio::MakeToneKey(*object, *this, TouchControl::I());
  key->Init(toneKeyIndex, true, nullptr);
  keys_.Add(toneKeyIndex, key);
  return key;
}

Audio::ToneKeyBase* QuietLevel::FindKey(int toneKeyIndex) const {
  const auto* const key = keys_.Find(toneKeyIndex);
  return key ? key->Get() : nullptr;
}

// The keys are started, paused and frozen together, so the first one speaks for the level. Without
// keys the clock reads 0.
double QuietLevel::ClockMs() const {
  const auto* const key = keys_.empty() ? nullptr : keys_.begin()->second.Get();
  return key ? key->ClockMs() : 0;
}

void QuietLevel::Relive() {
  result_ = Result::None;
  TouchControl::I().LevelRelive(Touch::ReliveType::AD);
}

void QuietLevel::PlayTone(const MusicPlayConfig& musicConfig, float forcePercent) {
  if (onTone) onTone(musicConfig, forcePercent);
}

// A pause forgets the fingers and rewinds the touch list. GiveTouches then walks it from the
// start, skips what ended before the clock and gives the rest as new.
void QuietLevel::LevelPlayPause(bool isPlay, bool) {
  isRunning_ = isPlay;
  // Fingers that still lie on keys when it goes on press them anew.
  if (!isPlay) fingers_.clear(), nextTouch_ = 0;
  RunKeys(isPlay && !Audio::PauseToneKey::IsAnyAwaited(keys_));
  TouchControl::I().ActiveUpdate(isPlay);
}

void QuietLevel::RunKeys(bool isRunning) {
  for (const auto& [index, key] : keys_) key->StartPauseKey(isRunning);
}

// Freezing puts every key on the time of the next note, so the clock stops at the note and not a
// fraction of a frame beside it: 2000 ms becomes a StartTimer of 2. Unfreezing does nothing while
// another note is still awaited.
void QuietLevel::Freeze(bool frozen) {
  if (frozen) {
    const double clockMs = Audio::PauseToneKey::NextNoteMs(keys_);
    for (const auto& [index, key] : keys_) key->StartTimer = clockMs / 1000;
  } else if (Audio::PauseToneKey::IsAnyAwaited(keys_)) {
    return;
  }
  RunKeys(!frozen);
}

// Fingers still lying on keys don't count, only touches yet to begin.
bool QuietLevel::IsLeftWaiting() const {
  return nextTouch_ == touches_.size() && Audio::PauseToneKey::IsAnyAwaited(keys_);
}

// Gives what happens up to `untilMs` on the level clock. After 400 ms of waiting, a touch noted at
// 3000 begins at 2600.
void QuietLevel::GiveTouches(double untilMs) {
  std::vector<TouchControl::KeyFinger> given;
  const auto give = [&](int finger, bool isNew) {
    const KeyTouch& touch = touches_[finger];
    TouchControl::KeyFinger one;
    one.key = FindKey(touch.key);
    one.finger = finger;
    // A new finger can't begin in the past: one whose start is already over begins at the present
    // clock.
    if (isNew) one.fromMs = std::max(touch.down - waitedMs_, ClockMs());
    if (touch.up - waitedMs_ <= untilMs) one.untilMs = touch.up - waitedMs_;
    if (one.key) given.push_back(one);
  };
  const auto isLifted = [&](int finger) { return touches_[finger].up - waitedMs_ <= untilMs; };
  for (const int finger : fingers_) give(finger, false);
  // Lifted fingers are removed only after they were given, so the touch control still learns when
  // they left.
  std::erase_if(fingers_, isLifted);
  for (; nextTouch_ < touches_.size() && touches_[nextTouch_].down - waitedMs_ <= untilMs; ++nextTouch_) {
    const int finger = static_cast<int>(nextTouch_);
    // Over before this frame, as happens when the list was rewound by a pause.
    if (touches_[finger].up - waitedMs_ < ClockMs()) continue;
    give(finger, true);
    // A touch that begins and ends within the frame is given once, with both times, and never
    // kept.
    if (!isLifted(finger)) fingers_.push_back(finger);
  }
  TouchControl::I().TouchKeys(std::move(given));
}

void QuietLevel::Frame(double seconds) {
  engine::Loop::Step(time_ += seconds, frame_);
}

}  // namespace Proj_Pvlo::Judge
