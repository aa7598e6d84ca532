/*
 * Puts the device's questions, pages, adverts and toasts on a canvas over the game. Each view is
 * made at once, and its template is loaded and attached later. Sheets are kept in the order of
 * their opening, and the newest not yet left gets the back key. The cover callback hears true when
 * a sheet opens, and after each leaving whether another still waits.
 */
#include "game/ui/device/device_windows.h"

#include <utility>

#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas.h"
#include "framework/core/modules/game_frame_entry.h"
#include "game/ui/device/device_notes.h"
#include "game/ui/device/device_page_ui.h"
#include "game/ui/device/device_purchase_ui.h"
#include "game/ui/device/device_question_ui.h"
#include "game/ui/device/device_video_ui.h"
#include "resources/loading/resources_module.h"
#include "sdk/core/krm_sdk_manager.h"
#include "sdk/standin/stand_in_device.h"

namespace Proj_Pvlo {

namespace {

constexpr int kAboveEverything = 10000;

}  // namespace

DeviceWindows::DeviceWindows(sdk::StandInDevice& device, std::function<void(bool)> cover)
    : device_(device), cover_(std::move(cover)) {
  device_.SetScreens(this);
  KRMSDK::KRMSDKManager::Host().takesBackKey = [this] { return GoBack(); };
}

DeviceWindows::~DeviceWindows() {
  device_.SetScreens(nullptr);
  KRMSDK::KRMSDKManager::Host().takesBackKey = nullptr;
}

void DeviceWindows::ShowToast(const std::string& text, float seconds) {
  // The member keeps the toast alive while its template loads, as Load holds it only weakly. A new
  // toast replaces the last one, whose destructor takes its object away.
  Load(toast_ = std::make_shared<DeviceToastUI>(text, seconds));
}

void DeviceWindows::Ask(const sdk::DeviceQuestion& question, std::function<void(bool)> answer) {
  Open(std::make_shared<DeviceQuestionUI>(question, std::move(answer)));
}

void DeviceWindows::ShowPage(const sdk::DevicePage& page, std::function<void(bool)> closed) {
  Open(std::make_shared<DevicePageUI>(page, std::move(closed)));
}

void DeviceWindows::AskText(const sdk::DeviceQuestion& question,
                            std::function<void(std::optional<std::string>)> answer) {
  Open(std::make_shared<DeviceTextUI>(question, std::move(answer)));
}

void DeviceWindows::ShowPurchase(const sdk::DeviceProduct& product, std::function<void(bool)> answer) {
  Open(std::make_shared<DevicePurchaseUI>(product, std::move(answer)));
}

void DeviceWindows::ShowVideo(float seconds, std::function<void(bool)> closed) {
  Open(std::make_shared<DeviceVideoUI>(seconds, std::move(closed)));
}

void DeviceWindows::ShowInterstitial(std::function<void()> closed) {
  Open(std::make_shared<DeviceVideoUI>(0.f, [closed = std::move(closed)](bool) { closed(); }));
}

void DeviceWindows::ShowBanner(bool visible) {
  if (visible == static_cast<bool>(banner_)) return;
  banner_ = visible ? std::make_shared<DeviceBannerUI>() : nullptr;
  if (banner_) Load(banner_);
}

void DeviceWindows::Open(std::shared_ptr<DeviceSheet> sheet) {
  // A left sheet is kept while its object still moves out, because dropping it would destroy the
  // object at once. Those that are done go at the next opening.
  std::erase_if(sheets_, [](const auto& old) { return old->HasLeft() && !old->gameObject(); });
  sheet->onLeave = [this] { cover_(Topmost() != nullptr); };
  sheets_.push_back(sheet);
  // Comes before Load: a template that fails dismisses the sheet, and the false from that must not
  // be followed by this true.
  cover_(true);
  Load(sheet);
}

void DeviceWindows::Load(const std::shared_ptr<DeviceView>& view) {
  auto arrived = [self = engine::Handle<DeviceWindows>(this),
                  asked = std::weak_ptr(view)](const GameFrame::ResourcesInfoRef& record) {
    const auto view = asked.lock();
    // While the template loaded, the windows may have gone, or the view may have been dropped or
    // left. Then no instance is made.
    if (!self || !view || view->HasLeft()) return;
    engine::SceneObject* instance = record ? record->Instantiate(true, self->Canvas()) : nullptr;
    // Without a template the player could never answer, so the sheet does it for them.
    if (!instance) return view->Dismiss();
    instance->Rect()->Stretch();
    view->initGameObject(instance);
  };
  GameFrame::GameFrameEntry::GetModule<GameFrame::ResourcesModule>()->LoadPrefab("UI/" + view->UIPath(),
                                                                                 std::move(arrived));
}

// Made at the first need and again should it be gone. It outlasts scene changes, so a sheet can
// stay open through one.
engine::SceneObject* DeviceWindows::Canvas() {
  if (canvas_) return canvas_.Get();
  canvas_ = engine::SceneObject::Create("Device");
  canvas_->KeepAcrossScenes();
  canvas_->AddRect()->Stretch();
  auto* canvas = canvas_->Add<engine::Canvas>();
  canvas->overrideSorting = true;
  canvas->sortingLayer = "Top";
  canvas->sortingOrder = kAboveEverything;
  return canvas_.Get();
}

DeviceSheet* DeviceWindows::Topmost() const {
  // From the newest back, passing over sheets that are left but still on their way out.
  for (auto sheet = sheets_.rbegin(); sheet != sheets_.rend(); ++sheet)
    if (!(*sheet)->HasLeft()) return sheet->get();
  return nullptr;
}

// True tells the caller that a sheet has used up the back key. Each press dismisses one sheet, the
// top one.
bool DeviceWindows::GoBack() {
  DeviceSheet* sheet = Topmost();
  if (sheet) sheet->Dismiss();
  return sheet != nullptr;
}

}  // namespace Proj_Pvlo
