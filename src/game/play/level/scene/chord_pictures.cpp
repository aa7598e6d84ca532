/*
 * Translates the size of a chord into pattern names by way of the colours in its art table.
 */
#include "game/play/level/scene/chord_pictures.h"

#include <algorithm>
#include <iterator>

#include "game/config/tables/music_tables.h"

namespace Proj_Pvlo::Level {

namespace {

// The table counts notes from 8 and bars from 15: a blockColorId of 10 is place 2, so
// "ToneBlock_White_3".
constexpr int kFirstNote = 8, kFirstBar = 15;
constexpr const char* kNotes[] = {"ToneBlock_White_1", "ToneBlock_White_2", "ToneBlock_White_3",
                                  "ToneBlock_White_4", "ToneBlock_White_5", "ToneBlock_White_6",
                                  "ToneBlock_White_7"};
constexpr const char* kBars[] = {"ToneBlock_Line_1", "ToneBlock_Line_2", "ToneBlock_Line_3",
                                 "ToneBlock_Line_4", "ToneBlock_Line_5", "ToneBlock_Line_6",
                                 "ToneBlock_Line_7"};

// Places outside the list fall to its nearest end: a blockColorId of 20 gives place 12, which
// becomes 6, the last name.
const char* NameIn(const char* const (&names)[7], int place) {
  return names[std::clamp(place, 0, static_cast<int>(std::size(names)) - 1)];
}

}  // namespace

const char* ChordPictures::OfNote(int noteCount) {
  return NameIn(kNotes, MusicTables::Instance().ChordArt(noteCount).blockColorId - kFirstNote);
}

const char* ChordPictures::OfBar(int noteCount) {
  return NameIn(kBars, MusicTables::Instance().ChordArt(noteCount).blockLineColorId - kFirstBar);
}

}  // namespace Proj_Pvlo::Level
