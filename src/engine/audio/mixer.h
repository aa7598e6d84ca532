#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <deque>
#include <memory>
#include <utility>

#include "engine/audio/limiter.h"
#include "engine/audio/spsc_queue.h"
#include "engine/audio/synth_core.h"

namespace engine {

struct ClipSamples;

// A source as the callback sees it.
struct MixerVoice {
  // Written by the main thread.
  std::atomic<float> left{1};
  std::atomic<float> right{1};
  std::atomic<bool> loop{false};
  // Written by the callback.
  std::atomic<double> position{0};  // seconds
  std::atomic<bool> playing{false};

  // The callback's own.
  ClipSamples* clip = nullptr;
  double frame = 0;
  bool active = false;
  bool jumped = false;          // the sound breaks off or sets in somewhere: smooth the step
  std::int64_t startFrame = 0;  // silent before it, and on time from then on; 0: began when it could
  float gain[2] = {1, 1};
  float last[2] = {0, 0};
  float step[2] = {0, 0};
  int stepFrames = 0;
  MixerVoice* next = nullptr;
};

struct MixerCommand {
  enum Kind { Add, Remove, SetClip, Play, Pause, Seek, SetSynth, NoteOn, NoteOff, AllNotesOff, DropPlanned };

  Kind kind;
  MixerVoice* voice = nullptr;
  ClipSamples* clip = nullptr;
  double seconds = 0;
  SynthCore* synth = nullptr;
  ToneKind tone = ToneKind::Piano;
  int key = 0;
  int velocity = 0;
  std::int64_t lengthFrames = 0;
  std::int64_t startFrame = 0;  // 0: at once
  std::uint64_t number = 0;     // set by Post()
};

// Adds up all that sounds. One thread posts commands, another (the device's callback) renders; neither waits
// for the other. Commands take effect at the next border of 64 frames, even within a running callback. What
// the callback may still be reading is handed to Retire() and freed by the posting thread once the callback
// has let go of it.
class Mixer {
 public:
  static constexpr int kBlockFrames = SynthCore::kBlockFrames;

  explicit Mixer(int sampleRate);
  ~Mixer();

  // The posting thread.
  std::uint64_t Post(MixerCommand command);
  bool HasApplied(std::uint64_t number) const { return applied_.load(std::memory_order_acquire) >= number; }
  // Keeps the object until the callback has seen everything posted so far.
  void Retire(std::shared_ptr<const void> object);
  void Collect();
  void SetMasterVolume(float volume) { masterVolume_.store(volume, std::memory_order_relaxed); }
  float MasterVolume() const { return masterVolume_.load(std::memory_order_relaxed); }
  int SampleRate() const { return sampleRate_; }
  // The sample that sounds as the game's running frame begins.
  void SetNow(std::int64_t frame) { now_ = frame; }
  // The sample so many ms after it; 0 for what begins at once.
  std::int64_t FrameIn(double ms) const;
  // For a device whose time stands still while it renders: recordings that are still being decoded are waited
  // for.
  void SetMayWait() { mayWait_ = true; }

  // The rendering thread. Interleaved stereo.
  void Render(float* stereo, int frames);
  // Time passes for all sources, but nothing is computed that could be heard.
  void Skip(int frames);

 private:
  void FlushWaiting();
  void ApplyCommands(bool audible);
  void Apply(const MixerCommand& command, bool audible);
  void Strike(const MixerCommand& note);
  void StrikePlanned();
  bool IsDue(std::int64_t startFrame) const;
  void RenderBlock();

  const int sampleRate_;
  bool mayWait_ = false;
  SpscQueue<MixerCommand, 4096> queue_;
  std::atomic<std::uint64_t> applied_{0};
  std::atomic<float> masterVolume_{1};

  // The posting thread's.
  std::uint64_t posted_ = 0;
  std::int64_t now_ = 0;
  std::deque<MixerCommand> waiting_;  // while the queue is full
  std::deque<std::pair<std::uint64_t, std::shared_ptr<const void>>> retired_;

  // The rendering thread's.
  MixerVoice* voices_ = nullptr;
  SynthCore* synth_ = nullptr;
  std::int64_t frame_ = 0;                 // the next block begins with it
  std::array<MixerCommand, 256> planned_;  // notes to come, in no order
  std::size_t plannedCount_ = 0;
  Limiter limiter_;
  float masterGain_ = 1;
  float block_[2 * kBlockFrames] = {};
  int blockAt_ = kBlockFrames;
};

}  // namespace engine
