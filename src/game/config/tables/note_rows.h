#pragma once

#include <string>

namespace Proj_Pvlo {

struct MusicPlayConfig;

// How often the note is checked while it is held or slid along.
int CheckCount(const MusicPlayConfig& row);
// How long it is held or slid along, in ms; 0 for other notes.
int HoldLength(const MusicPlayConfig& row);
// A slide that ends in an arrow and one more tap.
bool HasEndTap(const MusicPlayConfig& row);
// Judgements that a full run makes of the note: its head, its checks, its end tap.
int HitCount(const MusicPlayConfig& row);

// Why the row can't be played, or an empty text.
std::string NoteRowProblem(const MusicPlayConfig& row);
// What can be played of it, logging the rest: of a faulty hold or slide its head. False when that is nothing.
bool MendNoteRow(MusicPlayConfig& row);

}  // namespace Proj_Pvlo
