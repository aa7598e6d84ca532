#pragma once

#include <cstddef>
#include <string>
#include <vector>

namespace pack {

// Sound while packing: left and right in turn, 44100 frames a second.
constexpr int kRate = 44100;
inline size_t Frames(double ms) {
  return static_cast<size_t>(ms * kRate / 1000);
}

constexpr const char* kSoundFont = "/usr/share/sounds/sf3/default-GM.sf3";

// Before the first synthesiser of several threads: the library sets up its tables with the first one, and
// others that begin meanwhile would play all tones at full force.
void PrepareSynthesiser();

// Plays a MIDI file on the sound font for so many frames.
std::vector<float> PlayMidi(const std::string& midi, size_t frames);

// The same sound gives the same bytes.
std::string EncodeOgg(const std::vector<float>& sound, const std::string& comment);

}  // namespace pack
