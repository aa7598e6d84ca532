/*
 * Adds the script command that gives the player an item: a factory makes the item from its id, and
 * the item itself books the count and the multiple.
 */
#include <string>
#include <vector>

#include "app/script/actions.h"
#include "app/script/commands.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/items/item_base.h"

namespace app {

using namespace Proj_Pvlo;

namespace {

// As activities give their rewards.
engine::Routine Give(Words words) {
  const int multiple = words.Count() > 3 ? words.Whole(3) : 1;
  const auto item = FactoryBase(words.Whole(1)).Produce();
  if (!item) Fail("there is no such item");
  item->AddReward(words.Count() > 2 ? words.Whole(2) : 1, {multiple, GameFrame::kGeneralVideo});
  co_return;
}

std::vector<std::string> AllItems() {
  std::vector<std::string> items;
  // Each choice is a ready ending for the command: id, a count of 10 and, behind '#', the name,
  // which Words drops as a comment.
  for (const auto& [id, item] : ItemTables::Instance().dicGameItem)
    items.push_back(std::to_string(id) + " 10  # " + GameFrame::Lang{item.name}.Value());
  return items;
}

}  // namespace

void AddPlayerCommands() {
  Actions::Add({"give ITEM [COUNT [MULTIPLE]]  a reward; a video makes it so many times as much", Give,
                AllItems, "增加道具 金币id: 1000  钻石id: 1001"});
}

}  // namespace app
