/*
 * Finds the helpers worth offering for a level and runs the item that offers one.
 * GetLevelItemConfigs boils the level's notes down to a few flags and filters the product table by
 * them. A FunItem keeps a pointer to its product, so SetData has to come before a purchase or a
 * change of language. Buy stores the answer in IsGet, and Refresh turns that into what is seen.
 */
#include "game/ui/mainmenu/level/fun_item.h"

#include "framework/lang/ui_lang.h"
#include "framework/ui/ui_extension.h"
#include "game/config/tables/music_play_config.h"
#include "game/config/tables/note_rows.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/level/control/level_control.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/items/item_const.h"

namespace Proj_Pvlo::UI {

namespace {

using Touch::TouchToneType;

// What the notes of a level have to offer.
struct NoteKinds {
  bool taps = false, holds = false, slides = false, endTaps = false;

  // The flags are read right after construction, so this relies on the rows being delivered before
  // the call returns. Null rows leave every flag false, and then no helper is offered.
  explicit NoteKinds(int levelId) {
    Level::LevelControl::I().LoadMusicPlayConfig(levelId,
                                                 [this](const Level::LevelControl::MusicRows& notes) {
                                                   if (notes)
                                                     for (const MusicPlayConfig& note : *notes) Add(note);
                                                 });
  }
  void Add(const MusicPlayConfig& note) {
    const auto type = static_cast<TouchToneType>(note.playType);
    taps |= type == TouchToneType::Click;
    holds |= type == TouchToneType::HoldLine;
    slides |= type == TouchToneType::SlideLine;
    // Tested apart from the type, so one note can set two flags, as a slide with an end tap does.
    endTaps |= HasEndTap(note);
  }
  // Helpers without a case of their own need Click notes. A level with nothing but HoldLine notes
  // therefore offers HoldLineBlock_Polish and none of those.
  bool CanUse(LevelItemType type) const {
    switch (type) {
      case LevelItemType::HoldLineBlock_Polish:
        return holds || slides;
      case LevelItemType::SlideLineBlock_Click_Polish:
        return endTaps;
      default:
        return taps;
    }
  }
};

}  // namespace

std::vector<const GameProductConfig*> GetLevelItemConfigs(int levelId) {
  std::vector<const GameProductConfig*> offers;
  const NoteKinds kinds(levelId);
  const auto& tables = ItemTables::Instance();
  for (const auto& [id, product] : tables.dicGameProduct) {
    if (product.storeType != static_cast<int>(StoreType::LevelItemStore)) continue;
    const GameItemConfig* const item = tables.GetItemConfigById(product.itemId);
    // The list points at the table's own rows and must not outlive them.
    if (item && kinds.CanUse(static_cast<LevelItemType>(item->itemType))) offers.push_back(&product);
  }
  return offers;
}

void FunItem::Awake() {
  // Both buttons run Buy, since Refresh shows just one of them at a time: btnBuy before choosing,
  // btnBack after.
  for (const auto* button : {&btnBuy, &btnBack}) OnTap(*button, AudioDefine::change, [this] { Buy(); });
  Listen(GameFrame::Msg::LanguageSwitched, [this] { ShowDetail(); });
}

void FunItem::SetData(const GameProductConfig& config) {
  // Only the address is kept, so the row has to live as long as the item uses it.
  LevelProductConfig = &config;
  GameFrame::UIExtension::SetSprite(imgIcon.Get(), config.icon, "PublicIcon");
  ShowDetail();
  textNuyPrice->SetText(config.price);
  GameFrame::UIExtension::SetSprite(
      imgBuyType.Get(), ItemConst::IconOf(static_cast<ItemGetType>(config.getType)), "PublicIcon");
  Refresh();
}

void FunItem::ShowDetail() {
  textDetail->SetText(ItemConst::ProductName(*LevelProductConfig));
}

void FunItem::Buy() {
  // The answer replaces IsGet, so a false one brings the buy button back, also after an earlier
  // success.
  IsGet = Touch::TouchControl::I().PurchaseLevelProduct(LevelProductConfig->id, 1);
  Refresh();
}

void FunItem::Refresh() {
  btnBuy.Object()->SetActive(!IsGet);
  btnBack.Object()->SetActive(IsGet);
  imgBgSelect->SetActive(IsGet);
}

}  // namespace Proj_Pvlo::UI
