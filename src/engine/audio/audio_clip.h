#pragma once

#include <memory>
#include <string>

namespace engine {

struct ClipSamples;

// A recording (mp3, ogg or wav). A short one is decoded at once; of a long one the first second is, so that
// it can be played right away, and the rest follows as it is played.
class AudioClip {
 public:
  // Any thread. `file` holds the file's bytes. None when it can't be read; `error` then says why.
  static std::shared_ptr<AudioClip> Decode(std::string file, std::string* error = nullptr);
  static std::shared_ptr<AudioClip> Load(const std::string& path, std::string* error = nullptr);

  ~AudioClip();
  AudioClip(const AudioClip&) = delete;
  AudioClip& operator=(const AudioClip&) = delete;

  double LengthSeconds() const;
  ClipSamples& Samples() const;

  // Lets workers decode what sources are about to play; once a frame.
  static void FetchMissing();
  struct Stream;

 private:
  explicit AudioClip(std::shared_ptr<Stream> stream);

  std::shared_ptr<Stream> stream_;
};

}  // namespace engine
