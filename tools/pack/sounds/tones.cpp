/*
 * Plays MIDI into stereo samples with FluidSynth and packs such samples as Ogg Vorbis with
 * libsndfile, both in blocks of kBlock frames. The encoder writes through callbacks into a Memory
 * instead of a file, and FixSerialNumber then goes over the finished bytes so that the same sound
 * gives the same file.
 */
#include "pack/sounds/tones.h"

#include <fluidsynth.h>
#include <sndfile.h>

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <memory>
#include <stdexcept>

namespace pack {
namespace {

constexpr int kBlock = 1024;
constexpr double kQuality = 0.4;

struct Memory {
  std::string bytes;
  sf_count_t at = 0;
};

// libsndfile passes the Memory back to each callback as data. The lambdas capture nothing, since
// they must convert to plain function pointers.
SF_VIRTUAL_IO MemoryFile() {
  SF_VIRTUAL_IO io{};
  io.get_filelen = [](void* data) {
    return static_cast<sf_count_t>(static_cast<Memory*>(data)->bytes.size());
  };
  io.tell = [](void* data) { return static_cast<Memory*>(data)->at; };
  io.seek = [](sf_count_t offset, int whence, void* data) {
    Memory& memory = *static_cast<Memory*>(data);
    const sf_count_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? memory.at : memory.bytes.size();
    return memory.at = from + offset;
  };
  // The file is opened just for writing, so reading answers that there is nothing.
  io.read = [](void*, sf_count_t, void*) { return sf_count_t{0}; };
  io.write = [](const void* from, sf_count_t count, void* data) {
    Memory& memory = *static_cast<Memory*>(data);
    // The encoder may seek back and write over earlier bytes, so the size grows only when needed:
    // 30 bytes at 90 in a memory of 100 make it 120.
    memory.bytes.resize(std::max<size_t>(memory.bytes.size(), memory.at + count));
    std::memcpy(memory.bytes.data() + memory.at, from, count);
    memory.at += count;
    return count;
  };
  return io;
}

// The encoder numbers each stream by chance. A fixed number makes the same tune the same file.
void FixSerialNumber(std::string& ogg) {
  const auto byte = [&](size_t at) { return static_cast<uint8_t>(ogg[at]); };
  for (size_t page = 0; page + 27 <= ogg.size();) {
    // A page is a header of 27 bytes, a table of segment lengths whose size stands in byte 26, and
    // the segments. Two segments of 255 and 40 give 27 + 2 + 295 = 324 bytes.
    size_t length = 27 + byte(page + 26);
    for (size_t i = 0; i < byte(page + 26); ++i) length += byte(page + 27 + i);
    std::memset(ogg.data() + page + 14, 0, 4);  // serial number
    std::memset(ogg.data() + page + 22, 0, 4);  // checksum: CRC-32 of the page with this field 0
    // The checksum covers the serial number too, so it is worked out after both fields are
    // cleared. It starts at 0 and takes the highest bit first.
    uint32_t sum = 0;
    for (size_t i = page; i < page + length; ++i) {
      sum ^= uint32_t{byte(i)} << 24;
      for (int bit = 0; bit < 8; ++bit) sum = sum & 0x80000000u ? sum << 1 ^ 0x04c11db7u : sum << 1;
    }
    // Stored with the lowest byte first.
    for (int i = 0; i < 4; ++i) ogg[page + 22 + i] = static_cast<char>(sum >> 8 * i);
    page += length;
  }
}

}  // namespace

void PrepareSynthesiser() {
  // C++ runs this initialiser once and lets other threads wait for it. So a first synthesiser has
  // come and gone before songs made in parallel create their own in PlayMidi.
  static const bool done = [] {
    fluid_settings_t* const settings = new_fluid_settings();
    delete_fluid_synth(new_fluid_synth(settings));
    delete_fluid_settings(settings);
    return true;
  }();
  (void)done;
}

std::vector<float> PlayMidi(const std::string& midi, size_t frames) {
  PrepareSynthesiser();
  // Settings, synthesiser and player must be declared in this order: they are destroyed in
  // reverse, and each needs the one before it.
  const std::unique_ptr<fluid_settings_t, decltype(&delete_fluid_settings)> settings(new_fluid_settings(),
                                                                                     delete_fluid_settings);
  fluid_settings_setnum(settings.get(), "synth.sample-rate", kRate);
  fluid_settings_setnum(settings.get(), "synth.gain", 0.5);
  fluid_settings_setint(settings.get(), "synth.chorus.active", 0);
  fluid_settings_setint(settings.get(), "synth.dynamic-sample-loading", 1);
  // The player moves on with the samples rendered, not with the system's clock; otherwise
  // rendering faster than real time would upset the tempo.
  fluid_settings_setstr(settings.get(), "player.timing-source", "sample");
  const std::unique_ptr<fluid_synth_t, decltype(&delete_fluid_synth)> synth(new_fluid_synth(settings.get()),
                                                                            delete_fluid_synth);
  if (fluid_synth_sfload(synth.get(), kSoundFont, 1) < 0) {
    throw std::runtime_error(std::string(kSoundFont) +
                             ": can't be loaded, the package fluidr3mono-gm-soundfont has it");
  }
  const std::unique_ptr<fluid_player_t, decltype(&delete_fluid_player)> player(new_fluid_player(synth.get()),
                                                                               delete_fluid_player);
  fluid_player_add_mem(player.get(), midi.data(), midi.size());
  fluid_player_play(player.get());

  // Has room for one block more, because the last one is written whole: 1500 frames take two
  // blocks, which is 2048. The rest is cut off below.
  std::vector<float> sound(2 * (frames + kBlock), 0.0f);
  for (size_t at = 0; at < frames; at += kBlock) {
    // Left goes to the even places and right to the odd ones, each in steps of 2.
    fluid_synth_write_float(synth.get(), kBlock, sound.data(), 2 * at, 2, sound.data(), 2 * at + 1, 2);
  }
  sound.resize(2 * frames);
  return sound;
}

std::string EncodeOgg(const std::vector<float>& sound, const std::string& comment) {
  Memory memory;
  SF_VIRTUAL_IO io = MemoryFile();
  SF_INFO info{};
  info.samplerate = kRate;
  info.channels = 2;
  info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
  SNDFILE* file = sf_open_virtual(&io, SFM_WRITE, &info, &memory);
  if (!file) throw std::runtime_error(std::string("no ogg encoder: ") + sf_strerror(nullptr));
  double quality = kQuality;
  // Quality and comment must be set before the first samples are written: the encoder starts with
  // them, and Vorbis keeps the comment in its header.
  sf_command(file, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
  sf_set_string(file, SF_STR_COMMENT, comment.c_str());
  for (size_t at = 0; at < sound.size(); at += 2 * kBlock) {  // the encoder's stack is small
    // The last block may be shorter: 2500 frames go out as 1024, 1024 and 452.
    sf_writef_float(file, sound.data() + at, std::min<size_t>(kBlock, (sound.size() - at) / 2));
  }
  // Closing writes the last pages, so the bytes are complete only after it.
  sf_close(file);
  FixSerialNumber(memory.bytes);
  return memory.bytes;
}

}  // namespace pack
