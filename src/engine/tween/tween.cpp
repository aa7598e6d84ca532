/*
 * Runs tweens from a list of shared states that the Tween handles point to as well. Begin lists a
 * state, Step advances it once a frame, and Finish or Kill only clears its `listed` flag; the
 * entry itself goes at the end of Step. Callbacks may therefore start, restart or kill tweens,
 * even their own, while the list is being stepped.
 */
#include "engine/tween/tween.h"

#include <algorithm>
#include <cmath>
#include <exception>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/reset.h"
#include "engine/time/game_time.h"

namespace engine {

struct TweenState {
  Handle<Mortal> owner;
  // Tells a tween made without an owner from one whose owner has ended; the handle is empty in
  // both cases.
  bool owned = false;
  std::function<void(float)> step;
  std::function<void()> done, killed;
  float seconds = 0, delay = 0, elapsed = 0;
  Ease ease = Ease::OutQuad;
  int loops = 1;
  bool backAndForth = false, realTime = false, kept = false, paused = false;
  bool listed = false;    // steps are due
  int64_t startedIn = 0;  // frame

  bool Alive() const { return !owned || owner; }
};

namespace {

using State = std::shared_ptr<TweenState>;

// Never deleted, so the list is still there while other statics are destroyed at exit.
std::vector<State>& Running() {
  static auto& running = *new std::vector<State>;
  return running;
}

const OnReset reset(ResetStep::Running, &Tweens::Clear);
int begun = 0;

void Begin(const State& state) {
  ++begun;
  state->elapsed = 0;
  state->startedIn = GameTime().FrameCount();
  if (std::exchange(state->listed, true)) return;
  // It may still stand in the list that is being stepped.
  if (std::find(Running().begin(), Running().end(), state) == Running().end()) Running().push_back(state);
}

// Unlisted before the callback runs, so that a kept tween restarted from there is listed anew and
// stays so. The callback is copied because it may be cleared or replaced meanwhile.
void Finish(const State& state) {
  state->listed = false;
  const auto done = state->done;
  if (!state->kept) state->done = nullptr;
  if (done) done();
}

void Advance(const State& state, float seconds) {
  state->elapsed += seconds;
  const float time = state->elapsed - state->delay;
  if (time < 0) return;
  // Without a duration all finite rounds are over at once.
  const float rounds = state->seconds > 0 ? time / state->seconds : 1e9f;
  const bool ends = state->loops >= 0 && rounds >= static_cast<float>(state->loops);
  // With 0.5 s, two loops back and forth and 0.75 s gone, rounds is 1.5: round 1 runs backwards at
  // share 0.5. At the end the last round counts, so this tween finishes on 0, where it began.
  const int round = ends ? std::max(state->loops, 1) - 1 : static_cast<int>(std::min(rounds, 1e9f));
  const bool back = state->backAndForth && round % 2 == 1;
  const float share = ends ? 1.f : rounds - static_cast<float>(round);
  const float elapsed = state->elapsed;
  state->step(Eased(state->ease, back ? 1 - share : share));
  // A restart inside the step sets elapsed to 0; finishing then would end the new run.
  const bool restarted = state->elapsed != elapsed;
  if (ends && state->listed && !restarted) Finish(state);
}

}  // namespace

// Both ends are exact for every ease, and t outside of 0 to 1 is held there. Between them the Back
// eases overshoot: OutBack at 0.5 gives about 1.088.
float Eased(Ease ease, float t) {
  constexpr float kOver = 1.70158f;
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  const float rest = 1 - t;
  switch (ease) {
    case Ease::Linear:
      return t;
    case Ease::InQuad:
      return t * t;
    case Ease::OutQuad:
      return 1 - rest * rest;
    case Ease::InOutQuad:
      return t < 0.5f ? 2 * t * t : 1 - 2 * rest * rest;
    case Ease::InCubic:
      return t * t * t;
    case Ease::OutCubic:
      return 1 - rest * rest * rest;
    case Ease::OutBack:
      return 1 - rest * rest * ((kOver + 1) * rest - kOver);
    case Ease::InBack:
      return t * t * ((kOver + 1) * t - kOver);
  }
  return t;
}

Tween& Tween::SetEase(Ease ease) {
  if (state_) state_->ease = ease;
  return *this;
}
Tween& Tween::SetDelay(float seconds) {
  if (state_) state_->delay = seconds;
  return *this;
}
Tween& Tween::SetRealTime(bool real) {
  if (state_) state_->realTime = real;
  return *this;
}
Tween& Tween::SetLoops(int count, bool backAndForth) {
  if (state_) state_->loops = count, state_->backAndForth = backAndForth;
  return *this;
}
Tween& Tween::SetKept(bool kept) {
  if (state_) state_->kept = kept;
  return *this;
}
Tween& Tween::OnDone(std::function<void()> done) {
  if (state_) state_->done = std::move(done);
  return *this;
}
Tween& Tween::OnKilled(std::function<void()> killed) {
  if (state_) state_->killed = std::move(killed);
  return *this;
}

bool Tween::Running() const {
  return state_ && state_->listed && !state_->paused && state_->Alive();
}
void Tween::Pause() {
  if (state_) state_->paused = true;
}
void Tween::Resume() {
  if (state_) state_->paused = false;
}

// A tween that has ended starts again only if it is kept.
void Tween::Restart() {
  if (!state_ || !state_->Alive() || (!state_->listed && !state_->kept)) return;
  state_->paused = false;
  Begin(state_);
}

void Tween::Kill() {
  // The local reference keeps the state alive even if the callback destroys this Tween. A tween
  // that is not listed just loses its handle, without the callback.
  const State state = std::exchange(state_, nullptr);
  if (!state || !std::exchange(state->listed, false)) return;
  state->kept = false;
  if (state->killed && state->Alive()) state->killed();
}

void Tween::Complete() {
  const State state = state_;
  if (!state || !state->listed || !state->Alive()) return;
  // Goes straight to 1, whatever the ease, delay or loops. The step may kill the tween, hence the
  // second look at `listed`.
  state->step(1);
  if (state->listed) Finish(state);
}

Tween Animate(Mortal* owner, float seconds, std::function<void(float)> step, Ease ease) {
  auto state = std::make_shared<TweenState>();
  state->owner = owner;
  state->owned = owner != nullptr;
  state->seconds = seconds;
  state->step = std::move(step);
  state->ease = ease;
  // The first step comes in a later frame, so setters chained to the result still take effect in
  // time.
  Begin(state);
  return Tween(std::move(state));
}

void Tweens::Step(float scaledSeconds, float realSeconds) {
  auto& running = Running();
  const int64_t frame = GameTime().FrameCount();
  const size_t count = running.size();
  // Tweens begun by callbacks are appended behind `count` and wait for the next call. Appending
  // can move the vector's storage, so it is read by index and the state is held by a copy; the
  // second bound covers a Clear from a callback.
  for (size_t i = 0; i < count && i < running.size(); ++i) {
    const State state = running[i];
    // When the owner is gone, the tween ends without either callback.
    if (!state->Alive()) state->listed = false;
    if (!state->listed || state->paused || state->startedIn == frame) continue;
    try {
      Advance(state, state->realTime ? realSeconds : scaledSeconds);
    } catch (const std::exception& error) {
      // Only the failing tween ends; the others are still stepped.
      state->listed = false;
      Log::Write(LogKind::Exception, std::string("An animation ended with an error: ") + error.what());
    }
  }
  std::erase_if(running, [](const State& state) { return !state->listed; });
}

int Tweens::Begun() {
  return begun;
}

void Tweens::Clear() {
  for (const State& state : std::exchange(Running(), {})) state->listed = false;
}

}  // namespace engine
