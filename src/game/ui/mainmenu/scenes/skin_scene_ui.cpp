/*
 * Lists the scene skins of the config table and shows one of them in detail: a preview in motion,
 * its quality, and the ways to get or use it. Awake binds buttons and messages first;
 * InitSkinScene then builds a row per table entry and selects the skin in use. A tap on a row goes
 * through its chosen callback to SelectSkinScene, which stores SelectSkinSceneId, and the buttons,
 * the preview and the limit text act on that id. What is unlocked or in use is read anew from the
 * SkinManager at each refresh.
 */
#include "game/ui/mainmenu/scenes/skin_scene_ui.h"

#include <string>

#include "framework/audio/ui_audio_manager.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/time/time_helper.h"
#include "framework/lang/lang_module.h"
#include "framework/lang/ui_lang.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/level/control/level_control.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/skin_shop.h"
#include "game/progress/playfun/break_level_manager.h"
#include "game/progress/skins/skin_manager.h"
#include "game/ui/common/ui_control.h"

namespace Proj_Pvlo::UI {

using GameFrame::UIExtension;

namespace {

Skin::SkinManager& Skins() {
  return Data<Skin::SkinManager>();
}

// At hands back a reference and leaves the caller no null to test, so pass only ids that the table
// holds.
const SkinSceneConfig& Row(int skinSceneId) {
  return ItemTables::Instance().dicSkinScene.At(skinSceneId);
}

// Goes by way of the skin's own row: its skinQualityId is the key into the quality table, so
// several skins can share one quality.
const SkinQualityConfig& Quality(int skinSceneId) {
  return ItemTables::Instance().dicSkinQuality.At(Row(skinSceneId).skinQualityId);
}

template <class... Values>
std::string Words(const char* key, const Values&... values) {
  return GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>()->GetFormat(key, values...);
}

}  // namespace

void SkinScene_SceneItem::Awake() {
  // The handler reads chosen and SkinSceneId at the time of the tap, so both may be set after this
  // binding.
  OnTap(gameObject(), [this] { chosen(SkinSceneId); });
}

void SkinScene_SceneItem::SetData(int skinSceneId) {
  SkinSceneId = skinSceneId;
  const SkinSceneConfig& row = Row(skinSceneId);
  gameObject()->SetActive(true);
  // Set here and not in RefreshSkinSceneState, so the mark stays as it was when the row was
  // filled, even after the skin has been looked at.
  objNew->SetActive(Skins().Skin_SceneDatas.At(skinSceneId).isGetNewScene);
  UIExtension::SetSprite(imgSceneIcon.Get(), row.icon, "PublicIcon");
  textSceneName->SetKey(row.name);
  textSceneDetail->SetKey(row.detial);
  UIExtension::SetSprite(imgSceneQuality.Get(), Quality(skinSceneId).imgIcon, "PublicIcon");
  textQuality->SetKey(Quality(skinSceneId).name);
  RefreshSkinSceneState();
}

void SkinScene_SceneItem::RefreshSkinSceneState() {
  const bool canUse = Skins().IsSkinSceneCanUse(SkinSceneId);
  constexpr float kLocked = 0.72f;
  imgSceneIcon->SetAlpha(canUse ? 1 : kLocked);
  imgLock->SetActive(!canUse);
  imgSelect->SetActive(SkinSceneId == Skins().SkinId_Scene());
}

// Marks the row whose details are shown. The skin in use has a mark of its own, imgSelect, and the
// two can stand on different rows.
void SkinScene_SceneItem::IsSelect(bool isSelect) {
  imgSelectBG->SetActive(isSelect);
  imgShowBG->SetActive(!isSelect);
}

void Skin_SceneUI::Awake() {
  // Comes before InitSkinScene, which reads the skin in use for the rows and for the first
  // selection.
  Skins().UpdateRunningSkin();
  UIControl::I().ShowTopUserInfoUI(true);
  ShowEffect(UiEffect::HallLight, imgBG);
  OnTap(btnBack, AudioDefine::close, [this] { CloseSelf(); });
  OnTap(btnGetByBreakLevel, [this] { btnGetByBreakLevel_Click(); });
  OnTap(btnGetByCurrency, [this] { Player::BuySkinScene(SelectSkinSceneId); });
  OnTap(btnUse, AudioDefine::ui_getReward, [this] { UseSkinScene(); });
  OnTap(btnUseLimit, AudioDefine::ui_getReward, [this] { UseSkinScene(); });
  btnGetByAD->AddVideoPlayCallBack([this](bool isOver) { btnGetByAD_CallBack(isOver); });
  // Must be bound before InitSkinScene: its first selection already calls Init on the player, and
  // a ready signal sent before this line would be missed.
  rimgSceneGIF->OnReady.Add(this, [this] { SkinSceneGIF_Play(); });
  Listen(Msg::SkinSceneUI_RefreshSkinSceneLockInfo, [this] { RefreshSkinSceneLockInfo(); });
  Listen(Msg::SkinSceneUI_RefreshSkinSceneUseInfo, [this] { RefreshSkinSceneUseInfo(); });
  Listen(Msg::SkinSceneUI_RefreshLimitInfo, [this] { RefreshLimitInfo(); });
  // Texts built with Words are finished strings, so a new language reaches them only when they are
  // put together again. This call covers the limit text too, as it ends up in RefreshLimitInfo.
  Listen(GameFrame::Msg::LanguageSwitched, [this] { RefreshSkinSceneLockInfo(); });
  InitSkinScene();
}

void Skin_SceneUI::InitSkinScene() {
  for (const auto& [id, row] : ItemTables::Instance().dicSkinScene) {
    auto item = MakeItem<SkinScene_SceneItem>(scenePattern_.Get(), scvSkinSceneList->Content());
    item->SetData(id);
    item->chosen = [this](int skinSceneId) { SelectSkinScene(skinSceneId); };
    skinSceneItems.Add(id, std::move(item));
  }
  // Comes after the loop, because selecting sets the background of the rows that exist by then.
  SelectSkinScene(Skins().SkinId_Scene());
}

void Skin_SceneUI::SelectSkinScene(int skinSceneId) {
  // A second tap on the same row ends here, so the running preview is not started over.
  if (skinSceneId == SelectSkinSceneId) return;
  SelectSkinSceneId = skinSceneId;
  for (const auto& [id, item] : skinSceneItems) item->IsSelect(id == skinSceneId);
  textSceneName->SetKey(Row(skinSceneId).name);
  UIExtension::SetSprite(imgQuality.Get(), Quality(skinSceneId).imgTitle, "PublicIcon");
  textQuality->SetKey(Quality(skinSceneId).name);
  ShowPreview();
  RefreshSkinSceneLockInfo();
  Skins().CheckNewSkinScene();
}

// The last one stays until the new one is there, and gives way softly.
void Skin_SceneUI::ShowPreview() {
  // The picture has to be taken over before Init below gives the player another scene. At the
  // first selection there may be no texture yet, and the still image is left as it is.
  if (const auto& last = rimgSceneGIF.Object()->Get<engine::RawImage>()->texture)
    rimgLastScene->texture = last;
  // A fade still running from a quick earlier choice would go on lowering the alpha that the next
  // line sets to 1.
  passing_.Kill();
  rimgLastScene->SetAlpha(1);
  rimgSceneGIF->Init(SelectSkinSceneId);
}

// Runs on the player's OnReady, not straight after Init, so the still of the last scene covers the
// time in between. It then fades from 1 to 0 in a quarter of a second while the new preview
// already plays.
void Skin_SceneUI::SkinSceneGIF_Play() {
  constexpr float kPassing = 0.25f;  // seconds
  rimgSceneGIF->Play();
  passing_ =
      engine::AnimateValue<float>(rimgLastScene.Get(), 1, 0, kPassing,
                                  [last = rimgLastScene.Get()](float alpha) { last->SetAlpha(alpha); });
  // Once the still is fully faded it has no more use for the old texture, so it lets go of it.
  passing_.OnDone([last = rimgLastScene.Get()] { last->texture = nullptr; });
}

// Tells three cases apart: unlocked, lent for a time, and neither. A lent skin, with isUnlock
// false and CanUse true, gets objUseLimit in place of objUse and no video button, but objLock
// stays on, so it can still be won or bought for good.
void Skin_SceneUI::RefreshSkinSceneLockInfo() {
  const Skin::Skin_SceneData& skin = Skins().Skin_SceneDatas.At(SelectSkinSceneId);
  const SkinSceneConfig& row = Row(SelectSkinSceneId);
  const auto show = [](const GameFrame::PartBase& part, bool isShown) { part.Object()->SetActive(isShown); };
  const bool isUsed = SelectSkinSceneId == Skins().SkinId_Scene();
  show(objUse, skin.isUnlock);
  show(btnUse, !isUsed);
  show(objUsed, isUsed);

  const bool isLent = !skin.isUnlock && skin.CanUse();
  show(objUseLimit, isLent);
  show(btnUseLimit, !isUsed);
  show(objUsedLimit, isUsed);
  show(btnGetByAD, !skin.CanUse());
  RefreshLimitInfo();

  const bool isWon = row.unlockType == static_cast<int>(SkinSceneUnlockType::BreakLevel);
  show(objLock, !skin.isUnlock);
  show(btnGetByBreakLevel, isWon);
  textLockInfo->Object()->Parent()->SetActive(isWon);
  show(btnGetByCurrency, row.unlockType == static_cast<int>(SkinSceneUnlockType::Stone));
  // The first number is one below the current id: with BreakLevelId 5 and unlockParam 20 the text
  // gets 4 and 20.
  textLockInfo->SetText(
      Words("SkinSceneUI.Steps", Data<PlayFun_BreakLevelManager>().BreakLevelId() - 1, row.unlockParam));
  // unlockParam is a step count or a price, depending on unlockType. It is written to both places
  // regardless, and only the one that fits the type has been made visible above.
  btnGetByCurrency.Object()->GetBelow<engine::Text>(true)->SetText(std::to_string(row.unlockParam));
  btnGetByAD.Object()->GetBelow<engine::Text>(true)->SetText(
      Words("SkinSceneUI.UseDayByAd", SystemTables::Instance().settingConfig.SkinScene_AdGetDay));
}

void Skin_SceneUI::RefreshSkinSceneUseInfo() {
  for (const auto& [id, item] : skinSceneItems) item->RefreshSkinSceneState();
}

// Writes the text alone, so the message that asks for it can come often without the buttons being
// worked out again.
void Skin_SceneUI::RefreshLimitInfo() {
  textUsedLimitTime->SetText(
      Words("NormalUI.LastTime",
            GameFrame::TimeHelper::ToHHMMSS(Skins().Skin_SceneDatas.At(SelectSkinSceneId).holdTime)));
}

// The manager has to change first, because both refreshes read the skin in use back from it: one
// for the buttons, one for the marks in the list.
void Skin_SceneUI::UseSkinScene() {
  Skins().UseSkinScene(SelectSkinSceneId);
  RefreshSkinSceneLockInfo();
  RefreshSkinSceneUseInfo();
}

void Skin_SceneUI::btnGetByBreakLevel_Click() {
  Screens::OpenActivity(GamePlayFun::BraekLevel);
  CloseSelf();
}

// Nothing is granted unless isOver is true. The setting counts days and the manager is given
// seconds, so 2 days become 172800.
void Skin_SceneUI::btnGetByAD_CallBack(bool isOver) {
  constexpr int kDay = 24 * 60 * 60;  // seconds
  if (isOver)
    Skins().UnlockSkinSceneLimit(SelectSkinSceneId,
                                 SystemTables::Instance().settingConfig.SkinScene_AdGetDay * kDay);
}

// The store of scene pictures is reached through LevelControl and not held by this screen, so it
// has to be emptied here by hand.
void Skin_SceneUI::Dispose() {
  BaseUI::Dispose();
  Level::LevelControl::I().allSkinSceneGIF().Clear();
}

}  // namespace Proj_Pvlo::UI
