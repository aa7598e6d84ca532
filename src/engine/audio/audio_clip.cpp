/*
 * Decodes recordings held in memory through libsndfile into 16-bit pages that the audio callback
 * reads. A clip of up to eight seconds fills one page and its file is let go; a longer one gets
 * pages of one second, and its file stays open. The callback notes a page it lacks in `missing`;
 * once a frame FetchMissing hands such streams to workers, whose Fetch replaces the page unread
 * for longest. The list of long streams holds weak pointers, so a stream ends with its clip or
 * with the last worker job on it.
 */
#include "engine/audio/audio_clip.h"

#include <sndfile.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <iterator>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/audio/clip_samples.h"
#include "engine/base/workers.h"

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
    // Clamped to the file, so that a bad offset in a header can't move the position outside
    // `bytes`.
    Of(user).at = std::clamp<sf_count_t>(base + offset, 0, Length(user));
    return Of(user).at;
  }
  static sf_count_t Read(void* to, sf_count_t count, void* user) {
    sf_count_t readable = std::clamp<sf_count_t>(Length(user) - Of(user).at, 0, count);
    std::memcpy(to, Of(user).bytes.data() + Of(user).at, static_cast<std::size_t>(readable));
    Of(user).at += readable;
    return readable;
  }
  // Files are only opened for reading; this fills the slot that SF_VIRTUAL_IO has for writing.
  static sf_count_t Write(const void*, sf_count_t, void*) { return 0; }
};

}  // namespace

// The file behind a recording, read from by one thread at a time.
struct AudioClip::Stream {
  ClipSamples samples;
  MemoryFile file;
  std::mutex mutex;
  SNDFILE* sound = nullptr;
  std::int64_t at = 0;
  // Set by FetchMissing and cleared by its job, so that at most one job per stream is queued or
  // running.
  std::atomic<bool> isBusy{false};

  ~Stream() { Close(); }
  void Close() {
    // The handle goes before the bytes, since libsndfile reaches them through it.
    if (sound) sf_close(sound);
    sound = nullptr;
    file.bytes = std::string();
  }

  // Fills a page and publishes it. The number is stored last, with release, so that Find, which
  // loads it with acquire, sees finished samples. Page 3 of a long clip at 44100 Hz starts at
  // frame 132300.
  void Decode(ClipSamples::Page& page, std::int64_t number) {
    const std::int64_t from = number * samples.pageFrames;
    if (!page.samples) page.samples.reset(new std::int16_t[samples.pageFrames * samples.channels]);
    // Pages asked for in sequence need no seek, as the decoder already stands there.
    if (at != from) at = sf_seek(sound, from, SEEK_SET);
    const sf_count_t read = sf_readf_short(sound, page.samples.get(), samples.pageFrames);
    at = from + std::max<sf_count_t>(read, 0);
    // A short read marks the true end: 10000 frames read for page 4 of 48000 make the length
    // 202000.
    if (read < samples.pageFrames) samples.frames = at;  // headers of compressed files may promise too much
    page.number.store(number, std::memory_order_release);
  }

  // Serves the latest wish of the callback. Taking it with exchange leaves room for the next one;
  // a page past the end or already loaded is ignored.
  void Fetch() {
    const std::lock_guard lock(mutex);
    const std::int64_t number = samples.missing.exchange(-1);
    // With 48000 frames a page, 96000 frames end on page 1 and 96001 on page 2.
    const auto last = (samples.frames - 1) / samples.pageFrames;
    const auto isIt = [number](const ClipSamples::Page& page) { return page.number == number; };
    if (number < 0 || number > last || std::any_of(samples.pages.begin(), samples.pages.end(), isIt)) return;
    // The page that has not been read for longest makes room.
    ClipSamples::Page& oldest =
        *std::min_element(samples.pages.begin() + 1, samples.pages.end(),
                          [](const auto& a, const auto& b) { return a.used < b.used; });
    // Find must stop matching this page before its samples are overwritten.
    oldest.number = -1;
    Decode(oldest, number);
  }
};

namespace {

// All long recordings.
struct Streams {
  std::mutex mutex;
  std::vector<std::weak_ptr<AudioClip::Stream>> all;
};
Streams& TheStreams() {
  // Never deleted, so it stays usable while other statics are destroyed at exit.
  static Streams& streams = *new Streams;
  return streams;
}

}  // namespace

AudioClip::AudioClip(std::shared_ptr<Stream> stream) : stream_(std::move(stream)) {}

AudioClip::~AudioClip() = default;

std::shared_ptr<AudioClip> AudioClip::Decode(std::string file, std::string* error) {
  auto fail = [error](const char* reason) {
    if (error) *error = reason;
    return nullptr;
  };
  const auto stream = std::make_shared<Stream>();
  stream->file.bytes = std::move(file);
  SF_VIRTUAL_IO io{MemoryFile::Length, MemoryFile::Seek, MemoryFile::Read, MemoryFile::Write,
                   MemoryFile::Tell};
  SF_INFO info{};
  // libsndfile keeps this pointer to `file`, so the stream must stay at one address; it lives on
  // the heap and is never moved.
  stream->sound = sf_open_virtual(&io, SFM_READ, &info, &stream->file);
  if (!stream->sound) return fail(sf_strerror(nullptr));
  if (info.channels < 1 || info.channels > kMaxChannels) return fail("neither mono nor stereo");
  if (info.samplerate < 1 || info.frames < 1) return fail("no sound in it");
  if (info.frames > kMaxSeconds * info.samplerate) return fail("longer than an hour");

  // Samples beyond full scale are clipped when converted to 16 bits instead of wrapping round to
  // the other sign.
  sf_command(stream->sound, SFC_SET_CLIPPING, nullptr, SF_TRUE);
  ClipSamples& samples = stream->samples;
  samples.channels = info.channels;
  samples.sampleRate = info.samplerate;
  samples.frames = info.frames;
  // At 48000 Hz, 384000 frames still make a short clip; one more makes it long.
  const bool isLong = info.frames > std::int64_t{ClipSamples::kPages} * info.samplerate;
  samples.pageFrames = isLong ? info.samplerate : info.frames;
  stream->Decode(samples.pages[0], 0);
  // The header promised frames, but the first read gave none and Decode set the length to 0.
  if (samples.frames == 0) return fail("no sound in it");
  if (isLong) {
    // A plain pointer, because the function is stored inside the stream and a shared one would
    // keep it alive forever.
    samples.fetch = [stream = stream.get()] { stream->Fetch(); };
    const std::lock_guard lock(TheStreams().mutex);
    TheStreams().all.push_back(stream);
  } else {
    stream->Close();
  }
  return std::shared_ptr<AudioClip>(new AudioClip(stream));
}

void AudioClip::FetchMissing() {
  const std::lock_guard lock(TheStreams().mutex);
  std::erase_if(TheStreams().all, [](const auto& stream) { return stream.expired(); });
  for (const auto& known : TheStreams().all) {
    const auto stream = known.lock();
    // The busy flag is tested last, so that it is only raised when a job really follows.
    if (!stream || stream->samples.missing < 0 || stream->isBusy.exchange(true)) continue;
    // The job shares ownership, so the clip may be dropped while its page is being decoded.
    Workers::Run([stream] {
      stream->Fetch();
      stream->isBusy = false;
    });
  }
}

std::shared_ptr<AudioClip> AudioClip::Load(const std::string& path, std::string* error) {
  std::ifstream in(path, std::ios::binary);
  if (!in) {
    if (error) *error = "can't open " + path;
    return nullptr;
  }
  return Decode(std::string(std::istreambuf_iterator<char>(in), {}), error);
}

// For a long clip this can change once its end has been decoded.
double AudioClip::LengthSeconds() const {
  return static_cast<double>(stream_->samples.frames.load()) / stream_->samples.sampleRate;
}

ClipSamples& AudioClip::Samples() const {
  return stream_->samples;
}

}  // namespace engine
