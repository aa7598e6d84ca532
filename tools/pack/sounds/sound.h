#pragma once

#include <filesystem>
#include <string>

namespace pack {

// Makes a sound of the interface, or a piece that runs in a circle, from its text: a tune in ABC with a few
// lines that speak of the sound. Times in ms, levels in dB below full scale.
//
//   % length: 600                      fades out at its end; else two seconds after the last key
//   % loop: yes                        the last bar leads into the first one, ringing on
//   % peak: -18                        how loud it gets
//   % felt: 2400                       treble above this frequency (Hz) is softened
//   % air: 0 450 900 3000 0.5 0.9      noise: from when, how long, from and to which frequency, its share of
//   the
//                                      tones' peak, and when it is loudest (0 to 1 of its length)
//
// Answers an ogg file, the same one for the same text.
std::string MakeSound(const std::filesystem::path& abcFile);

// Changes whenever sounds of the same text shall sound different.
constexpr const char* kSoundVersion = "2";

}  // namespace pack
