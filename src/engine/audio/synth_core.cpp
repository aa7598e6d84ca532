/*
 * Drives FluidSynth as a source that adds 64 frames at a time. Load() does the slow work, reading
 * the font and selecting instruments, before it hands the core out. AddBlock() first lets due keys
 * go, then renders tones and room, and moves `frame_` on even in silence. That counter is the time
 * base for the ends of keys and for the moment when the room has died away.
 */
#include "engine/audio/synth_core.h"

#include <fluidsynth.h>

#include <algorithm>

namespace engine {
namespace {

constexpr int kChannels[] = {0, 9};  // ToneKind → MIDI channel
constexpr int kDrumBank = 128;
constexpr int kVoices = 64;
// The room falls to a thousandth in 1.3 seconds, so 4 are ample for it to fade.
constexpr int kRingSeconds = 4;
constexpr double kGain = 1.5;  // a tone at full volume peaks at about a third: room for chords
constexpr int kChannelVolume = 7;
constexpr int kDrumVolume = 84;  // of 127, where the piano has 100: drums are recorded louder

int Channel(ToneKind kind) {
  return kChannels[static_cast<int>(kind)];
}

// The synthesiser may complain from inside the callback, where nothing may be written.
void SilenceSynthLog() {
  static const bool done = [] {
    for (int level : {FLUID_ERR, FLUID_WARN, FLUID_INFO, FLUID_DBG})
      fluid_set_log_function(level, nullptr, nullptr);
    return true;
  }();
  (void)done;
}

}  // namespace

struct SynthCore::Fluid {
  fluid_settings_t* settings = new_fluid_settings();
  fluid_synth_t* synth = nullptr;

  ~Fluid() {
    // The synth refers to its settings, so it goes first.
    if (synth) delete_fluid_synth(synth);
    delete_fluid_settings(settings);
  }

  bool Open(const std::string& fontPath, int sampleRate) {
    fluid_settings_setnum(settings, "synth.sample-rate", sampleRate);
    fluid_settings_setint(settings, "synth.polyphony", kVoices);
    fluid_settings_setint(settings, "synth.threadsafe-api", 0);
    // Loads the samples of selected instruments only, not of the whole font.
    fluid_settings_setint(settings, "synth.dynamic-sample-loading", 1);
    fluid_settings_setint(settings, "synth.lock-memory", 0);
    fluid_settings_setint(settings, "synth.chorus.active", 0);
    fluid_settings_setint(settings, "synth.reverb.active", 0);
    fluid_settings_setnum(settings, "synth.gain", kGain);
    synth = new_fluid_synth(settings);
    if (!synth) return false;
    int font = fluid_synth_sfload(synth, fontPath.c_str(), 0);
    if (font == FLUID_FAILED) return false;
    bool piano = fluid_synth_program_select(synth, Channel(ToneKind::Piano), font, 0, 0) == FLUID_OK;
    bool drums = fluid_synth_program_select(synth, Channel(ToneKind::Drums), font, kDrumBank, 0) == FLUID_OK;
    fluid_synth_cc(synth, Channel(ToneKind::Drums), kChannelVolume, kDrumVolume);
    // A font with just one of the two instruments is accepted.
    return piano || drums;
  }
};

std::shared_ptr<SynthCore> SynthCore::Load(const std::string& fontPath, int sampleRate) {
  SilenceSynthLog();
  auto fluid = std::make_unique<Fluid>();
  if (!fluid->Open(fontPath, sampleRate)) return nullptr;
  // The constructor is private, so std::make_shared can't reach it.
  return std::shared_ptr<SynthCore>(new SynthCore(std::move(fluid), sampleRate));
}

SynthCore::SynthCore(std::unique_ptr<Fluid> fluid, int sampleRate)
    : fluid_(std::move(fluid)), room_(sampleRate), ringFrames_(std::int64_t{kRingSeconds} * sampleRate) {}

SynthCore::~SynthCore() = default;

void SynthCore::NoteOn(ToneKind kind, int key, int velocity, std::int64_t lengthFrames) {
  fluid_synth_noteon(fluid_->synth, Channel(kind), key, velocity);
  // Striking a key again replaces its old end, so the end of an earlier note can't cut the new one
  // short.
  offAt_[static_cast<int>(kind)][key] = lengthFrames > 0 ? frame_ + lengthFrames : 0;
  silentFrom_ = frame_ + ringFrames_;
}

void SynthCore::NoteOff(ToneKind kind, int key) {
  fluid_synth_noteoff(fluid_->synth, Channel(kind), key);
  offAt_[static_cast<int>(kind)][key] = 0;
}

void SynthCore::AllOff() {
  // -1 means all channels. The keys are let go, and the tones fade.
  fluid_synth_all_notes_off(fluid_->synth, -1);
  for (auto& keys : offAt_) std::fill(std::begin(keys), std::end(keys), 0);
}

void SynthCore::LetGoDueKeys() {
  for (ToneKind kind : {ToneKind::Piano, ToneKind::Drums}) {
    for (int key = 0; key < kKeys; ++key) {
      std::int64_t at = offAt_[static_cast<int>(kind)][key];
      // A key goes at the border before its end: struck at frame 6400 for 100 frames, it is let go
      // at 6464, as 6500 lies before 6528.
      if (at && at < frame_ + kBlockFrames) NoteOff(kind, key);
    }
  }
}

void SynthCore::AddBlock(float* stereo) {
  LetGoDueKeys();
  // While voices sound, the silent time keeps moving off; after the last one, 192000 more frames
  // are rendered at 48000.
  if (fluid_synth_get_active_voice_count(fluid_->synth) > 0) silentFrom_ = frame_ + ringFrames_;
  if (frame_ < silentFrom_) {
    float block[2 * kBlockFrames];
    fluid_synth_write_float(fluid_->synth, kBlockFrames, block, 0, 2, block, 1, 2);
    // The tones have a block of their own, because the room must not answer what other sources
    // have put into `stereo`.
    room_.Add(block, kBlockFrames);
    for (int i = 0; i < 2 * kBlockFrames; ++i) stereo[i] += block[i];
  }
  frame_ += kBlockFrames;
}

}  // namespace engine
