/*
 * Looks every five real seconds for files that are still unwritten and tries them again.
 */
#include "game/config/main/keep_saving.h"

#include <utility>

#include "engine/files/files.h"
#include "game/config/shared/screens.h"

namespace Proj_Pvlo {
namespace {

constexpr double kSeconds = 5;

}  // namespace

engine::Routine KeepSaving() {
  bool isTold = false;
  while (true) {
    co_await engine::RealSeconds(kSeconds);
    if (!engine::files::HasUnwritten()) {
      // Nothing is left over, so the next failure may be told anew.
      isTold = false;
      continue;
    }
    engine::files::TryAgain();
    // Not over the keys of a running song.
    if (!isTold && !Screens::IsOpen("MainUI")) {
      Screens::ShowTip("Tip.DiskFull");
      isTold = true;
    }
  }
}

}  // namespace Proj_Pvlo
