/*
 * Shows a long list with few objects: clones of the content's first child are moved and filled
 * anew as rows scroll in and out. ShowList gives the content the length of the whole list, so that
 * scrolling covers rows that have no object. OnFrame then finds the rows in view, frees the cells
 * outside and fills missing rows through the callback from Init. Positions count from 1, and 0
 * marks a free cell. The content's layout group is switched off and serves as a store of padding,
 * spacing and cell size.
 */
#include "engine/ui/recycle_list.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/log.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"
#include "engine/ui/controls.h"
#include "engine/ui/layout.h"

namespace engine {

void RecycleList::Awake() {
  Prepare();
}

// Fails until the content has a first child and is tried again by later calls; once the pattern is
// found it returns at once.
bool RecycleList::Prepare() {
  if (pattern_) return true;
  const auto* view = Object()->Get<ScrollView>();
  content_ = view && view->Content() ? view->Content() : Object()->Child("content");
  if (!content_ || content_->ChildCount() == 0) return false;
  pattern_ = content_->Child(0);
  // Stays hidden as the model; ShowRow activates the clones.
  pattern_->SetActive(false);
  // Its settings count, but the list places the cells.
  if (auto* group = content_->Get<LayoutGroup>()) group->SetEnabled(false);
  if (auto* fitter = content_->Get<ContentFitter>()) fitter->SetEnabled(false);
  return true;
}

void RecycleList::Init(Fill fill) {
  fill_ = std::move(fill);
  Refill();
}

void RecycleList::Refill() {
  // Frees the cells but keeps their objects, so the next OnFrame calls the callback again for the
  // rows in view.
  for (Cell& cell : cells_) cell.position = 0;
}

void RecycleList::ShowList(int count) {
  // Rows that are already shown are not filled again by a new count; changed contents need Refill
  // as well.
  count_ = std::max(count, 0);
  if (Prepare()) SizeContent(Measure());
}

Vec2 RecycleList::Spacing() const {
  const auto* group = content_ ? content_->Get<LayoutGroup>() : nullptr;
  return group ? group->spacing : Vec2(0);
}

void RecycleList::SetSpacing(Vec2 spacing) {
  if (!Prepare()) return;
  auto* group = content_->Get<LayoutGroup>();
  if (!group) {
    // Added just to hold the spacing, and disabled so that Layout::Rebuild does not place the
    // cells.
    group = content_->Add<LayoutGroup>(LayoutGroup::Kind::Column);
    group->SetEnabled(false);
  }
  group->spacing = spacing;
  SizeContent(Measure());
  Refill();
}

RecycleList::Grid RecycleList::Measure() const {
  Grid grid;
  grid.size = pattern_->Rect()->Size();
  const auto* view = Object()->Get<ScrollView>();
  grid.along = view && view->horizontal && !view->vertical ? 0 : 1;
  const auto* group = content_->Get<LayoutGroup>();
  if (!group) return grid;
  grid.padding = group->padding;
  grid.spacing = group->spacing;
  if (group->kind != LayoutGroup::Kind::Grid) return grid;
  grid.size = group->cell;
  if (grid.along == 1) {
    grid.lines = group->ColumnsIn(content_->Rect()->Size().x);
  } else {
    // Lines lie across the scrolling direction. One gap is added to the room because the last line
    // needs none after it.
    const float room = content_->Rect()->Size().y - grid.padding.y - grid.padding.w + grid.spacing.y;
    grid.lines = std::max(1, static_cast<int>(room / std::max(grid.size.y + grid.spacing.y, 1.f)));
  }
  return grid;
}

void RecycleList::SizeContent(const Grid& grid) {
  // Rounds up: 10 rows in 3 lines take (10 + 2) / 3 = 4 steps.
  const int steps = (count_ + grid.lines - 1) / grid.lines;
  // The padding is left, top, right, bottom, so along + 2 is the side opposite to along.
  const float before = grid.padding[grid.along], after = grid.padding[grid.along + 2];
  // No gap follows the last step, and the maximum keeps an empty list from getting a negative
  // length.
  const float length = std::max(static_cast<float>(steps) * grid.Pitch() - grid.spacing[grid.along], 0.f);
  Vec2 size = content_->Rect()->Size();
  size[grid.along] = before + length + after;
  content_->Rect()->SetSize(size);
}

Vec2 RecycleList::PlaceOf(int position, const Grid& grid) const {
  // With 3 lines, position 5 has index 4 and stands one step along and one line across.
  const int index = position - 1;
  Vec2 steps;
  steps[grid.along] = static_cast<float>(index / grid.lines);
  steps[1 - grid.along] = static_cast<float>(index % grid.lines);
  return Vec2(grid.padding.x, grid.padding.y) + steps * (grid.size + grid.spacing);
}

void RecycleList::RowsInView(const Grid& grid, int& first, int& last) const {
  const Box box = content_->Rect()->LocalBox(), view = Object()->Rect()->LocalBox();
  const Vec3 place = content_->LocalPosition();
  // How far the view's beginning lies behind the content's.
  const float start = grid.along == 0 ? view.x - place.x - box.x : place.y + box.Top() - view.Top();
  const float length = grid.along == 0 ? view.width : view.height;
  const float pitch = std::max(grid.Pitch(), 1.f), from = start - grid.padding[grid.along];
  // Without padding, with pitch 110, gap 10 and a view of 300 that starts at 250, 260 / 110 gives
  // first step 2 and 550 / 110 gives last step 4: rows 3 to 5 in a single line. The added gap
  // leaves out a row of which nothing but the gap behind it is in view.
  const int firstStep = static_cast<int>(std::floor((from + grid.spacing[grid.along]) / pitch));
  const int lastStep = static_cast<int>(std::ceil((from + length) / pitch)) - 1;
  first = std::max(firstStep, 0) * grid.lines + 1;
  // Ends up below first where no row is in view, as in an empty list; loops from first to last
  // then do nothing.
  last = std::min((lastStep + 1) * grid.lines, count_);
}

void RecycleList::OnFrame(float) {
  if (!fill_ || !Prepare()) return;
  std::erase_if(cells_, [](const Cell& cell) { return !cell.object; });
  const Grid grid = Measure();
  if (!(grid == placed_)) {  // as when the window changes its size
    placed_ = grid;
    SizeContent(grid);
    for (const Cell& cell : cells_)
      if (cell.position > 0) Place(cell, grid);
  }
  int first = 0, last = 0;
  RowsInView(grid, first, last);
  // One more on each side, so that a row is ready before it comes into view.
  const int from = std::max(first - grid.lines, 1), to = std::min(last + grid.lines, count_);
  for (Cell& cell : cells_) {
    if (cell.position >= from && cell.position <= to) continue;
    const bool wasShown = cell.object->ActiveSelf();
    cell.position = 0;
    // With no cell to spare, a freed one stays active, because the loop below gives it a new row
    // in this same frame.
    if (to - from + 1 >= static_cast<int>(cells_.size()) || !wasShown) continue;
    cell.object->SetActive(false);
    if (hidden) hidden(cell.object.Get());
  }
  // The callback may destroy the list, which ends the loop.
  const Handle<RecycleList> self = this;
  for (int position = from; position <= to && self; ++position)
    if (!CellOf(position)) ShowRow(FreeCell(from, to), position, grid);
}

RecycleList::Cell& RecycleList::FreeCell(int first, int last) {
  for (Cell& cell : cells_)
    if (cell.position < first || cell.position > last) return cell;
  cells_.push_back({SceneObject::Clone(pattern_.Get(), content_.Get()), 0});
  return cells_.back();
}

void RecycleList::Place(const Cell& cell, const Grid& grid) const {
  const Vec2 corner = PlaceOf(cell.position, grid);
  cell.object->Rect()->SetInsetFromEdge(RectTransform::Edge::Left, corner.x, grid.size.x);
  cell.object->Rect()->SetInsetFromEdge(RectTransform::Edge::Top, corner.y, grid.size.y);
}

void RecycleList::ShowRow(Cell& cell, int position, const Grid& grid) {
  // Set before the callback runs, so that CellOf already finds this row from within it.
  cell.position = position;
  SceneObject* object = cell.object.Get();
  Place(cell, grid);
  object->SetActive(true);
  // The copy keeps the function alive if fill_ is replaced while it runs.
  const Fill fill = fill_;  // it may call Init
  fill(object, position);
}

void RecycleList::Relink(const CloneMap& map) {
  content_ = map.Of(content_);
  pattern_ = map.Of(pattern_);
  // The callbacks were given to the original, so a cloned list stays empty until it gets its own
  // Init and ShowList.
  fill_ = nullptr;
  hidden = nullptr;
  count_ = 0;
  for (Cell& cell : cells_) {
    cell = {map.Of(cell.object), 0};
    if (cell.object) cell.object->SetActive(false);
  }
}

SceneObject* RecycleList::CellOf(int position) const {
  for (const Cell& cell : cells_)
    if (cell.position == position && position > 0) return cell.object.Get();
  return nullptr;
}

bool RecycleList::IsFilled() const {
  if (!fill_ || !pattern_) return false;
  int first = 0, last = 0;
  RowsInView(Measure(), first, last);
  for (int position = first; position <= last; ++position)
    if (!CellOf(position)) return false;
  return true;
}

void RecycleList::ScrollTo(int position, float seconds) {
  if (position < 1 || position > count_ || !Prepare()) {
    Log::Write(LogKind::Error,
               "A list of " + std::to_string(count_) + " rows has no row " + std::to_string(position));
    return;
  }
  auto* view = Object()->Get<ScrollView>();
  if (!view) return;
  const Grid grid = Measure();
  const Box viewBox = Object()->Rect()->LocalBox();
  const Vec2 content = content_->Rect()->Size();
  const float room = content[grid.along] - (grid.along == 0 ? viewBox.width : viewBox.height);
  if (room <= 0) return;
  // With a content of 1000 and a view of 400 the room is 600: a row 150 behind the padding gives
  // 0.25, and one at 700 is held at 1, the end of the list.
  const float start = std::min(PlaceOf(position, grid)[grid.along] - grid.padding[grid.along], room) / room;
  Vec2 target = view->NormalizedPosition();
  // Vertical positions count from the bottom, so 0.25 from the top becomes 0.75.
  target[grid.along] = grid.along == 0 ? start : 1 - start;
  if (seconds <= 0) return view->SetNormalizedPosition(target);
  AnimateValue<Vec2>(view, view->NormalizedPosition(), target, seconds, [view](Vec2 at) {
    // A drag goes before the animation, which sets nothing while it lasts.
    if (!view->IsDragged()) view->SetNormalizedPosition(at);
  }).SetRealTime();
}

}  // namespace engine
