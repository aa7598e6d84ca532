/*
 * Runs the loading screen with its step text, download bar, tip and two effects. LoadEffect has to
 * be called first: until both effects are ready, VisibleImp ignores every request. Showing then
 * takes effect at once, while hiding goes through the routine Close, which waits out the shortest
 * time, plays the closing clip and fades. The two share shownAt_, closing_ and fade_, because a
 * new showing must be able to break off a closing that is under way.
 */
#include "game/ui/common/loading_ui.h"

#include "engine/animation/animator.h"
#include "engine/routine/patience.h"
#include "engine/scene/scene_object.h"
#include "engine/time/game_time.h"
#include "engine/ui/canvas.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/effects/base_effect.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_module.h"
#include "framework/ui/ui_utils.h"
#include "game/config/tables/system_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/ui/common/loading_const.h"

namespace Proj_Pvlo::UI {

using GameFrame::ELangType;

namespace {

constexpr double kMinWaitTime = 1;  // seconds that it is seen at least
constexpr float kAnimaTime = 0.5f;  // of the closing sequence
constexpr float kFadeTime = 0.35f;

double Now() {
  return engine::GameTime().Time();
}

}  // namespace

void LoadingUI::Awake() {
  shownAt_ = Now();
  LoadingLanguage();
  Listen(Msg::Loading_ShowLoadingState,
         [this](LoadingState state) { textTip->SetText(LoadingConst::GetLoadingStateText(state)); });
}

void LoadingUI::LoadingLanguage() {
  const ELangType lang = GameFrame::LangModule::LangTypeStatic;
  // Languages after AR in the enum keep the text that the template brings.
  if (lang > ELangType::AR) return;
  textLoading->SetText(lang == ELangType::ZH_CN   ? LoadingConst::Loading_CN
                       : lang == ELangType::ZH_TW ? LoadingConst::Loading_TW
                                                  : LoadingConst::Loading_EN);
}

void LoadingUI::ShowDownload(int64_t bytes, int64_t totalBytes) {
  if (!gameObject()) return;
  textTip->SetText(LoadingConst::GetDownloadText(bytes, totalBytes));
  // The bar takes a share from 0 to 1: 1.2 of 4.8 MB fills 0.25.
  imgDownload->fill = static_cast<float>(bytes) / static_cast<float>(totalBytes);
}

void LoadingUI::LoadEffect() {
  engine::StartRoutine(this, LoadEffectLater(this));
}

engine::Routine LoadingUI::LoadEffectLater(LoadingUI* self) {
  // The effects are attached to the object of the screen, so it must exist first.
  if (!self->gameObject()) co_await self->Await();
  self->effect_particle.Show(UiEffect::LoadingMotes, self->gameObject());
  self->effect_anima.Show(UiEffect::LoadingLamp, self->gameObject());
  const auto ready = [self] { return self->effect_particle.IsReady() && self->effect_anima.IsReady(); };
  co_await engine::Run(self, engine::WaitPatiently(ready, "the effects of the loading screen"));
  self->Play("idle");
  self->imgDownload->fill = 0;
  self->textAnima->SetText("");
  // Must be set before the call of VisibleImp below, which would otherwise return at once.
  self->EffectLoadOver = true;
  self->MakeRootBackground();
  // A wish to hide that came while the effects were loading was ignored, so it is carried out
  // here.
  if (!self->IsVisible()) self->VisibleImp(false);  // nobody needs it any more
}

void LoadingUI::MakeRootBackground() {
  // The copy hangs from the UI root and not from this screen, so hiding the screen does not hide
  // it. As first sibling it is drawn behind the others.
  engine::SceneObject* root = engine::SceneObject::Clone(
      imgBG.Object(), GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>()->UIRoot());
  root->SetName("imgRoot");
  root->SetAsFirstSibling();
  imgRootGO = root;
}

void LoadingUI::VisibleImp(bool isShow) {
  if (!EffectLoadOver) return;
  // Needed in both directions: a second hide must not run two closings, and a closing left running
  // would hide a screen that has just been shown again.
  closing_.Stop();
  if (!isShow) {
    // Shown at 10.0 and hidden at 10.4, it waits another 0.6 seconds; a result below 0 means no
    // wait.
    closing_ = engine::StartRoutine(this, Close(this, shownAt_ + kMinWaitTime - Now()));
    return;
  }
  // The fade is separate from the routine, so stopping closing_ does not end it.
  fade_.Kill();
  TakeTouches(true);
  isOverAnima = false;
  if (auto* particles = effect_particle.Get()) particles->SetActive(true);
  Play("idle");
  shownAt_ = Now();
  BaseUI::VisibleImp(true);
  ShowTip();
}

engine::Routine LoadingUI::Close(LoadingUI* self, double wait) {
  if (wait > 0) co_await engine::Seconds(wait);
  self->shownAt_ = Now();
  if (auto* particles = self->effect_particle.Get()) particles->SetActive(false);
  self->Play("closed");
  self->TakeTouches(false);  // what comes into sight can be used at once
  co_await engine::Seconds(kAnimaTime / 2);
  // The fade starts 0.25 seconds into the clip, and the screen is hidden at 0.5.
  self->fade_ = GameFrame::UIUtils::FadeOn(self->gameObject(), false, kFadeTime);
  co_await engine::Seconds(kAnimaTime / 2);
  self->isOverAnima = true;
  // Calls the base directly, as the override would start Close again.
  self->BaseUI::VisibleImp(false);
}

void LoadingUI::TakeTouches(bool takes) {
  if (gameObject()) gameObject()->GetOrAdd<engine::CanvasGroup>()->blocksTouches = takes;
}

void LoadingUI::Play(const char* clip) {
  const auto* effect = effect_anima.Get();
  // Without the effect or its object there is nothing to animate, and the call is passed over.
  if (!effect || !effect->gameObject) return;
  if (auto* animator = effect->gameObject->GetBelow<engine::Animator>(true)) animator->Play(clip);
}

void LoadingUI::ShowTip() {
  const auto& tips = SystemTables::Instance().dicLoadingTip;
  // Filled at the first tip and kept; the ids come from the same table that At reads below.
  if (loadingTipDatas.empty())
    for (const auto& [id, row] : tips) loadingTipDatas.push_back({{row.weight}, id});
  const auto drawn = GameFrame::RandomHelper::GetRandomWeight(loadingTipDatas, 1);
  if (drawn && textTip) textTip->SetKey(tips.At(drawn->front().tipId).des);
}

}  // namespace Proj_Pvlo::UI
