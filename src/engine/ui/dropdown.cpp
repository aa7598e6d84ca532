/*
 * Runs a dropdown: it reads the options, shows the chosen one and builds the list anew each time
 * it opens. OnClick either destroys the list or calls OpenList, which places it, fills it through
 * AddRow and lets Unfold bring it in. A click on a row ends in SetChosen, which renews the label
 * and tells the listeners. No separate flag says whether the list is open; list_ alone does.
 */
#include <algorithm>

#include "engine/scene/attributes.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"

namespace engine {

void Dropdown::Load(const Attributes& attributes) {
  Selectable::Load(attributes);
  if (attributes.Has("options")) {
    const std::string text = attributes.Text("options");
    options.clear();
    // The bound is inclusive so that an empty last option counts: "a|" gives "a" and an empty one.
    // Without a further bar, find returns npos, which min turns into the end of the text.
    for (size_t at = 0; at <= text.size();) {
      const size_t end = std::min(text.find('|', at), text.size());
      options.push_back(text.substr(at, end - at));
      at = end + 1;
    }
  }
  chosen_ = attributes.Whole("chosen", chosen_);
}

void Dropdown::Awake() {
  if (SceneObject* row = Object()->Child("row")) row->SetActive(false);
  Show();
}

// An index outside the options is ignored. Choosing the same one again renews the label but raises
// no signal.
void Dropdown::SetChosen(int index, bool tell) {
  if (index < 0 || index >= static_cast<int>(options.size())) return;
  // chosen_ changes first, because Show reads it and listeners may ask for it.
  const bool other = std::exchange(chosen_, index) != index;
  Show();
  if (other && tell) changed.Raise(index);
}

void Dropdown::Show() {
  SceneObject* shown = Object()->Child("text");
  auto* text = shown ? shown->Get<Text>() : nullptr;
  if (text && chosen_ >= 0 && chosen_ < static_cast<int>(options.size())) text->SetText(options[chosen_]);
}

void Dropdown::OnClick(const PointerEvent&) {
  if (!Interactable()) return;
  if (list_)
    SceneObject::Destroy(list_.Get());
  else
    OpenList();
}

void Dropdown::OnDisable() {
  Selectable::OnDisable();
  SceneObject::Destroy(list_.Get());
}

void Dropdown::OnFrame(float) {
  if (!list_) return;
  // The list hangs below this object, so climbing from a selected row arrives here and the list
  // stays open.
  for (const SceneObject* object = PointerInput::Selected(); object; object = object->Parent())
    if (object == Object()) return;
  SceneObject::Destroy(list_.Get());
}

void Dropdown::OpenList() {
  const SceneObject* row = Object()->Child("row");
  const SceneObject* plate = Object()->Child("list");
  const Vec2 size = row && row->Rect() ? row->Rect()->Size() : Object()->Rect()->Size();
  const Vec2 own = Object()->Rect()->Size();
  const float gap = plate ? plate->Rect()->Size().y : 0;  // to the button, and above and below the rows
  list_ = plate ? SceneObject::Clone(plate, Object()) : SceneObject::Create("list", Object());
  list_->SetActive(true);
  auto* canvas = list_->GetOrAdd<Canvas>();
  // Gives the list a run of its own in the walk, so its depth no longer follows from the
  // dropdown's place in the tree.
  canvas->overrideSorting = true;
  canvas->sortingLayer = "Top";
  canvas->sortingOrder = 1000;  // above every window
  RectTransform* rect = list_->Rect();
  rect->SetPivot({0.5f, 1});
  // Centres the list under the button. For a button of 200 by 40, a gap of 10 and three rows of
  // 160 by 30, it begins 20 from the left and 50 from the top and is 110 high; the rows start at
  // 10, 40 and 70 in it.
  rect->SetInsetFromEdge(RectTransform::Edge::Left, (own.x - size.x) / 2, size.x);
  rect->SetInsetFromEdge(RectTransform::Edge::Top, own.y + gap,
                         size.y * static_cast<float>(options.size()) + 2 * gap);
  for (int i = 0; i < static_cast<int>(options.size()); ++i) AddRow(i, size, gap);
  Unfold();
}

void Dropdown::Unfold() {
  constexpr float kTravel = 12, kSeconds = 0.15f;
  SceneObject* const list = list_.Get();
  auto* group = list->GetOrAdd<CanvasGroup>();
  // The goal of the movement, so OpenList must have placed the list before.
  const Vec2 place = list->Rect()->AnchoredPosition();
  const auto step = [list, group, place](float t) {
    group->alpha = t;
    list->Rect()->SetAnchoredPosition(place + Vec2(0, kTravel * (1 - t)));
  };
  // Sets the start at once, transparent and 12 units off, so that the list need not wait for the
  // tween's first step.
  step(0);
  Animate(list, kSeconds, step);
}

void Dropdown::AddRow(int index, Vec2 size, float above) {
  const SceneObject* pattern = Object()->Child("row");
  SceneObject* row =
      pattern ? SceneObject::Clone(pattern, list_.Get()) : SceneObject::Create("row", list_.Get());
  row->SetActive(true);
  RectTransform* rect = row->AddRect();
  rect->SetInsetFromEdge(RectTransform::Edge::Left, 0, size.x);
  rect->SetInsetFromEdge(RectTransform::Edge::Top, above + size.y * static_cast<float>(index), size.y);
  // Without a pattern the row is a plain plate, whose label takes its look from the dropdown's own
  // text if there is one.
  if (!pattern) {
    row->Add<Image>()->SetColor(Color::Hex("1B2670"));
    SceneObject* label = SceneObject::Create("text", row);
    label->Rect()->Stretch();
    const SceneObject* own = Object()->Child("text");
    auto* text = label->Add<Text>();
    if (const auto* like = own ? own->Get<Text>() : nullptr) {
      text->SetStyle(like->Style());
      text->SetAlignment(like->Alignment());
      text->SetColor(like->GetColor());
    }
  }
  if (auto* text = row->GetBelow<Text>(true)) text->SetText(options[index]);
  if (SceneObject* mark = row->Child("mark")) mark->SetActive(index == chosen_);
  // Each row keeps its own index by value. The list is closed before SetChosen, so listeners run
  // after that.
  row->GetOrAdd<Button>()->clicked.Add(this, [this, index] {
    SceneObject::Destroy(list_.Get());
    SetChosen(index);
  });
}

}  // namespace engine
