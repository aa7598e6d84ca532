/*
 * Finds the parts that scripts name and the points where they can be touched. FindPart walks a
 * path from screen to part, IsVisible judges whether a player could see the result, and PointAt
 * joins both to turn a command's words into a screen position. Positions are chosen so that a
 * touch reaches the part's own control and not something lying over it.
 */
#include "app/script/parts.h"

#include <sstream>
#include <vector>

#include "app/script/words.h"
#include "engine/app/window.h"
#include "engine/base/numbers.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointer.h"

namespace app {

using engine::SceneObject;

namespace {

// A window that was hidden fades away without standing in anybody's way.
bool IsFadingAway(const SceneObject* part) {
  // The group may sit on any ancestor, so the whole way up is searched.
  for (; part; part = part->Parent())
    if (const auto* group = part->Get<engine::CanvasGroup>();
        group && !group->interactable && !group->blocksTouches)
      return true;
  return false;
}

// The n-th object of the name below the parent, nearest level first; hidden branches are passed over.
SceneObject* FindVisible(SceneObject* parent, const std::string& name, int index) {
  std::vector<SceneObject*> level{parent};
  while (!level.empty()) {
    std::vector<SceneObject*> next;
    for (SceneObject* object : level)
      for (const auto& child : object->Children()) {
        if (!child->ActiveSelf()) continue;
        // The index counts down over all levels: for ITEM[2] the first hit leaves 1 and the second
        // reaches 0. Either name or tag will do.
        if ((child->Name() == name || child->Tag() == name) && --index == 0) return child.get();
        next.push_back(child.get());
      }
    level = std::move(next);
  }
  return nullptr;
}

// "/0/2": the third child of the first one, hidden ones counted.
SceneObject* FindChild(SceneObject* object, const std::string& numbers) {
  std::stringstream rest(numbers);
  for (std::string number; object && std::getline(rest, number, '/');) {
    // A word that is no number becomes -1 and, like an index past the end, finds nothing. Empty
    // numbers leave the object as it is.
    const int child = engine::ToNumber<int>(number).value_or(-1);
    object = child >= 0 && child < object->ChildCount() ? object->Child(child) : nullptr;
  }
  return object;
}

engine::Vec2 PressablePoint(const SceneObject* part) {
  constexpr int kSteps = 8;
  const engine::Box box = part->Rect()->CanvasBox();
  const engine::Vec2 middle = engine::Canvas::CanvasToScreen(box.Center());
  const SceneObject* const control = NearestControl(part);
  const auto isFree = [control](engine::Vec2 point) {
    return NearestControl(engine::PointerInput::Topmost(point)) == control;
  };
  // The middle is best unless something else would take the touch there.
  if (!control || isFree(middle)) return middle;
  // Tries a grid of 7 by 7 inner points: in a box 80 wide, x is 10, 20 and so on to 70 from its
  // edge. If all are covered, the middle is used after all.
  for (int y = 1; y < kSteps; ++y)
    for (int x = 1; x < kSteps; ++x) {
      const engine::Vec2 point =
          engine::Canvas::CanvasToScreen({box.x + box.width * x / kSteps, box.y + box.height * y / kSteps});
      if (isFree(point)) return point;
    }
  return middle;
}

}  // namespace

const SceneObject* NearestControl(const SceneObject* object) {
  // Only the nearest handler counts. If it wants no clicks the result is null, even if one further
  // up would take them.
  const auto* control = object ? object->GetAbove<engine::PointerHandler>() : nullptr;
  return control && control->WantsClick() ? dynamic_cast<const engine::Component*>(control)->Object()
                                          : nullptr;
}

SceneObject* FindPart(const std::string& path) {
  std::stringstream rest(path);
  std::string segment;
  SceneObject* object = nullptr;
  while (std::getline(rest, segment, '.')) {
    std::string children;
    // The slash is cut off before the bracket: "ITEM[2]/0" gives children "0", then index 2, then
    // the name "ITEM".
    if (const size_t slash = segment.find('/'); slash != std::string::npos) {
      children = segment.substr(slash + 1);
      segment.resize(slash);
    }
    int index = 1;
    if (const size_t bracket = segment.find('['); bracket != std::string::npos) {
      const std::string number = segment.substr(bracket + 1, segment.find(']') - bracket - 1);
      index = engine::ToNumber<int>(number).value_or(1);
      segment.resize(bracket);
    }
    // The first segment is looked up in the whole scene, where its index has no effect; later ones
    // are searched below the object found so far.
    object = object ? FindVisible(object, segment, index) : SceneObject::Find(segment);
    object = FindChild(object, children);
    if (!object) return nullptr;
  }
  return object;
}

bool IsVisible(const SceneObject* part) {
  return part && part->IsActive() && !part->IsCollapsed() && !IsFadingAway(part);
}

engine::Vec2 PointAt(const Words& words, size_t at) {
  const auto x = engine::ToNumber<double>(words.Text(at)),
             y = engine::ToNumber<double>(words.Text(at + 1, ""));
  // Scripts count y from the top, the engine from the bottom: in a window 720 high, "100 50"
  // becomes (100, 670). Unless both words are numbers, the first is taken as a path.
  if (x && y) return {*x, engine::Window::Size().y - *y};
  const SceneObject* part = FindPart(words.Text(at));
  // Also catches a null part, so Rect() can be asked below.
  if (!IsVisible(part)) Fail("there is no visible '" + words.Text(at) + "'");
  if (!part->Rect()) Fail("'" + words.Text(at) + "' has no place on the screen");
  return PressablePoint(part);
}

}  // namespace app
