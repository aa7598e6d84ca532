#pragma once

namespace Proj_Pvlo {

// Holds SavePlayer back until the last one has ended. What changes meanwhile belongs together: after a crash
// the player has all of it or nothing.
class SavedAsOne {
 public:
  SavedAsOne();
  ~SavedAsOne();
  SavedAsOne(const SavedAsOne&) = delete;
  SavedAsOne& operator=(const SavedAsOne&) = delete;
};

}  // namespace Proj_Pvlo
