#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/routine/routine.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/recycle_list.h"
#include "framework/core/text/clog.h"
#include "framework/ui/ui_object.h"

namespace GameFrame {

// A long list of rows, each shown by an item while it is in view. The items (BaseItem) answer
// OnRenderer(const Row&) and, if they want to know that they show none any more, OnHidden(); they belong to
// cells that show one row after another. The list is a member of its screen, with which its items end; cells
// and scrolling are those of an engine::RecycleList in the template.
//
//   DynamicList<MusicInfoItem, const MusicConfig*> songs_{this};
//   songs_.InitRendererList(scvMusicList.Get());
//   songs_.SetDataProvider(songs);
template <class Item, class Row>
class DynamicList : public engine::Mortal {
 public:
  using CreateBaseItem = std::function<std::shared_ptr<Item>()>;
  explicit DynamicList(UIObject* screen) : screen_(screen) {}

  void InitRendererList(engine::RecycleList* list, CreateBaseItem create = std::make_shared<Item>) {
    list_ = list;
    create_ = std::move(create);
    items_.clear();
    if (!list) return CLog::Error("A list has no RecycleList in its template.");
    list->Init([self = engine::Handle<DynamicList>(this)](engine::SceneObject* cell, int position) {
      if (self) self->ShowRow(cell, static_cast<size_t>(position) - 1);
    });
    if constexpr (requires(Item & item) { item.OnHidden(); })
      list->hidden = [self = engine::Handle<DynamicList>(this)](engine::SceneObject* cell) {
        if (self && self->items_.count(cell)) self->items_[cell]->OnHidden();
      };
  }
  void SetDataProvider(std::vector<Row> rows) {
    rows_ = std::move(rows);
    if (!list_) return;
    list_->ShowList(static_cast<int>(rows_.size()));
    list_->Refill();
  }
  const std::vector<Row>& Rows() const { return rows_; }
  // Calls with every item that shows a row at this moment.
  template <class Call>
  void ForEachShown(Call call) const {
    for (const auto& [cell, item] : items_)
      if (item->gameObject() && item->gameObject()->ActiveSelf()) call(*item);
  }
  // Brings the row into view, after so many seconds.
  void LocateRenderItemAtIndex(int index, float delay = 0) {
    if (index < 0 || index >= static_cast<int>(rows_.size()))
      return CLog::Error("The list has no row " + std::to_string(index) + ".");
    engine::StartRoutine(this, Locate(list_, index, delay));
  }

 private:
  void ShowRow(engine::SceneObject* cell, size_t row) {
    if (row >= rows_.size()) return;
    std::shared_ptr<Item>& item = items_[cell];
    if (!item) {
      item = create_();
      screen_->Keep(item);
      item->InstantiateNoNewItem(cell);
    }
    item->OnRenderer(rows_[row]);
  }
  static engine::Routine Locate(engine::Handle<engine::RecycleList> list, int index, float delay) {
    if (delay > 0) co_await engine::Seconds(delay);
    if (list) list->ScrollTo(index + 1);
  }

  UIObject* const screen_;
  engine::Handle<engine::RecycleList> list_;
  CreateBaseItem create_;
  std::vector<Row> rows_;
  std::map<engine::SceneObject*, std::shared_ptr<Item>> items_;  // by cell, which the list keeps
};

}  // namespace GameFrame
