/*
 * Adds a voice's clip to the mix or moves it on unheard. RenderVoice() works out a gain ramp,
 * AddClip() reads the clip at the step that fits the two sample rates, and AddFrame() puts out
 * each frame; what the clip can't fill becomes silence. Where the wave breaks, `jumped` is set,
 * and the difference from the last value heard fades over 128 frames. Position and state are then
 * published for the main thread.
 */
#include "engine/audio/voice_render.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/clip_samples.h"
#include "engine/audio/mixer.h"

namespace engine {
namespace {

constexpr int kSmoothFrames = 128;

// Reads a clip by frame number, round the end when it loops.
struct Reader {
  ClipSamples& clip;
  std::int64_t total;
  bool loop;
  std::int64_t from = 0, to = 0;  // of the page at hand
  const std::int16_t* page = nullptr;

  float At(std::int64_t frame, int channel) {
    // Neighbours outside the clip: a loop takes them from the other end, so -1 is the last frame;
    // otherwise the edge sample is held.
    if (frame < 0) frame = loop ? frame + total : 0;
    if (frame >= total) frame = loop ? frame % total : total - 1;
    // Both bounds start at 0, so the first read turns to a page.
    if (frame < from || frame >= to) Turn(frame / clip.pageFrames);
    if (!page) return 0;
    return static_cast<float>(page[(frame - from) * clip.channels + channel]) * (1.0f / 32768);
  }

  void Turn(std::int64_t number) {
    page = clip.Find(number);
    from = number * clip.pageFrames;
    to = from + clip.pageFrames;
  }

  // A cubic through the four neighbouring samples.
  float Between(std::int64_t frame, float part, int channel) {
    float a = At(frame - 1, channel), b = At(frame, channel), c = At(frame + 1, channel),
          d = At(frame + 2, channel);
    // Catmull-Rom: the curve gives b at part 0 and c at part 1, so neighbouring pieces meet
    // without a corner.
    float slope = 0.5f * (c - a);
    float curve = a - 2.5f * b + 2 * c - 0.5f * d;
    float twist = 0.5f * (d - a) + 1.5f * (b - c);
    return ((twist * part + curve) * part + slope) * part + b;
  }
};

// Moves on by one frame of output. False when the clip has come to its end.
bool Step(MixerVoice& voice, double step, std::int64_t total, bool loop) {
  voice.frame += step;
  if (voice.frame < static_cast<double>(total)) return true;
  if (loop) {
    // Keeps the fraction, so loops don't drift: 1000.5 of 1000 frames goes on at 0.5. SkipVoice()
    // may pass the end several times in one step.
    voice.frame = std::fmod(voice.frame, static_cast<double>(total));
    return true;
  }
  voice.frame = static_cast<double>(total);
  voice.active = false;
  voice.jumped = true;
  return false;
}

// Where the sound breaks off or sets in, the step in the wave is spread over a few milliseconds: no click.
void SmoothJump(MixerVoice& voice, const float (&now)[2]) {
  // From 0.5 into silence the difference is 0.5: the first frame still gives 0.5, the 65th 0.25,
  // and after 128 it is gone.
  for (int side = 0; side < 2; ++side) voice.step[side] = voice.last[side] - now[side];
  voice.stepFrames = kSmoothFrames;
  voice.jumped = false;
}

void AddFrame(MixerVoice& voice, const float (&now)[2], float* out) {
  if (voice.jumped) SmoothJump(voice, now);
  float smooth = static_cast<float>(voice.stepFrames) / kSmoothFrames;
  if (voice.stepFrames > 0) --voice.stepFrames;
  for (int side = 0; side < 2; ++side) {
    // Remembers the smoothed value, so a new jump during the fade starts from what was heard.
    voice.last[side] = now[side] + voice.step[side] * smooth;
    out[side] += voice.last[side];
  }
}

void Publish(MixerVoice& voice) {
  if (voice.clip) voice.position.store(voice.frame / voice.clip->sampleRate, std::memory_order_relaxed);
  voice.playing.store(voice.active, std::memory_order_relaxed);
}

// Whether the frames up to `end` can be read. The second after them is asked for, too.
bool IsDecoded(ClipSamples& clip, double begin, double end, bool loop) {
  const std::int64_t total = clip.frames.load(std::memory_order_acquire);
  const auto isThere = [&](double frame) {
    auto at = static_cast<std::int64_t>(frame);
    if (at >= total) at = loop ? at % total : total - 1;
    return clip.Find(at / clip.pageFrames) != nullptr;
  };
  isThere(end + 2 * static_cast<double>(clip.pageFrames));
  isThere(end + static_cast<double>(clip.pageFrames));
  // & instead of &&, so that both pages are asked for even when the first is missing. The 2 covers
  // the cubic, which reads two frames ahead.
  return isThere(end + 2) & isThere(begin);
}

// Adds the clip's next frames. Answers how many there were: fewer at its end, none while it waits for the
// decoder.
int AddClip(MixerVoice& voice, float* stereo, int frames, double step, const float (&ramp)[2], bool mayWait) {
  ClipSamples& clip = *voice.clip;
  const double end = voice.frame + step * frames;
  const bool loop = voice.loop.load(std::memory_order_relaxed);
  while (!IsDecoded(clip, voice.frame, end, loop)) {
    // 0 makes RenderVoice() fill the block with silence instead of blocking the callback.
    if (!mayWait) return 0;
    clip.fetch();
  }
  Reader reader{clip, clip.frames.load(std::memory_order_relaxed), loop};
  for (int i = 0; i < frames; ++i) {
    auto whole = static_cast<std::int64_t>(voice.frame);
    auto part = static_cast<float>(voice.frame - static_cast<double>(whole));
    float now[2];
    for (int side = 0; side < 2; ++side) {
      // A mono clip gives its one channel to both sides.
      int channel = std::min(side, clip.channels - 1);
      voice.gain[side] += ramp[side];
      // On a whole frame the cubic would give the same sample; a clip of 44100 played at 48000
      // steps by 0.91875 and mostly needs it.
      now[side] = part == 0 ? reader.At(whole, channel) : reader.Between(whole, part, channel);
      now[side] *= voice.gain[side];
    }
    AddFrame(voice, now, stereo + 2 * i);
    if (!Step(voice, step, reader.total, reader.loop)) return i + 1;
  }
  return frames;
}

}  // namespace

void RenderVoice(MixerVoice& voice, float* stereo, int frames, int sampleRate, bool mayWait) {
  // A voice that has stopped is still rendered until its jump has faded.
  if (!voice.active && !voice.jumped && voice.stepFrames == 0) return;
  float target[2] = {voice.left.load(std::memory_order_relaxed), voice.right.load(std::memory_order_relaxed)};
  // The jump is smoothed anyway, so the new gain holds at once instead of being ramped to.
  if (voice.jumped) std::copy(target, target + 2, voice.gain);
  float ramp[2];
  for (int side = 0; side < 2; ++side) {
    // From 0.36 to 1 over 64 frames adds 0.01 a frame.
    ramp[side] = (target[side] - voice.gain[side]) / static_cast<float>(frames);
  }
  int played = 0;
  if (voice.active) {
    double step = static_cast<double>(voice.clip->sampleRate) / sampleRate;
    played = AddClip(voice, stereo, frames, step, ramp, mayWait);
    // A voice with a set start moves on while its samples are missing, to be on time later; others
    // wait where they are.
    if (played == 0 && voice.startFrame > 0) SkipVoice(voice, frames, sampleRate);
  }
  const float silence[2] = {0, 0};
  for (int i = played; i < frames; ++i) AddFrame(voice, silence, stereo + 2 * i);
  // Sets the exact target, free of the ramp's rounding, even when fewer frames were played.
  std::copy(target, target + 2, voice.gain);
  Publish(voice);
}

void SkipVoice(MixerVoice& voice, int frames, int sampleRate) {
  if (!voice.active) return;
  const ClipSamples& clip = *voice.clip;
  // One step for the whole stretch: 64 frames at 48000 move a clip of 24000 on by 32.
  double step = static_cast<double>(clip.sampleRate) / sampleRate * frames;
  Step(voice, step, clip.frames.load(std::memory_order_relaxed), voice.loop.load(std::memory_order_relaxed));
  Publish(voice);
}

}  // namespace engine
