/*
 * Decides when the game may interrupt the player: with an advert between levels, a rating, or a
 * screen that asks for something. OnInit picks the procedure for the test group, whose table row
 * and online key set how many started levels come before adverts. Adverts that were shown are
 * counted, and that count leads to the subscription offer. Questions run as a single routine,
 * which waits for the hall and stays alive until the next song.
 */
#include "game/config/shared/process_control.h"

#include <algorithm>
#include <span>
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/clock.h"
#include "engine/base/numbers.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/text/clog.h"
#include "game/config/shared/game_state.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/system_tables.h"
#include "sdk/ads/ads_manager.h"
#include "sdk/core/app_info_manager.h"
#include "sdk/user/app_user_manager.h"

namespace Proj_Pvlo {

namespace {

constexpr int kADsBeforeOffer = 2;
constexpr double kSecondsBetweenADs = 180;  // who tries a hard song again and again is left in peace
constexpr int kNoTest = -1;                 // the group of those who played before there were tests

// Where songs are chosen, and what always lies over it.
constexpr std::string_view kHalls[] = {"MusicInfoUI", "ChapterUI", "GameEnterUI", "GameInfoUI", "GameFunUI"};
constexpr std::string_view kFrame[] = {"Top_UserInfoUI", "AntiAddictionUI"};

bool IsOneOf(std::span<const std::string_view> names, const GameFrame::BaseUI& screen) {
  return std::ranges::find(names, screen.ClassName()) != names.end();
}

// The player sees where songs are chosen; `alone`: and nothing over it.
bool IsInHall(bool alone) {
  const auto* const windows = GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>();
  const GameFrame::BaseUI* front = nullptr;
  for (const std::string& name : windows->OpenNames()) {
    const GameFrame::BaseUI& screen = *windows->GetUI(name);
    if (!screen.IsVisible()) continue;
    // Screens on other nodes never count as the front window; they matter only in the strict
    // check, where each visible one outside kFrame spoils it.
    if (screen.Node() != GameFrame::EUINode::UIWindow) {
      if (alone && !IsOneOf(kFrame, screen)) return false;
    } else if (!front || screen.WindowIndex() > front->WindowIndex()) {
      front = &screen;
    }
  }
  // With no visible window at all the answer is false.
  return front && IsOneOf(kHalls, *front);
}

bool IsPlaying() {
  return Screens::IsOpen("MainUI");
}

const ChannelProcedureConfig* ProcedureOf(int channel) {
  const auto& tables = SystemTables::Instance();
  const auto* groups = tables.dicChannel.Find(static_cast<int>(GameFrame::AppSetting::EPlatformType));
  if (!groups || channel < kNoTest || channel > 2) return nullptr;
  const int procedures[] = {groups->noAB, groups->channelA, groups->channelB, groups->channelC};
  // Groups start at -1, so the index is shifted by one: -1 takes noAB, 0 takes channelA and 2
  // takes channelC. The range check above keeps the index within the four entries.
  return tables.dicChannelProcedure.Find(procedures[channel - kNoTest]);
}

}  // namespace

void ProcessControl::OnInit() {
  auto& app = KRMSDK::AppInfoManager::Instance();
  int channel = app.GetAppChannelId();
  // Outside an install version a stored group is replaced by kNoTest and written back, so the next
  // run reads the corrected value.
  if (!app.IsInstallVersion() && channel != kNoTest) {
    channel = kNoTest;
    app.SetAppChannelId(channel);
  }
  procedure_ = ProcedureOf(channel);
  // A group without a row of its own falls back to the procedure of kNoTest. If that is missing
  // too, procedure_ stays null and ShowInsertAD does nothing.
  if (!procedure_) procedure_ = ProcedureOf(kNoTest);
  GameFrame::CLog::Log("Channel " + std::to_string(channel) + ", procedure " +
                       (procedure_ ? std::to_string(procedure_->id) : "none"));
}

void ProcessControl::ShowInsertAD() {
  if (!procedure_) return;
  const std::string online =
      KRMSDK::AppInfoManager::Instance().GetOnlineConfigParams(procedure_->AD_startLevel_netKey);
  // The online value wins over the table; text that isn't a number leaves the table's value in
  // force.
  const int threshold = engine::ToNumber<int>(online).value_or(procedure_->AD_startLevel);
  // nextInsertAD_ starts at 0, so the pause doesn't hold back the first advert, only the count of
  // levels does.
  if (SDK_StartLevelCount < threshold || engine::Clock::SteadySeconds() < nextInsertAD_) return;
  KRMSDK::AdsManager::Instance().ShowInterst(nullptr, [](bool shown) {
    // An advert that didn't appear neither counts nor starts the pause, so the next call may try
    // again. One shown at second 500 blocks others until second 680.
    if (!shown) return;
    ++I().insertADs_;
    I().nextInsertAD_ = engine::Clock::SteadySeconds() + kSecondsBetweenADs;
  });
}

void ProcessControl::OfferSubscription() {
  // The flag is set only when the screen has really been opened, so an offer that found no quiet
  // moment can be made again after a later song.
  if (insertADs_ >= kADsBeforeOffer && !isOffered_) Ask("SubscribeTipUI", {}, [this] { isOffered_ = true; });
}

void ProcessControl::ShowEvaluate() {
  if (SDK_CompleteLevelCount >= NET_CompleteLevelCount) KRMSDK::AppUserManager::Instance().ShowEvaluate_M();
}

void ProcessControl::Ask(const std::string& screen, GameFrame::UIArgs args, std::function<void()> asked) {
  // The routine runs until the next song starts, so a second question before then is dropped and
  // its `asked` is never called.
  if (asking_.Running()) return;
  asking_ = engine::StartRoutine(this, AskAtLeisure(screen, std::move(args), std::move(asked)));
}

// The parameters are taken by value because the routine outlives the call that started it.
engine::Routine ProcessControl::AskAtLeisure(std::string screen, GameFrame::UIArgs args,
                                             std::function<void()> asked) {
  constexpr double kLook = 1;  // seconds, in which all that the song brought has come up
  const auto isBack = [] { return IsInHall(false); };
  co_await engine::Until(isBack);
  co_await engine::RealSeconds(kLook);
  // The first wait accepts a hall with something over it; this second look doesn't, so a reward or
  // notice that came up meanwhile takes precedence.
  if (IsInHall(true) && GameState::HasFocus) {
    Screens::Open(screen, std::move(args));
    asked();
  }
  // Waits here even if nothing was opened. That keeps asking_ running and so limits the game to
  // one attempt between two songs.
  co_await engine::Until(IsPlaying);
  Screens::Close(screen);  // nobody answers in the middle of a song
}

}  // namespace Proj_Pvlo
