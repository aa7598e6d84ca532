#pragma once
#include <functional>
#include <vector>

#include "engine/base/math.h"
#include "engine/scene/component.h"

namespace engine {

class ScrollView;

// Shows any number of rows with few cells: clones of the content's first child for the rows in view plus two.
// Sits on the object of a ScrollView. Rows stand where a layout group on the content would put them (Row,
// Column or Grid with its padding and spacing); without one they form a column.
class RecycleList : public ComponentOf<RecycleList> {
 public:
  using Fill = std::function<void(SceneObject* cell, int position)>;  // positions count from 1

  // `fill` is called whenever a cell shows another row, on the next frame after a change. All cells are
  // filled anew.
  void Init(Fill fill);
  // Sizes the content for so many rows. Rows that are shown already keep their cells; Refill fills them anew.
  void ShowList(int count);
  void Refill();
  // Called for a cell that shows no row any more; it is inactive by then.
  std::function<void(SceneObject* cell)> hidden;

  int Count() const { return count_; }
  Vec2 Spacing() const;
  void SetSpacing(Vec2 spacing);
  // Every row that is in view has its filled cell.
  bool IsFilled() const;
  SceneObject* CellOf(int position) const;  // none while it is out of view
  // Brings a row into view, as near to the view's beginning as the content's end allows; 0 seconds: at once.
  void ScrollTo(int position, float seconds = 0.3f);

  void Awake() override;
  void OnFrame(float seconds) override;
  unsigned Steps() const override { return kFrame; }
  void Relink(const CloneMap& map) override;  // a copy begins without rows

 private:
  struct Cell {
    Handle<SceneObject> object;
    int position = 0;  // 0: hidden
  };
  struct Grid {
    Vec4 padding{0};
    Vec2 spacing{0}, size{0};
    int lines = 1;  // rows side by side, across the way it scrolls
    int along = 1;  // axis of scrolling
    float Pitch() const { return size[along] + spacing[along]; }
    bool operator==(const Grid&) const = default;
  };
  bool Prepare();  // false until there is a content with a first child
  Grid Measure() const;
  Vec2 PlaceOf(int position, const Grid& grid) const;  // upper left corner, counted downwards
  void RowsInView(const Grid& grid, int& first, int& last) const;
  Cell& FreeCell(int first, int last);
  void ShowRow(Cell& cell, int position, const Grid& grid);
  void Place(const Cell& cell, const Grid& grid) const;
  void SizeContent(const Grid& grid);

  Fill fill_;
  int count_ = 0;
  Handle<SceneObject> content_, pattern_;
  std::vector<Cell> cells_;
  Grid placed_;  // what the shown cells follow
};

}  // namespace engine
