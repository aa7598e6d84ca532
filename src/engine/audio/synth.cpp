/*
 * Turns requests for tones into commands for the mixer and loads the font they are played with.
 * LoadFont() has a worker read it; Use() then hands the new core to the callback and retires the
 * old font. `asked_` is the font last requested and `used_` the one posted to the mixer, so they
 * differ while a new one is being read.
 */
#include "engine/audio/synth.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "engine/audio/mixer.h"
#include "engine/audio/synth_core.h"
#include "engine/base/log.h"
#include "engine/base/posted_jobs.h"
#include "engine/base/workers.h"

namespace engine {

struct Synth::Font {
  std::string path;
  std::vector<Loaded> answers;
  bool reading = true;
  std::shared_ptr<SynthCore> core;
};

Synth::Synth(Mixer& mixer) : mixer_(mixer), alive_(std::make_shared<bool>(true)) {}

Synth::~Synth() = default;

void Synth::LoadFont(const std::string& path, Loaded loaded) {
  if (!loaded) loaded = [](bool) {};
  if (asked_ && asked_->path == path) {
    if (asked_->reading) {
      asked_->answers.push_back(std::move(loaded));
    } else {
      // Posted, so that the answer doesn't run inside LoadFont().
      PostJob([loaded = std::move(loaded)] { loaded(true); });
    }
    return;
  }
  auto font = std::make_shared<Font>();
  font->path = path;
  font->answers.push_back(std::move(loaded));
  asked_ = font;
  // The reading job gets the font and the rate but not this object, which may be gone before it
  // ends.
  Workers::Run([font, rate = mixer_.SampleRate()] { font->core = SynthCore::Load(font->path, rate); },
               [this, font, alive = std::weak_ptr(alive_)] {
                 if (!alive.expired()) Use(font);
               });
}

void Synth::Use(const std::shared_ptr<Font>& font) {
  font->reading = false;
  bool ok = font->core != nullptr;
  if (!ok) {
    Log::Write(LogKind::Error, "The sound font " + font->path + " can't be read: tones stay " +
                                   (used_ ? "as they were" : "silent"));
    // Back to the font in use, so that asking for the failed path again starts a new read.
    if (asked_ == font) asked_ = used_;
  } else if (asked_ == font) {
    // Must be posted before Retire(), which keeps the old font until the commands posted so far
    // have been applied.
    mixer_.Post({.kind = MixerCommand::SetSynth, .synth = font->core.get()});
    mixer_.Retire(std::exchange(used_, font));
  }
  // Emptied first: an answer may call LoadFont() and must not change the list being walked.
  for (const Loaded& answer : std::exchange(font->answers, {})) answer(ok);
}

bool Synth::IsReady() const {
  return used_ != nullptr;
}

bool Synth::PlayTone(ToneKind kind, int key, float volume, int lengthMs, double inMs) {
  if (!IsReady() || key < 0 || key >= SynthCore::kKeys) return false;
  // The synthesiser's amplitude grows with the square of the velocity.
  int velocity = static_cast<int>(std::lround(127 * std::sqrt(std::clamp(volume, 0.0f, 1.0f))));
  // Volume 0.25 gives 64; 0.00001 gives 0, which MIDI takes for a note-off.
  if (velocity < 1) return false;
  // In 64 bits: at 48000 an int would overflow from about 45 seconds.
  std::int64_t length = std::int64_t{std::max(lengthMs, 0)} * mixer_.SampleRate() / 1000;
  mixer_.Post({.kind = MixerCommand::NoteOn,
               .tone = kind,
               .key = key,
               .velocity = velocity,
               .lengthFrames = length,
               .startFrame = mixer_.FrameIn(inMs)});
  return true;
}

void Synth::DropPlanned() {
  mixer_.Post({.kind = MixerCommand::DropPlanned});
}

void Synth::StopTone(ToneKind kind, int key) {
  if (key < 0 || key >= SynthCore::kKeys) return;
  mixer_.Post({.kind = MixerCommand::NoteOff, .tone = kind, .key = key});
}

void Synth::StopAll() {
  mixer_.Post({.kind = MixerCommand::AllNotesOff});
}

}  // namespace engine
