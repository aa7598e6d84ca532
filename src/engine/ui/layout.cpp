/*
 * Computes sizes and positions of rectangles that have a layout group or a fitter. Changed roots
 * are taken from LayoutMarks once a frame, and below them children are handled before their
 * parent, since a group measures itself by the sizes its children have by then. On one object the
 * fitters set the size first, and the group then places its members in it. As placing can change
 * the size of a child, a tree is walked again while changes are noted, up to a fixed number of
 * rounds.
 */
#include "engine/ui/layout.h"

#include <algorithm>
#include <utility>

#include <glm/common.hpp>

#include "engine/scene/attributes.h"
#include "engine/scene/layout_marks.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/graphic.h"

namespace engine {
namespace {

Vec2 ParseAlign(const std::vector<std::string>& words, Vec2 align) {
  for (const auto& word : words) {
    if (word == "left") align.x = 0;
    if (word == "center") align.x = 0.5f;
    if (word == "right") align.x = 1;
    if (word == "bottom") align.y = 0;
    if (word == "middle") align.y = 0.5f;
    if (word == "top") align.y = 1;
  }
  return align;
}

// By the upper left corner of the parent.
void PutAt(SceneObject* object, Vec2 corner, Vec2 size) {
  RectTransform* rect = object->Rect();
  rect->SetAnchors({0, 1}, {0, 1});
  rect->SetSizeDelta(size);
  // Turns a corner that counts downwards into a pivot position that counts upwards: corner (10,
  // 20), size (100, 40) and a pivot in the middle give (60, -40).
  rect->SetAnchoredPosition(Vec2(corner.x, -corner.y - size.y) + size * rect->Pivot());
}

void RebuildBelow(SceneObject* object) {
  for (size_t i = 0; i < object->Children().size(); ++i) {
    SceneObject* child = object->Children()[i].get();
    if (!child->IsDestroyed()) RebuildBelow(child);
  }
  if (!object->Has(Component::Role::Layout) || !object->Rect()) return;
  if (auto* aspect = object->Get<AspectFitter>(); aspect && aspect->Enabled()) aspect->Fit();
  if (auto* fitter = object->Get<ContentFitter>(); fitter && fitter->Enabled()) fitter->Fit();
  if (auto* group = object->Get<LayoutGroup>(); group && group->Enabled()) group->Place();
}

}  // namespace

void LayoutGroup::Load(const Attributes& attributes) {
  const auto sides = attributes.Numbers("padding");
  if (sides.size() == 1) padding = Vec4(sides[0]);
  if (sides.size() == 4) padding = {sides[0], sides[1], sides[2], sides[3]};
  const auto gaps = attributes.Numbers("spacing");
  if (!gaps.empty()) spacing = {gaps[0], gaps.size() > 1 ? gaps[1] : gaps[0]};
  align = ParseAlign(attributes.Words("align"), align);
  stretch = attributes.Flag("stretch", stretch);
  fitFirst = attributes.Flag("fitFirst", fitFirst);
  fillFirst = attributes.Flag("fillFirst", fillFirst);
  cell = attributes.Pair("cell", cell);
  columns = attributes.Whole("columns", columns);
}

std::vector<SceneObject*> LayoutGroup::Members() const {
  std::vector<SceneObject*> members;
  // Measuring and placing share this list, so a hidden child takes up no room in either.
  for (const auto& child : Object()->Children())
    if (child->ActiveSelf() && !child->IsDestroyed() && child->Rect()) members.push_back(child.get());
  return members;
}

int LayoutGroup::ColumnsIn(float width) const {
  if (columns > 0) return columns;
  const float inner = width - padding.x - padding.z;
  // The last cell needs no gap, so one gap is added to the room: 320 without padding, cells of 100
  // and gaps of 10 give 330.01 / 110, which is 3. The 0.01 absorbs rounding where the cells fit
  // exactly.
  return std::max(1, static_cast<int>((inner + spacing.x + 0.01f) / std::max(cell.x + spacing.x, 1.f)));
}

Vec2 LayoutGroup::PreferredSize() const {
  const auto members = Members();
  const auto count = static_cast<int>(members.size());
  Vec2 content(0);
  if (kind == Kind::Grid) {
    // Not wider than the members fill, but at least 1, because the next line divides by it.
    const int across = std::min(ColumnsIn(Object()->Rect()->Size().x), std::max(count, 1));
    // Rounds up: 7 members in 3 columns need (7 + 2) / 3 = 3 rows.
    const int down = (count + across - 1) / across;
    const Vec2 cells(count ? across : 0, down);
    content = cells * cell + glm::max(cells - 1.f, Vec2(0)) * spacing;
  } else {
    const int along = kind == Kind::Row ? 0 : 1;
    for (SceneObject* member : members) {
      const Vec2 size = member->Rect()->Size();
      content[along] += size[along];
      content[1 - along] = std::max(content[1 - along], size[1 - along]);
    }
    if (count > 1) content[along] += spacing[along] * static_cast<float>(count - 1);
  }
  return content + Vec2(padding.x + padding.z, padding.y + padding.w);
}

void LayoutGroup::Place() {
  const auto members = Members();
  if (members.empty()) return;
  const Vec2 size = Object()->Rect()->Size();
  if (kind == Kind::Grid)
    PlaceGrid(members, size);
  else
    PlaceLine(members, size);
}

void LayoutGroup::FitFirst(SceneObject* first, Vec2 size) {
  const int along = kind == Kind::Row ? 0 : 1;
  const auto* graphic = first->Get<Graphic>();
  if (!graphic) return;
  Vec2 own = first->Rect()->Size();
  // What the other members leave: of 300, with a preferred length of 250 that includes its own
  // 100, the first may have 300 - 150 = 150.
  const float room = std::max(size[along] - (PreferredSize()[along] - own[along]), 0.f);
  own[along] = fillFirst ? room : std::clamp(graphic->PreferredSize()[along], 0.f, room);
  first->Rect()->SetSize(own);
}

void LayoutGroup::PlaceLine(const std::vector<SceneObject*>& members, Vec2 size) {
  const int along = kind == Kind::Row ? 0 : 1, across = 1 - along;
  const Vec2 before(padding.x, padding.y), inner = size - Vec2(padding.x + padding.z, padding.y + padding.w);
  // Corners count downwards, the alignment upwards.
  const Vec2 share(align.x, 1 - align.y);
  if (fitFirst || fillFirst) FitFirst(members.front(), size);
  // Measured after FitFirst, which may have changed the first member. If the members need more
  // than there is, this is negative, and the alignment decides on which side they stick out.
  const Vec2 free = size - PreferredSize();
  Vec2 at = before;
  at[along] += free[along] * share[along];
  for (SceneObject* member : members) {
    Vec2 own = member->Rect()->Size();
    if (stretch) own[across] = inner[across];
    at[across] = before[across] + (inner[across] - own[across]) * share[across];
    PutAt(member, at, own);
    at[along] += own[along] + spacing[along];
  }
}

void LayoutGroup::PlaceGrid(const std::vector<SceneObject*>& members, Vec2 size) {
  const int across = ColumnsIn(size.x);
  const Vec2 free = size - PreferredSize();
  const Vec2 start = Vec2(padding.x, padding.y) + free * Vec2(align.x, 1 - align.y);
  // Fills row by row: with 3 columns, index 4 stands in column 1 of row 1, both counted from 0.
  for (int i = 0; i < static_cast<int>(members.size()); ++i)
    PutAt(members[i], start + Vec2(i % across, i / across) * (cell + spacing), cell);
}

void ContentFitter::Load(const Attributes& attributes) {
  width = attributes.Flag("width", width);
  height = attributes.Flag("height", height);
  least = attributes.Pair("least", least);
  most = attributes.Pair("most", most);
}

void ContentFitter::Fit() {
  const auto* group = Object()->Get<LayoutGroup>();
  const auto* graphic = Object()->Get<Graphic>();
  if (!group && !graphic) return;
  RectTransform* rect = Object()->Rect();
  const auto wanted = [&] {
    // A group goes before a graphic on the same object. The upper limit is applied after the lower
    // one and wins where they conflict.
    const Vec2 own = glm::max(group ? group->PreferredSize() : graphic->PreferredSize(), least);
    return Vec2(most.x > 0 ? std::min(own.x, most.x) : own.x, most.y > 0 ? std::min(own.y, most.y) : own.y);
  };
  if (width) rect->SetWidth(wanted().x);
  if (height) rect->SetHeight(wanted().y);  // asked again: a text's height follows its width
}

void AspectFitter::Load(const Attributes& attributes) {
  ratio = attributes.Number("ratio", ratio);
  cover = attributes.Text("mode", cover ? "cover" : "inside") == "cover";
}

void AspectFitter::Fit() {
  const RectTransform* above = Object()->Parent() ? Object()->Parent()->Rect() : nullptr;
  if (!above || ratio <= 0) return;
  const Vec2 space = above->Size();
  // In a parent of 200 by 100 with ratio 1, the full width would need a height of 200. That does
  // not fit inside, so the height decides and gives 100 by 100; cover takes the width and gives
  // 200 by 200.
  const bool byWidth = (space.x / ratio > space.y) == cover;
  Object()->Rect()->SetSize(byWidth ? Vec2(space.x, space.x / ratio) : Vec2(space.y * ratio, space.y));
}

void Layout::Rebuild(SceneObject* root) {
  if (!root) return;
  // The former value is put back at the end, so a nested call leaves the outer one marked as
  // placing.
  const bool inner = std::exchange(LayoutMarks::placing, true);
  // What an outer group stretches has to place its own children again.
  constexpr int kMostRounds = 4;
  for (int round = 0; round < kMostRounds; ++round) {
    LayoutMarks::changedMeanwhile = false;
    RebuildBelow(root);
    if (!LayoutMarks::changedMeanwhile) break;
  }
  LayoutMarks::placing = inner;
}

void Layout::Frame() {
  // Asks again until nothing is due, so that marks made during a rebuild are handled in the same
  // frame.
  for (auto due = LayoutMarks::Take(); !due.empty(); due = LayoutMarks::Take())
    for (const auto& root : due) Rebuild(root.Get());
}

}  // namespace engine
