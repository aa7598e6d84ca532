#pragma once

#include <functional>
#include <memory>
#include <string>

namespace engine {

class Mixer;

enum class ToneKind { Piano, Drums };

// The piano and the drum set: tones made from a sound font in the device's callback. Keys are MIDI keys (60
// is the middle C; drums as in the usual percussion map). Main thread only.
class Synth {
 public:
  using Loaded = std::function<void(bool ok)>;

  explicit Synth(Mixer& mixer);
  ~Synth();
  Synth(const Synth&) = delete;
  Synth& operator=(const Synth&) = delete;

  // Answered at the start of a later frame. A font that is in use already is not read again; of several that
  // are asked for, the last one is used.
  void LoadFont(const std::string& path, Loaded loaded = nullptr);
  bool IsReady() const;

  // `volume` 0 to 1 is the tone's amplitude. After `lengthMs` of sound the key is let go; 0 leaves it down
  // until StopTone(). It sounds at once, or `inMs` after the running frame's time, exact to a millisecond
  // whenever the next frame comes. False when no font is ready or the volume is too low to hear.
  bool PlayTone(ToneKind kind, int key, float volume, int lengthMs = 0, double inMs = 0);
  // Takes back what has not begun yet.
  void DropPlanned();
  // Lets the key go: the tone fades as on a real piano.
  void StopTone(ToneKind kind, int key);
  void StopAll();

 private:
  struct Font;

  void Use(const std::shared_ptr<Font>& font);

  Mixer& mixer_;
  std::shared_ptr<Font> asked_;
  std::shared_ptr<Font> used_;
  std::shared_ptr<bool> alive_;  // while this object can take an answer
};

}  // namespace engine
