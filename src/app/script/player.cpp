#include "app/script/commands.h"
#include "app/script/script.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/items/item_base.h"

namespace app {

using namespace Proj_Pvlo;

namespace {

// As activities give their rewards.
void Give(Script&, const Words& words) {
  const int multiple = words.Count() > 3 ? words.Whole(3) : 1;
  const auto item = FactoryBase(words.Whole(1)).Produce();
  if (!item) Fail("there is no such item");
  item->AddReward(words.Count() > 2 ? words.Whole(2) : 1, {multiple, GameFrame::kGeneralVideo});
}

}  // namespace

void AddPlayerCommands() {
  Script::AddCommand("give", "give ITEM [COUNT [MULTIPLE]]  a reward; a video makes it so many times as much",
                     Give);
}

}  // namespace app
