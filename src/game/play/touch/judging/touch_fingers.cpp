// Which fingers lie on which keys, and since when.
#include <algorithm>
#include <cmath>
#include <limits>
#include <string_view>
#include <utility>

#include "engine/base/clock.h"
#include "engine/input/input.h"
#include "engine/render/drawable.h"
#include "engine/scene/collider.h"
#include "engine/scene/scene_object.h"
#include "engine/time/game_time.h"
#include "game/play/audio/notes/block_schedule.h"
#include "game/play/audio/notes/tone_key_base.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/play/touch/judging/touch_level.h"

namespace Proj_Pvlo::Touch {

using Audio::ToneKeyBase;
using engine::Input;
using engine::TouchPhase;

namespace {

float PressureOf(const engine::Touch& touch) {
  if (!Input::PressureSupported()) return 1;
  auto& full = TouchConst::maxTouchPressure;
  // The first touch sets the measure for later ones. With a maximum of 4 and a share of 0.5, full
  // is 2, and a pressure of 1 counts as 0.5.
  if (!full) full = touch.maximumPressure * TouchConst::useMaxTouchPercent;
  return std::max(touch.pressure / *full, TouchConst::useMinTouchPercent);
}

// When it happened on the key's clock, which still shows the last frame.
double MomentOf(const ToneKeyBase& key, double happenedSeconds) {
  // Before the start the clock has no running frame into which the event could be placed.
  if (!key.IsStartTone) return key.ClockMs();
  const double frameMs = engine::GameTime().Delta() * 1000.0;
  const double ageMs = (engine::Clock::SteadySeconds() - happenedSeconds) * 1000;
  // In a frame of 16 ms, an event 5 ms old lands 11 ms after the clock's reading. Older ones are
  // held at its start and later ones at its end, so no moment falls outside the frame.
  return key.ClockMs() + std::clamp(frameMs - ageMs, 0.0, frameMs);
}

bool HasEnded(const engine::Touch& touch) {
  return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
}

}  // namespace

std::vector<std::string_view> TouchControl::LettersOf(size_t tracks) {
  switch (tracks) {
    case 3:
      return {"F", "Space", "J"};
    case 4:
      return {"D", "F", "J", "K"};
    case 5:
      return {"D", "F", "Space", "J", "K"};
    case 12:  // as the keys of a piano lie
      return {"A", "W", "S", "E", "D", "F", "T", "G", "Y", "H", "U", "J"};
    default:
      return {};
  }
}

void TouchControl::ActiveUpdate(bool active) {
  // Fingers are forgotten as well as lifted, so one that still rests on a key when the control is
  // switched on again counts as newly arrived.
  if (!active) {
    LiftAll();
    TakeBackTones();
  }
  GameFrame::ControlBase<TouchControl>::ActiveUpdate(active);
}

void TouchControl::LiftAll() {
  // A key may be gone by now; its finger is then just forgotten.
  for (const auto& [finger, key] : fingerKeys_)
    if (key) key->FingerOff(finger, key->ClockMs());
  fingerKeys_.clear();
}

// The two collectors only read fingerKeys_, and TouchKeys updates it afterwards. Both therefore
// compare with where the fingers lay in the last frame.
void TouchControl::UpdateTouch() {
  if (!level_) return;
  std::vector<KeyFinger> fingers;
  AddTouches(fingers);
  AddLetters(fingers);
  TouchKeys(std::move(fingers));
}

void TouchControl::AddTouches(std::vector<KeyFinger>& fingers) {
  engine::Camera* const camera = level_->SceneCamera();
  if (!camera) return;
  int slot = 0;
  for (const engine::Touch& touch : Input::Touches()) {
    if (slot++ == TouchConst::MaxFingerCount) break;
    std::optional<engine::RayHit> hit;
    // An ended touch gets no ray and so no key, which makes the comparison below report it as
    // leaving.
    if (!HasEnded(touch)) {
      const auto ray = camera->ScreenRay(touch.position);
      hit = engine::CastRay(ray.origin, ray.direction);
    }
    ToneKeyBase* const key = hit ? hit->object->Get<ToneKeyBase>() : nullptr;
    const auto before = fingerKeys_.find(touch.id);
    ToneKeyBase* const left = before == fingerKeys_.end() ? nullptr : before->second.Get();
    // A finger that slides from one key to another yields two entries with the same touch time:
    // the old key with untilMs, the new one with fromMs. One that rests on its key yields a single
    // entry without times.
    if (left && left != key)
      fingers.push_back({left, touch.id, {}, 1, std::nullopt, MomentOf(*left, touch.time)});
    if (!key) continue;
    KeyFinger finger{key, touch.id, hit->point, PressureOf(touch), std::nullopt, std::nullopt};
    if (left != key) finger.fromMs = MomentOf(*key, touch.time);
    fingers.push_back(finger);
  }
}

// Letters are fingers as well.
void TouchControl::AddLetters(std::vector<KeyFinger>& fingers) {
  std::vector<TouchLevel::Letter> letters = level_->Letters();
  if (letters.empty()) {
    const auto names = LettersOf(level_->LevelToneKeys().Count());
    auto name = names.begin();
    for (const auto& [index, key] : level_->LevelToneKeys())
      if (name != names.end()) letters.push_back({*name++, key.Get()});
  }
  // The number goes up even for a letter without a key, so each letter keeps its finger from frame
  // to frame as long as the list keeps its order.
  int finger = TouchConst::FirstLetterFinger;
  for (const auto& [name, key] : letters) AddLetter(fingers, finger++, name, key);
}

void TouchControl::AddLetter(std::vector<KeyFinger>& fingers, int finger, std::string_view letter,
                             ToneKeyBase* key) {
  // It may stand for another key by now; the one that it holds stays down.
  const auto held = fingerKeys_.find(finger);
  if (held != fingerKeys_.end() && held->second) key = held->second.Get();
  if (!key) return;
  const engine::Vec3 place = key->Object()->Position();
  // Starts from the last frame and follows the events, so that a second press or release in a row
  // is passed over.
  bool isHeld = held != fingerKeys_.end();
  for (const engine::KeyEvent& event : Input::Keys()) {
    if (event.key != letter || event.repeat || event.down == isHeld) continue;
    const double now = MomentOf(*key, event.time);
    isHeld = event.down;
    if (event.down)
      fingers.push_back({key, finger, place, 1, now, std::nullopt});
    else if (!fingers.empty() && fingers.back().finger == finger)
      fingers.back().untilMs = now;  // a press shorter than the frame
    else
      fingers.push_back({key, finger, place, 1, std::nullopt, now});
  }
  // Held since an earlier frame: without times, the entry only carries the touch on.
  if (isHeld && held != fingerKeys_.end())
    fingers.push_back({key, finger, place, 1, std::nullopt, std::nullopt});
  else if (!isHeld && Input::KeyHeld(letter) && !Input::KeyWentDown(letter))  // pressed during a pause
    fingers.push_back({key, finger, place, 1, key->ClockMs(), std::nullopt});
}

void TouchControl::TouchKeys(std::vector<KeyFinger> fingers) {
  // Those that leave come first: notes are checked against the times of the fingers.
  for (const KeyFinger& finger : fingers) {
    // Only pure departures. A short press has both times and is handled whole in the loop below.
    if (finger.fromMs || !finger.untilMs) continue;
    if (finger.key) finger.key->FingerOff(finger.finger, *finger.untilMs);
    // Has to happen before arrivals are entered: a sliding finger has the same number on both
    // keys, and erasing later would lose the new one.
    fingerKeys_.erase(finger.finger);
  }
  // Resting fingers have no arrival time and go first; those with equal times keep the order in
  // which they were collected.
  std::stable_sort(fingers.begin(), fingers.end(), [](const KeyFinger& a, const KeyFinger& b) {
    constexpr double kBefore = -std::numeric_limits<double>::infinity();
    return a.fromMs.value_or(kBefore) < b.fromMs.value_or(kBefore);
  });
  for (const KeyFinger& finger : fingers) {
    if (!finger.fromMs && finger.untilMs) continue;
    // Notes due before this press have their turn first, so that the press meets them as they
    // stood at its moment.
    if (finger.fromMs) Audio::BlockSchedule::RunBefore(*finger.fromMs);
    // A note may have ended the level, and the keys with it.
    if (!ActiveUpdate()) return;
    if (!finger.key) continue;
    if (finger.fromMs) {
      // A press that also ended in this frame goes on and off here and is never entered as lying
      // on the key.
      finger.key->FingerOn(finger.finger, *finger.fromMs);
      if (finger.untilMs)
        finger.key->FingerOff(finger.finger, *finger.untilMs);
      else
        fingerKeys_[finger.finger] = finger.key;
    }
    // Reached by resting fingers as well as new ones, including a press that has just been lifted
    // again.
    finger.key->ToneKeyTouch(finger.finger, finger.point, finger.pressure);
  }
}

}  // namespace Proj_Pvlo::Touch
