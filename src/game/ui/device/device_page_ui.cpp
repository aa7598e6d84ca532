/*
 * Builds a sheet from a title, sections and an optional button, makes it as high as the text
 * needs, and keeps a scroll mark in step with the text. Awake fills and fits the sheet before
 * ShowPlace first measures it, and the base class then starts the way in. Both buttons and Dismiss
 * end in Close, which passes on only the first answer.
 */
#include "game/ui/device/device_page_ui.h"

#include <algorithm>
#include <utility>

#include "engine/scene/rect_transform.h"
#include "engine/ui/layout.h"

namespace Proj_Pvlo {

namespace {

constexpr float kButtonSpace = 152;  // what the button at the bottom takes from the text

}  // namespace

DevicePageUI::DevicePageUI(sdk::DevicePage page, std::function<void(bool)> closed)
    : DeviceSheet(Way::Rise), page_(std::move(page)), closed_(std::move(closed)) {}

void DevicePageUI::Awake() {
  textTitle->SetText(page_.title);
  ShowSections();
  SetLabel(btnStart.Get(), page_.button);
  btnStart->Object()->SetActive(!page_.button.empty());
  btnStart->clicked.Add(this, [this] { Close(true); });
  btnClose->clicked.Add(this, [this] { Close(false); });
  scvText->scrolled.Add(this, [this](engine::Vec2) { ShowPlace(); });
  ShowPlace();
  DeviceSheet::Awake();
}

void DevicePageUI::ShowSections() {
  engine::SceneObject* content = scvText->Content();
  // The template's one section takes the first entry; the others are clones of it with their texts
  // replaced.
  for (size_t i = 0; i < page_.sections.size(); ++i) {
    engine::SceneObject* section = content->Child(0);
    if (i > 0) section = engine::SceneObject::Clone(section, content);
    section->Child("title")->Get<engine::Text>()->SetText(page_.sections[i].title);
    section->Child("text")->Get<engine::Text>()->SetText(page_.sections[i].text);
  }
  engine::Layout::Rebuild(content);

  engine::RectTransform* view = scvText->Object()->Rect();
  if (!page_.button.empty())
    view->SetOffsets(view->OffsetMin() + engine::Vec2(0, kButtonSpace), view->OffsetMax());
  const float most = sheet->Rect()->Size().y;
  // What isn't text keeps its height: a sheet of 1000 with a view of 700 needs 300 for it. A text
  // of 400 makes the sheet 700 high, one of 900 leaves it at 1000.
  Fit(std::min(most, most - view->Size().y + content->Rect()->Size().y));
}

void DevicePageUI::ShowPlace() {
  using Edge = engine::RectTransform::Edge;
  const float view = scvText->Object()->Rect()->Size().y, text = scvText->Content()->Rect()->Size().y;
  imgTrack->SetActive(text > view + 1);
  // A view of 400 on a text of 1600 gives a mark of 100 on a track of 400. Halfway through, it
  // lies 150 from the top.
  const float track = imgTrack->Rect()->Size().y, length = track * std::min(view / text, 1.f);
  const float passed = std::clamp(1 - scvText->NormalizedPosition().y, 0.f, 1.f);
  imgScroll->Rect()->SetInsetFromEdge(Edge::Top, passed * (track - length), length);
}

void DevicePageUI::Close(bool pressed) {
  if (Leave()) closed_(pressed);
}

}  // namespace Proj_Pvlo
