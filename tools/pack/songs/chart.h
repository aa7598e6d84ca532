#pragma once

#include <string>
#include <vector>

namespace pack {

class Score;

enum PlayType { kBackground = 0, kTap = 1, kHold = 2, kSlide = 3, kWaitingTap = 11 };

// What a level asks of its player. Times in ms.
struct Rules {
  int tracks = 0;
  int fingers = 0;
  double tapGap = 0;     // the same finger taps again
  double liftGap = 0;    // … after a hold or slide
  double reach = 0;      // more for each track that a finger travels
  double slideStep = 0;  // shortest stay of a slide on one track
  double density = 0;    // judged notes a second, on average, at most
  double minGap = 0;     // between two melody notes
  int finest = 0;        // place in the bar (Score::Weakness) that is still asked for
  bool holds = false, slides = false, leftHand = false, chords = false;
  bool ownKeys = false;  // each tone has its own track, the key of an octave
};
// The difficulty sets the hands: 0 learning, 1 easy, 2 normal, 3 hard. All else comes from the number from 1
// to 10 that the song list shows.
Rules RulesOf(int difficulty, int number);

constexpr double kMostOver = 1.04;   // times the density: figures are added whole
constexpr double kClosingMs = 1650;  // a level ends 2 s after its last note was struck
constexpr int kCheckMs = 250;        // interval of the checks of holds and slides

struct SlideStep {
  int ms = 0;         // stay on this track; 0 at the end: one more tap there
  int direction = 0;  // towards the next track: 1 right, -1 left
};

// One judged note of a level.
struct ChartNote {
  int note = 0;  // of the score: the tone that sounds
  int tick = 0;
  int pitch = 0;
  int voice = 0;
  double ms = 0;
  double endMs = 0;  // the finger is free again
  double weight = 0;
  bool melody = true;
  PlayType type = kTap;
  std::vector<SlideStep> steps;  // slides only
  std::vector<int> tracks;       // from 0; one for taps and holds, one a step for slides

  int HoldMs() const { return static_cast<int>(endMs - ms + 0.5); }
};

// From when its tracks may take the next note, so that a late touch of one is never taken for an early one of
// the other.
double FreeAfter(const Rules& rules, const ChartNote& note);

// A tone that the piece doesn't have: it sounds with a note of the score, softer.
struct AddedTone {
  int with = 0;
  int pitch = 0;
};

struct Chart {
  int difficulty = 1;
  Rules rules;
  std::vector<ChartNote> notes;  // by time
  std::vector<AddedTone> added;  // ChartNote::note counts them behind those of the score

  double Density() const;
};

Chart MakeChart(const Score& score, int difficulty, int number);

// The steps of it: which notes are judged, and on which tracks they lie.
std::vector<ChartNote> PickNotes(const Score& score, const Rules& rules);
void LayTracks(const Score& score, const Rules& rules, std::vector<ChartNote>& notes);

}  // namespace pack
