/*
 * Passes a tap on the mark to onClick, if one is set.
 */
#include "game/ui/hub/tournament/achieve_item.h"

namespace Proj_Pvlo::UI {

void AchieveItem::Awake() {
  OnTap(gameObject(), [this] { self_Click(); });
}

void AchieveItem::self_Click() {
  if (onClick) onClick(*this);
}

}  // namespace Proj_Pvlo::UI
