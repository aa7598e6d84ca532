#include "engine/audio/audio_clip.h"

#include <sndfile.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <iterator>
#include <thread>

#include "engine/audio/clip_samples.h"

namespace engine {
namespace {

constexpr int kMaxChannels = 2;
constexpr std::int64_t kMaxSeconds = 60 * 60;  // a broken header must not ask for all memory

// libsndfile's view of a file in memory.
struct MemoryFile {
  std::string bytes;
  sf_count_t at = 0;

  static MemoryFile& Of(void* user) { return *static_cast<MemoryFile*>(user); }
  static sf_count_t Length(void* user) { return static_cast<sf_count_t>(Of(user).bytes.size()); }
  static sf_count_t Tell(void* user) { return Of(user).at; }
  static sf_count_t Seek(sf_count_t offset, int whence, void* user) {
    sf_count_t base = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? Of(user).at : Length(user);
    Of(user).at = std::clamp<sf_count_t>(base + offset, 0, Length(user));
    return Of(user).at;
  }
  static sf_count_t Read(void* to, sf_count_t count, void* user) {
    sf_count_t readable = std::clamp<sf_count_t>(Length(user) - Of(user).at, 0, count);
    std::memcpy(to, Of(user).bytes.data() + Of(user).at, static_cast<std::size_t>(readable));
    Of(user).at += readable;
    return readable;
  }
  static sf_count_t Write(const void*, sf_count_t, void*) { return 0; }
};

}  // namespace

struct AudioClip::Decoder {
  MemoryFile file;
  SNDFILE* sound = nullptr;
  std::atomic<bool> cancelled{false};
  std::thread thread;

  ~Decoder() {
    cancelled = true;
    if (thread.joinable()) thread.join();
    Close();
  }

  void Close() {
    if (sound) sf_close(sound);
    sound = nullptr;
    file.bytes = std::string();
  }

  // Decodes up to `end` frames. False at the end of the file.
  bool DecodeTo(ClipSamples& to, std::int64_t end) {
    constexpr std::int64_t kChunk = 16384;
    std::int64_t at = to.ready.load(std::memory_order_relaxed);
    while (at < end && !cancelled) {
      sf_count_t read =
          sf_readf_short(sound, to.samples.get() + at * to.channels, std::min(kChunk, end - at));
      if (read <= 0) return false;
      at += read;
      to.ready.store(at, std::memory_order_release);
    }
    return at < to.frames.load(std::memory_order_relaxed);
  }

  void Finish(ClipSamples& to) {
    DecodeTo(to, to.frames);
    if (!cancelled) to.frames.store(to.ready);  // headers of compressed files may promise too much
    Close();
  }
};

AudioClip::AudioClip() : samples_(std::make_unique<ClipSamples>()), decoder_(std::make_unique<Decoder>()) {}

AudioClip::~AudioClip() = default;

std::shared_ptr<AudioClip> AudioClip::Decode(std::string file, std::string* error) {
  auto fail = [error](const char* reason) {
    if (error) *error = reason;
    return nullptr;
  };
  std::shared_ptr<AudioClip> clip(new AudioClip);
  Decoder& decoder = *clip->decoder_;
  decoder.file.bytes = std::move(file);
  SF_VIRTUAL_IO io{MemoryFile::Length, MemoryFile::Seek, MemoryFile::Read, MemoryFile::Write,
                   MemoryFile::Tell};
  SF_INFO info{};
  decoder.sound = sf_open_virtual(&io, SFM_READ, &info, &decoder.file);
  if (!decoder.sound) return fail(sf_strerror(nullptr));
  if (info.channels < 1 || info.channels > kMaxChannels) return fail("neither mono nor stereo");
  if (info.samplerate < 1 || info.frames < 1) return fail("no sound in it");
  if (info.frames > kMaxSeconds * info.samplerate) return fail("longer than an hour");

  sf_command(decoder.sound, SFC_SET_CLIPPING, nullptr, SF_TRUE);
  ClipSamples& samples = *clip->samples_;
  samples.channels = info.channels;
  samples.sampleRate = info.samplerate;
  samples.frames = info.frames;
  // Not filled with zeros: pages that are not decoded yet take no memory.
  samples.samples.reset(new std::int16_t[static_cast<std::size_t>(info.frames * info.channels)]);

  if (decoder.DecodeTo(samples, std::min<std::int64_t>(info.frames, info.samplerate))) {
    decoder.thread = std::thread([&decoder, &samples] { decoder.Finish(samples); });
  } else {
    decoder.Finish(samples);
    if (samples.frames == 0) return fail("no sound in it");
  }
  return clip;
}

std::shared_ptr<AudioClip> AudioClip::Load(const std::string& path, std::string* error) {
  std::ifstream in(path, std::ios::binary);
  if (!in) {
    if (error) *error = "can't open " + path;
    return nullptr;
  }
  return Decode(std::string(std::istreambuf_iterator<char>(in), {}), error);
}

double AudioClip::LengthSeconds() const {
  return static_cast<double>(samples_->frames.load()) / samples_->sampleRate;
}

}  // namespace engine
