#pragma once

namespace engine {

struct MixerVoice;

// Adds the voice's next frames to interleaved stereo and moves its position on. A source that gets ahead of
// its decoder pauses until there is more, and one that was planned goes on silently to stay on time; where
// time is the caller's own, `mayWait` makes the caller wait instead.
void RenderVoice(MixerVoice& voice, float* stereo, int frames, int sampleRate, bool mayWait);
// Only moves the position on.
void SkipVoice(MixerVoice& voice, int frames, int sampleRate);

}  // namespace engine
