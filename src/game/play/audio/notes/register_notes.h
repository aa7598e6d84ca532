#pragma once

namespace Proj_Pvlo::Audio {

// The kinds of notes, and the parts that templates of notes may name. Twice is harmless.
void RegisterNotes();

}  // namespace Proj_Pvlo::Audio
