#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/audio/room.h"
#include "engine/audio/synth.h"

namespace engine {

// The synthesiser itself, made ready on a loader's thread and from then on used by the callback alone: none
// of its calls needs a lock, and choosing instruments, which reads samples, is over before the callback gets
// to see it.
class SynthCore {
 public:
  static constexpr int kBlockFrames = 64;  // tones start and end on these borders
  static constexpr int kKeys = 128;

  // None when the font can't be read.
  static std::shared_ptr<SynthCore> Load(const std::string& fontPath, int sampleRate);
  ~SynthCore();

  // `lengthFrames` 0: until NoteOff().
  void NoteOn(ToneKind kind, int key, int velocity, std::int64_t lengthFrames);
  void NoteOff(ToneKind kind, int key);
  void AllOff();

  // Adds the next block to interleaved stereo.
  void AddBlock(float* stereo);

 private:
  struct Fluid;

  SynthCore(std::unique_ptr<Fluid> fluid, int sampleRate);
  void LetGoDueKeys();

  std::unique_ptr<Fluid> fluid_;
  Room room_;
  std::int64_t frame_ = 0;
  std::int64_t ringFrames_;  // how long the room rings on after the last tone
  std::int64_t silentFrom_ = 0;
  std::int64_t offAt_[2][kKeys] = {};  // 0: no end set
};

}  // namespace engine
