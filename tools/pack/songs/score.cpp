/*
 * Turns an ABC tune into notes with times in milliseconds and answers where a tick lies in its
 * bar. The constructor runs abc2midi, reads the MIDI tracks into notes, tempi and metres, and then
 * looks for a pickup in the ABC text. Times can be worked out only when the tracks are read,
 * because the tempi come from them too; until then notes carry ticks. Slips and broken data end in
 * a runtime_error that names the tune.
 */
#include "pack/songs/score.h"

#include <stdlib.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <map>
#include <regex>
#include <stdexcept>

#include "pack/program.h"

namespace pack {
namespace {

// abc2midi goes on after every slip; a bar that does not add up would play wrong, so all of them end the
// packing.
void RefuseSlips(const std::filesystem::path& abcFile, const std::string& printed) {
  static const std::regex kSlip(R"((?:Warning|Error) in line-char (\d+)-\d+ : ([^\n]*))");
  std::smatch slip;
  if (std::regex_search(printed, slip, kSlip)) {
    throw std::runtime_error(abcFile.string() + ":" + slip[1].str() + ": " + slip[2].str());
  }
}

std::string AbcToMidi(const std::filesystem::path& abcFile) {
  if (!std::filesystem::exists(abcFile)) throw std::runtime_error(abcFile.string() + ": the tune is missing");
  std::string midi = (std::filesystem::temp_directory_path() / "keylight-XXXXXX").string();
  // Creates the file and replaces the X's in the name; abc2midi then opens it by that name, so the
  // descriptor can be closed.
  const int made = mkstemp(midi.data());
  if (made < 0) throw std::runtime_error("no temporary file for " + abcFile.string());
  close(made);
  const std::string printed = RunProgram({"abc2midi", abcFile.string(), "-o", midi});
  const std::string bytes = ReadFile(midi);
  // Removed before the checks below, which may throw.
  std::filesystem::remove(midi);
  RefuseSlips(abcFile, printed);
  // A MIDI header alone takes 14 bytes.
  if (bytes.size() < 14)
    throw std::runtime_error(abcFile.string() + ": holds no tune (a line X:1 starts one)");
  return bytes;
}

// Reads big-endian MIDI numbers between two offsets. It only refers to the bytes, which must
// outlive it.
class Reader {
 public:
  Reader(const std::string& bytes, size_t at, size_t end) : bytes_(bytes), at_(at), end_(end) {}
  bool AtEnd() const { return at_ >= end_; }
  size_t At() const { return at_; }
  void Skip(size_t count) { at_ += count; }
  int Peek() const { return at_ < end_ ? static_cast<unsigned char>(bytes_[at_]) : 0; }
  int Byte() {
    if (AtEnd()) throw std::runtime_error("a MIDI track ends too early");
    return static_cast<unsigned char>(bytes_[at_++]);
  }
  int Number(int count) {
    int value = 0;
    while (count-- > 0) value = value << 8 | Byte();
    return value;
  }
  int Length() {  // seven bits a byte
    int value = 0, byte = 0;
    do {
      byte = Byte();
      // The high bit says that another byte follows: 0x83 0x60 gives 3 * 128 + 96 = 480.
      value = value << 7 | (byte & 127);
    } while (byte & 128);
    return value;
  }

 private:
  const std::string& bytes_;
  size_t at_, end_;
};

// abc2midi starts notes one tick late, to part them from the one before.
int OnGrid(int tick) {
  // Rounds to the nearest multiple of 5, so 481 becomes 480.
  return (tick + 2) / 5 * 5;
}

struct Meta {
  int tick, tempo, numerator, denominator;  // tempo in µs a quarter, or 0 and a metre
};

// The notes of one track. Keys let go under the pedal go on sounding until it rises or the key is struck
// again.
class TrackNotes {
 public:
  TrackNotes(int voice, std::vector<ScoreNote>& notes) : voice_(voice), notes_(notes) {}

  void Down(int tick, int pitch, int velocity) {
    Quiet(pitch, tick);
    // An index and not a pointer, since the vector grows while keys are down.
    down_[pitch] = notes_.size();
    notes_.push_back({voice_, OnGrid(tick), 0, pitch, velocity, 0, 0, static_cast<double>(tick)});
  }
  void Up(int tick, int pitch) {
    const auto key = down_.find(pitch);
    if (key == down_.end()) return;
    ScoreNote& note = notes_[key->second];
    // Rounding can bring both ends together; a note keeps at least one tick.
    note.ticks = std::max(1, OnGrid(tick) - note.tick);
    // Holds a tick for now; Score::Read turns it into milliseconds.
    note.quietMs = tick;
    if (pedal_) ringing_[pitch] = key->second;
    down_.erase(key);
  }
  void Pedal(int tick, bool down) {
    pedal_ = down;
    if (down) return;
    while (!ringing_.empty()) Quiet(ringing_.begin()->first, tick);
  }

 private:
  void Quiet(int pitch, int tick) {
    const auto tone = ringing_.find(pitch);
    if (tone == ringing_.end()) return;
    notes_[tone->second].quietMs = tick;
    ringing_.erase(tone);
  }

  int voice_;
  std::vector<ScoreNote>& notes_;
  // Both map a pitch to an index in notes_: keys held down, and keys let go that the pedal keeps
  // sounding.
  std::map<int, size_t> down_, ringing_;
  bool pedal_ = false;
};

void ReadTrack(Reader in, int voice, std::vector<ScoreNote>& notes, std::vector<Meta>& metas) {
  TrackNotes keys(voice, notes);
  int tick = 0, status = 0;
  while (!in.AtEnd()) {
    tick += in.Length();
    // A data byte in this place means that the last status still holds.
    if (in.Peek() & 128) status = in.Byte();
    if (status == 0xff) {
      const int kind = in.Byte(), length = in.Length();
      if (kind == 0x51) {
        metas.push_back({tick, in.Number(3), 0, 0});
      } else if (kind == 0x58) {
        const int numerator = in.Byte(), power = in.Byte();
        // The metre's lower number comes as a power of two: 6 and 3 mean 6/8. Two more bytes of
        // the event are skipped.
        metas.push_back({tick, 0, numerator, 1 << power});
        in.Skip(length - 2);
      } else {
        in.Skip(length);
      }
      continue;
    }
    const int kind = status & 0xf0;
    if (kind == 0xf0) {
      in.Skip(in.Length());
      continue;
    }
    const int first = in.Byte();
    // Program change and channel pressure have one data byte, the other channel messages two.
    const int second = kind == 0xc0 || kind == 0xd0 ? 0 : in.Byte();
    if (kind == 0x90 && second > 0) keys.Down(tick, first, second);
    // A note-on with velocity 0 also lets the key go.
    if (kind == 0x80 || (kind == 0x90 && second == 0)) keys.Up(tick, first);
    if (kind == 0xb0 && first == 64) keys.Pedal(tick, second >= 64);
  }
  // Gives tones still ringing under the pedal an end at the track's last tick.
  keys.Pedal(tick, false);
}

}  // namespace

Score::Score(const std::filesystem::path& abcFile) : midi_(AbcToMidi(abcFile)) {
  try {
    Read();
  } catch (const std::runtime_error& error) {
    throw std::runtime_error(abcFile.string() + ": " + error.what());
  }
  if (notes_.empty()) throw std::runtime_error(abcFile.string() + ": the tune has no notes");
  ReadPickup(abcFile);
}

void Score::Read() {
  // Starts behind the header's name and length, 8 bytes.
  Reader header(midi_, 8, midi_.size());
  header.Number(2);
  const int tracks = header.Number(2);
  if (header.Number(2) != kTicksPerQuarter) throw std::runtime_error("expected 480 ticks a quarter");
  std::vector<Meta> metas;
  for (int track = 0; track < tracks; ++track) {
    header.Skip(4);
    const int length = header.Number(4);
    // The second track becomes voice 0, which the picker leaves out when it adds the left hand.
    ReadTrack(Reader(midi_, header.At(), header.At() + length), track - 1, notes_, metas);
    header.Skip(length);
  }
  // Tempi may come from several tracks, and MsAt needs them in order of ticks.
  std::stable_sort(metas.begin(), metas.end(), [](auto& a, auto& b) { return a.tick < b.tick; });
  // MIDI's default of 120 quarters a minute, until a tempo says otherwise. Tick 0 lies at kLeadMs.
  tempi_.push_back({0, kLeadMs, 500.0 / kTicksPerQuarter});
  for (const Meta& meta : metas) {
    if (meta.tempo > 0) {
      // MsAt goes by the tempi entered so far, so each entry starts where the one before has led.
      tempi_.push_back({meta.tick, MsAt(meta.tick), meta.tempo / 1000.0 / kTicksPerQuarter});
    } else {
      barTicks_ = kTicksPerQuarter * 4 * meta.numerator / meta.denominator;
      const bool threes = meta.numerator % 3 == 0 && meta.numerator > 3;
      // In 6/8 a beat is three eighths, 720 ticks, and the bar has 1440; 3/4 keeps beats of 480.
      beatTicks_ = kTicksPerQuarter * 4 * (threes ? 3 : 1) / meta.denominator;
    }
  }
  for (ScoreNote& note : notes_) {
    note.ms = MsAt(note.tick);
    note.endMs = MsAt(note.tick + note.ticks);
    // The end is rounded to the grid and may lie after the raw tick.
    note.quietMs = std::max(note.endMs, MsAt(static_cast<int>(note.quietMs)));
  }
  // Charts refer to notes by their index in this order, low pitches first within a tick.
  std::stable_sort(notes_.begin(), notes_.end(),
                   [](auto& a, auto& b) { return a.tick != b.tick ? a.tick < b.tick : a.pitch < b.pitch; });
}

// MIDI knows no bar lines: a tune that starts before its first full bar says so, "% pickup: 1/8".
void Score::ReadPickup(const std::filesystem::path& abcFile) {
  static const std::regex kPickup(R"(\n% *pickup: *(\d+)/(\d+))");
  const std::string text = ReadFile(abcFile);
  std::smatch found;
  if (!std::regex_search(text, found, kPickup)) return;
  // "1/8" gives 480 * 4 / 8 = 240 ticks.
  pickupTicks_ = kTicksPerQuarter * 4 * std::stoi(found[1]) / std::max(1, std::stoi(found[2]));
}

// With a pickup, bar 0 is the pickup and the first full bar is 1; without one the first full bar
// is 0.
int Score::BarOf(int tick) const {
  if (pickupTicks_ == 0) return tick / barTicks_;
  return tick < pickupTicks_ ? 0 : 1 + (tick - pickupTicks_) / barTicks_;
}

int Score::BarStart(int bar) const {
  // Bar 0 of a tune with a pickup starts before tick 0. With 240 pickup ticks and bars of 1440 it
  // starts at -1200, so the first note stands at 1200, in the bar's last eighth.
  return pickupTicks_ == 0 ? bar * barTicks_ : pickupTicks_ + (bar - 1) * barTicks_;
}

int Score::InBar(int tick) const {
  return tick - BarStart(BarOf(tick));
}

// 0 is the bar's start, 5 the weakest. In 4/4 tick 960 gives 1, 480 gives 2, 240 gives 3, 120
// gives 4 and 60 gives 5.
int Score::Weakness(int tick) const {
  const int place = InBar(tick);
  if (place == 0) return 0;
  const int beats = barTicks_ / beatTicks_;
  if (beats % 2 == 0 && place * 2 == barTicks_) return 1;
  if (place % beatTicks_ == 0) return 2;
  const int part = beatTicks_ % 9 == 0 ? 3 : 2;  // a dotted beat falls into three
  if (place * part % beatTicks_ == 0) return 3;
  return place * part * 2 % beatTicks_ == 0 ? 4 : 5;
}

double Score::MsAt(int tick) const {
  // Finds the last tempo that starts at or before the tick; of several at one tick the latest
  // entered wins, so a tempo at 0 replaces the default.
  auto tempo = std::upper_bound(tempi_.begin(), tempi_.end(), tick,
                                [](int at, const Tempo& entry) { return at < entry.tick; });
  if (tempo != tempi_.begin()) --tempo;
  return tempo->ms + (tick - tempo->tick) * tempo->msPerTick;
}

}  // namespace pack
