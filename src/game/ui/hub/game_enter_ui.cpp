/*
 * Runs the hub screen: a ring of activity cards, buttons to other screens, the player's details
 * and two progress bars. Cards are made from the activity table and handed to the list, which
 * reports each card's distance back so that the card and the hall light can follow. Buttons and
 * cards that lead to an activity go through ShowGameEnter, and the hub fades only if the entry
 * succeeds. User details are redrawn on a message, the progress bars each time the hub is shown.
 */
#include "game/ui/hub/game_enter_ui.h"

#include <algorithm>
#include <cmath>

#include "framework/audio/ui_audio_manager.h"
#include "framework/core/text/text.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/activity_tables.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/reward_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/player_manager.h"
#include "game/progress/user/user_info_manager.h"
#include "game/ui/common/ui_control.h"
#include "game/ui/common/user_icon.h"
#include "game/ui/hub/game_enter_item.h"
#include "sdk/report/report_manager.h"

namespace Proj_Pvlo::UI {

namespace {

// The way from the last reward of a road to the next; full at its end.
template <class Table, class Row>
float WayToNext(const Table& table, int Row::*threshold, int reached) {
  // Thresholds must rise from row to row. With 10 and 30 and 15 reached, the first row is passed
  // and the result is (15 - 10) / (30 - 10) = 0.25. Reaching a threshold exactly starts the next
  // stretch at 0. An empty table gives 1.
  int last = 0;
  for (const auto& [id, row] : table) {
    if (reached < row.*threshold)
      return static_cast<float>(reached - last) / static_cast<float>(row.*threshold - last);
    last = row.*threshold;
  }
  return 1;
}

// Too few cards for a ring stand there twice.
std::vector<const GameFunConfig*> Doors() {
  std::vector<const GameFunConfig*> doors;
  for (const auto& [id, row] : ActivityTables::Instance().dicGameFun)
    if (row.isEnter) doors.push_back(&row);
  std::stable_sort(doors.begin(), doors.end(), [](const GameFunConfig* a, const GameFunConfig* b) {
    return a->enterUIIndex < b->enterUIIndex;
  });
  // The count is taken before the loop adds to the list, so two doors A and B become A, B, A, B
  // and the loop ends. With no doors the list stays empty.
  if (const size_t count = doors.size(); count < 3)
    for (size_t i = 0; i < count; ++i) doors.push_back(doors[i]);
  return doors;
}

}  // namespace

void GameEnterUI::Awake() {
  BindButtons();
  BuildCards();
  Listen(Msg::UserInfo_RefreshUserInfo, [this] { UserInfo_RefreshUserInfo(); });
  UserInfo_RefreshUserInfo();
  ShowRoads();
  ShowEffect(UiEffect::HubMotes, imgBG);
}

void GameEnterUI::BindButtons() {
  OnTap(btnMusicInfo, [this] {
    Screens::Show("MusicInfoUI", true);
    GiveWay();
  });
  OnTap(btnGameInfo, [this] {
    Screens::Show("GameInfoUI", true);
    GiveWay();
  });
  OnTap(btnActivity, [this] { ShowGameEnter(static_cast<GamePlayFun>(GameDefine::TopActivity())); });
  OnTap(btnReward, [this] { ShowGameEnter(static_cast<GamePlayFun>(GameDefine::TopReward())); });
  OnTap(btnDebutRoad, [this] { ShowGameEnter(GamePlayFun::DebutRoad); });
  OnTap(btnLimitPalace, [this] { ShowGameEnter(GamePlayFun::LimitPalace); });
  OnTap(BtnSKinScene, [] { Screens::Open("Skin_SceneUI"); });
  // Gives way only if the screen did open; otherwise the hub would fade with nothing in its place.
  OnTap(btnUser, [this] {
    if (Screens::Open("UserInfoUI")) GiveWay();
  });
  // They show where the cards come from.
  OnTap(btnLeft, AudioDefine::none, [this] { scvEnterList->OnRight(); });
  OnTap(btnRight, AudioDefine::none, [this] { scvEnterList->OnLeft(); });
  // The arrows are silent themselves, because the sound comes from the movement of the list.
  scvEnterList->moved.Add(this, [] { GameFrame::PlaySound(AudioDefine::click); });
}

void GameEnterUI::BuildCards() {
  // Subscribed before Init and Unfold, so that the first placing of the cards is not missed.
  scvEnterList->placed.Add(this,
                           [this](engine::SceneObject* card, float distance) { ShowCard(card, distance); });
  std::vector<engine::SceneObject*> cards;
  for (const GameFunConfig* door : Doors()) {
    auto item = MakeItem<GameEnter_EnterItem>(cardPattern_.Get(), content_.Get());
    item->SetData(door->id);
    item->chosen = [this](GamePlayFun playFun) { ShowGameEnter(playFun); };
    // The object is noted before the item is moved into enterItems, after which the local pointer
    // is empty.
    cards.push_back(item->gameObject());
    enterItems.push_back(std::move(item));
  }
  scvEnterList->Init(cards);
  scvEnterList->Unfold();
}

// The hall takes on the light of the card in the middle.
void GameEnterUI::ShowCard(engine::SceneObject* card, float distance) {
  // Cards are told apart by scene object, not by activity, since the same activity may stand in
  // the ring twice.
  for (const auto& item : enterItems) {
    if (item->gameObject() != card) continue;
    item->ShowDistance(distance);
    // Only a card within half a step of the middle colours the hall. The light's alpha falls from
    // 0.5 in the middle to 0.2 at the edge of that range.
    if (std::abs(distance) <= 0.5f)
      imgLight->SetColor(item->Light().WithAlpha(0.5f - 0.6f * std::abs(distance)));
  }
}

void GameEnterUI::ShowGameEnter(GamePlayFun playFun) {
  if (UIControl::I().ShowGameEnter(playFun)) GiveWay();
}

void GameEnterUI::UserInfo_RefreshUserInfo() {
  const auto& user = Data<UserInfo::UserInfoManager>().userInfoData;
  textUserName->SetText(UserInfo::UserInfoConst::GetUnicodeToWords(user.UserName));
  textUserLevel->SetText(GameFrame::Utility::Text::Format("LV.{0}", user.UserLevel));
  const UserLevelConfig* const level = ItemTables::Instance().dicUserLevel.Find(user.UserLevel);
  // A level with no row, or with nothing left to gain, shows a full bar and avoids a division by
  // zero. Otherwise 150 of 200 gives 0.75.
  imgUserExp->fill = level && level->upgradeExp > 0
                         ? static_cast<float>(user.UserCurLvExp) / static_cast<float>(level->upgradeExp)
                         : 1;
  ShowUserIcon(imgUserIcon.Get(), imgUserFrameIcon.Get());
}

void GameEnterUI::ShowRoads() {
  const auto& player = Data<Player::PlayerManager>();
  // The invitation stands on the WorldTour card until the first level is finished, then goes at
  // the next call.
  for (const auto& item : enterItems)
    item->Invite(item->GamePlayFun() == GamePlayFun::WorldTour && player.FinishedLevelCount() == 0);
  const auto& rewards = RewardTables::Instance();
  imgDebutRoadPro->fill =
      WayToNext(rewards.dicDebutRoad, &DebutRoadConfig::levelCount, player.FinishedLevelCount());
  imgLimitPalacePro->fill = WayToNext(rewards.dicLimitPalace, &LimitPalaceConfig::SCount, player.StarCount());
}

void GameEnterUI::VisibleImp(bool value) {
  // The base goes first: it stops a running fade and makes the hub opaque and tappable again.
  DoorScreen::VisibleImp(value);
  if (!value) return;
  KRMSDK::ReportManager::Instance().StartGameModel("None");
  UIControl::I().ShowTopUserInfoUI(true);
  if (enterItems.empty()) return;  // not set up yet
  // Progress may have changed while the hub was hidden, so the bars and the invitation are worked
  // out again.
  ShowRoads();
  scvEnterList->Unfold();
}

}  // namespace Proj_Pvlo::UI
