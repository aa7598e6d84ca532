/*
 * Runs a screen of activity tabs with one page beside them. The tabs are built once from the
 * activity table, and each hands its activity to SelectGameFun, which paints the tabs and then
 * shows a page already made or starts loading one. Pages arrive through a callback, so playFun_,
 * not the order of arrival, decides which one is seen. Tabs must exist before anything is
 * selected, because an activity without a tab is ignored. A change of language throws the pages
 * away and loads just the chosen one again.
 */
#include "game/ui/hub/activity_hub.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/scene/rect_transform.h"
#include "framework/audio/ui_audio_manager.h"
#include "framework/lang/ui_lang.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/activity_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/user/user_info_manager.h"
#include "game/ui/common/ui_control.h"
#include "resources/loading/res_load_helper.h"

namespace Proj_Pvlo::UI {

void GameFunItem::Awake() {
  // Silent, because SelectGameFun plays the click itself, and only when the choice really changes.
  OnTap(gameObject(), AudioDefine::none, [this] {
    if (chosen) chosen(playFun_);
  });
  ShowEffect(UiEffect::TabGlow, imgSelect);
}

void GameFunItem::SetData(Proj_Pvlo::GamePlayFun playFun) {
  playFun_ = playFun;
  const GameFunConfig& row = ActivityTables::Instance().dicGameFun.At(static_cast<int>(playFun));
  textFunName->SetKey(row.funName);
  GameFrame::UIExtension::SetSprite(imgIcon.Get(), row.funIcon, "PublicIcon");
  redDot->SetPlayFun(playFun);
  gameObject()->SetActive(true);
}

void GameFunItem::IsSelect(bool isSelect) {
  imgSelect->SetActive(isSelect);
  const engine::Color caption = isSelect ? engine::Color{1, 1, 1, 1} : engine::Color::Hex("BDC7EA");
  textFunName->SetColor(caption);
  imgIcon->SetColor(caption);
}

void ActivityHubUI::Awake() {
  OnTap(btnBack, AudioDefine::close, [this] {
    Screens::Show("MusicInfoUI", true);
    CloseSelf();
  });
  ShowEffect(UiEffect::HallLight, imgBG);
  ShowEffect(UiEffect::HomeMotes, imgBG);
  Listen(GameFrame::Msg::LanguageSwitched, [this] { RenewPages(); });
  InitGameFun();
  // Comes after InitGameFun, since the first selection needs its tab to be there.
  Reopened();
}

void ActivityHubUI::Reopened() {
  SelectGameFun(GetArg<GamePlayFun>());
}

void ActivityHubUI::VisibleImp(bool isShow) {
  BaseUI::VisibleImp(isShow);
  if (!isShow) return;
  UIControl::I().ShowTopUserInfoUI(true);
  Audio::AudioControl::I().BG_PlayMsuic();
}

// Takes the rows that the subclass lists and that have a page. The stable sort keeps table order
// among rows with equal UIIndex.
void ActivityHubUI::InitGameFun() {
  std::vector<const GameFunConfig*> listed;
  for (const auto& [id, row] : ActivityTables::Instance().dicGameFun)
    if (Lists(row) && ActivityPages::Has(static_cast<GamePlayFun>(id))) listed.push_back(&row);
  std::stable_sort(listed.begin(), listed.end(),
                   [](const GameFunConfig* a, const GameFunConfig* b) { return a->UIIndex < b->UIIndex; });
  for (const GameFunConfig* row : listed) {
    const auto playFun = static_cast<GamePlayFun>(row->id);
    auto item = MakeItem<GameFunItem>(tabPattern_.Get(), scvGameFunList->Content());
    item->SetData(playFun);
    item->chosen = [this](GamePlayFun chosen) { SelectGameFun(chosen); };
    gamefunTypes.Add(playFun, std::move(item));
  }
}

// The tabs are painted even when the choice stays the same; the sound, the hiding of pages and the
// loading happen only on a change. With A shown and B tapped for the first time, playFun_ becomes
// B, A's page hides and LoadPage fetches B. A second tap on B stops at the exchange.
void ActivityHubUI::SelectGameFun(GamePlayFun gamePlayFun) {
  if (!gamefunTypes.ContainsKey(gamePlayFun)) return;
  for (const auto& [playFun, tab] : gamefunTypes) tab->IsSelect(playFun == gamePlayFun);
  if (std::exchange(playFun_, gamePlayFun) == gamePlayFun) return;
  GameFrame::PlaySound(AudioDefine::click);
  for (const auto& [playFun, page] : pages_) page->SetVisible(playFun == gamePlayFun);
  ActivityPage* const page = GetGamePlayFunItem(gamePlayFun);
  if (!page) return LoadPage(gamePlayFun);
  page->FadeIn();
  page->Entered();
}

void ActivityHubUI::LoadPage(GamePlayFun gamePlayFun) {
  const GameFunConfig& row = ActivityTables::Instance().dicGameFun.At(static_cast<int>(gamePlayFun));
  GameFrame::ResLoadHelper::LoadAsset(
      "UI/Activity/" + row.UIName + ".prefab",
      [self = engine::Handle<ActivityHubUI>(this), gamePlayFun](const GameFrame::ResourcesInfoRef& record) {
        // The hub may be gone by now, or the page already there: choosing A, B and A again before
        // A has loaded starts two loads of A, and the later result is dropped.
        if (self && self->objFunUI && record && !self->GetGamePlayFunItem(gamePlayFun))
          self->AddPage(gamePlayFun, record->Instantiate(true, self->objFunUI.Get()));
      });
}

// Another one may have been chosen while it was loading.
void ActivityHubUI::AddPage(GamePlayFun gamePlayFun, engine::SceneObject* object) {
  auto page = ActivityPages::Make(gamePlayFun);
  if (!page || !object) return;
  object->Rect()->Stretch();
  Keep(page);
  page->InstantiateNoNewItem(object);
  pages_.Add(gamePlayFun, page);
  // A page that is no longer chosen is kept hidden; its Entered waits until SelectGameFun comes
  // back to it.
  if (gamePlayFun != playFun_) return page->SetVisible(false);
  page->FadeIn();
  page->Entered();
}

// Much of what they say is put together by code.
void ActivityHubUI::RenewPages() {
  if (pages_.empty()) return;
  // The map is emptied first, because the callback in LoadPage refuses a page while an old one is
  // still listed. The other pages load again when their tabs are chosen.
  for (const auto& [playFun, page] : std::exchange(pages_, {})) {
    engine::SceneObject::Destroy(page->gameObject());
    page->Dispose();
  }
  LoadPage(playFun_);
}

ActivityPage* ActivityHubUI::GetGamePlayFunItem(GamePlayFun gamePlayFun) const {
  const auto* const page = pages_.Find(gamePlayFun);
  return page ? page->get() : nullptr;
}

// A tab of this hub comes first. Otherwise the hub closes only if ShowGameEnter returns true, so a
// refused entry leaves the player here.
void ActivityHubUI::GoRewardUI(GamePlayFun gamePlayFun) {
  if (gamefunTypes.ContainsKey(gamePlayFun)) return SelectGameFun(gamePlayFun);
  if (UIControl::I().ShowGameEnter(gamePlayFun)) CloseSelf();
}

void ActivityHubUI::GoRecommendMusic(int musicId) {
  Audio::AudioConst::OpenMusicInfoUIWithMusicId(musicId);
  CloseSelf();
}

// Asked only while the tabs are built, so the player's level at that moment decides.
bool GameFunUI::Lists(const GameFunConfig& activity) const {
  return activity.isActivity &&
         activity.userLevel <= Data<UserInfo::UserInfoManager>().userInfoData.UserLevel;
}

bool GameRewardUI::Lists(const GameFunConfig& activity) const {
  return activity.isReward;
}

}  // namespace Proj_Pvlo::UI
