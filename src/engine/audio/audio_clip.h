#pragma once

#include <memory>
#include <string>

namespace engine {

struct ClipSamples;

// A recording (mp3, ogg or wav). The first second is decoded at once, so that it can be played right away;
// the rest of a long one follows on a thread of its own.
class AudioClip {
 public:
  // Any thread. `file` holds the file's bytes. None when it can't be read; `error` then says why.
  static std::shared_ptr<AudioClip> Decode(std::string file, std::string* error = nullptr);
  static std::shared_ptr<AudioClip> Load(const std::string& path, std::string* error = nullptr);

  ~AudioClip();
  AudioClip(const AudioClip&) = delete;
  AudioClip& operator=(const AudioClip&) = delete;

  double LengthSeconds() const;
  const ClipSamples& Samples() const { return *samples_; }

 private:
  struct Decoder;
  AudioClip();

  std::unique_ptr<ClipSamples> samples_;
  std::unique_ptr<Decoder> decoder_;
};

}  // namespace engine
