/*
 * Draws a level as plain text: a grid of bars, then totals and whatever Unplayable reports.
 * ChartText makes score and chart and places signs by tick, which Page turns into columns. Put
 * overwrites while Draw fills blanks only, so a tail doesn't hide a head that is already there.
 */
#include <algorithm>
#include <cstdio>

#include "pack/songs/chart.h"
#include "pack/songs/melody.h"
#include "pack/songs/playable.h"
#include "pack/songs/score.h"
#include "pack/songs/song.h"

namespace pack {
namespace {

// A sixteenth. Quicker notes share a column, where the last one put stays.
constexpr int kColumnTicks = Score::kTicksPerQuarter / 4;
constexpr int kBarsInLine = 4;

// Bars of text: one line a track, the highest on top, and the melody's tones below.
class Page {
 public:
  Page(const Score& score, int tracks) : score_(score), lines_(tracks + 1) {
    // One bar more than the piece needs gives tails room at the end; Text leaves it out. With the
    // last note in bar 7 there are 9 bars, of which 0 to 7 are printed.
    bars_ = score.BarOf(score.Notes().back().tick) + 2;
    for (std::string& line : lines_) line.assign(bars_ * Columns(), ' ');
  }

  void Put(int line, int tick, char sign) { lines_[line][Column(tick)] = sign; }

  void Draw(int line, int fromTick, int toTick, char sign) {
    for (int at = Column(fromTick); at < Column(toTick) && at < static_cast<int>(lines_[line].size()); ++at) {
      if (lines_[line][at] == ' ') lines_[line][at] = sign;
    }
  }

  std::string Text() const {
    std::string text;
    for (int bar = 0; bar < bars_ - 1; bar += kBarsInLine) {
      char head[64];
      // The first bar may begin before tick 0; its heading then shows the time of tick 0.
      const int tick = std::max(0, score_.BarStart(bar));
      std::snprintf(head, sizeof head, "bar %d, %.1f s\n", bar, score_.MsAt(tick) / 1000);
      text += head;
      for (int line = lines_.size() - 1; line >= 0; --line) {
        text += line == 0 ? "  tone |" : "     " + std::to_string(line) + " |";
        for (int i = bar; i < std::min(bar + kBarsInLine, bars_ - 1); ++i) {
          text += lines_[line].substr(i * Columns(), Columns()) + "|";
        }
        text += '\n';
      }
    }
    return text;
  }

 private:
  int Columns() const { return score_.BarTicks() / kColumnTicks; }
  int Column(int tick) const {
    const int bar = score_.BarOf(tick);
    return bar * Columns() + (tick - score_.BarStart(bar)) / kColumnTicks;
  }

  const Score& score_;
  int bars_;
  std::vector<std::string> lines_;
};

// Goes forward in half columns, so the answer may be up to one such step late; a time already
// reached gives back the starting tick.
int TickAt(const Score& score, int from, double ms) {
  while (score.MsAt(from) < ms) from += kColumnTicks / 2;
  return from;
}

}  // namespace

std::string ChartText(const std::filesystem::path& abcFile, int difficulty, int playMode) {
  const Score score(abcFile);
  const Chart chart = MakeChart(abcFile, score, difficulty, playMode);
  Page page(score, chart.rules.tracks);
  // Capitals are the sharps: pitch 61 leaves 1, "C".
  for (const MelodyNote& note : Melody(score)) page.Put(0, note.tick, "cCdDefFgGaAb"[note.pitch % 12]);
  int holds = 0, slides = 0, left = 0;
  for (const ChartNote& note : chart.notes) {
    page.Put(note.tracks[0] + 1, note.tick, note.melody ? 'o' : 'x');
    holds += note.type == kHold;
    slides += note.type == kSlide;
    left += !note.melody;
    if (note.type == kHold)
      page.Draw(note.tracks[0] + 1, note.tick, TickAt(score, note.tick, note.endMs), '=');
    double ms = note.ms;
    int tick = note.tick;
    for (size_t i = 0; i < note.steps.size(); ++i) {
      ms += note.steps[i].ms;
      const int until = TickAt(score, tick, ms);
      // A step of 0 ms has no length, so Draw adds nothing and this sign alone shows the closing
      // tap.
      if (note.steps[i].ms == 0) page.Put(note.tracks[i] + 1, tick, '^');
      page.Draw(note.tracks[i] + 1, tick, until, '~');
      tick = until;
    }
  }
  char foot[160];
  std::snprintf(foot, sizeof foot,
                "%zu notes, %.2f a second: %d holds, %d slides, %d of the left hand; %.0f %% of the melody\n",
                chart.notes.size(), chart.Density(), holds, slides, left, 100 * MelodyCovered(score, chart));
  std::string text = page.Text() + foot;
  for (const std::string& problem : Unplayable(score, chart)) text += problem + '\n';
  return text;
}

}  // namespace pack
