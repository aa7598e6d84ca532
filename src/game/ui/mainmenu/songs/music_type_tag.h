#pragma once

#include <functional>
#include <memory>

#include "engine/ui/controls.h"
#include "framework/core/data/ordered_map.h"
#include "framework/ui/base_item.h"

namespace Proj_Pvlo::UI {

class MusicInfoUI;

// Captions of tabs beside and above songs.
inline constexpr engine::Color kIdleTag{135 / 255.f, 159 / 255.f, 227 / 255.f, 1};
inline constexpr engine::Color kSelectedTag{1, 1, 1, 1};

// A tag of the first level in the column beside the songs. The one of free songs shows only while there are
// some.
class MusicTypeTag1Item : public GameFrame::BaseItem {
 public:
  int MusicTag1() const { return tagId_; }
  void SetData(int tagId);
  void IsSelect(bool isSelect);
  std::function<void(int tagId)> chosen;
  void Awake() override;

 private:
  ObjectPart imgSelect{this, "imgSelect"};
  Part<engine::Image> imgIcon{this, "imgIcon"};
  Part<engine::Text> textTag1Name{this, "textTag1Name"};
  int tagId_ = 0;
};

// A tag of the second level, in the panel below its first.
class MusicTypeTag2Item : public GameFrame::BaseItem {
 public:
  int MusicTag2() const { return tagId_; }
  void SetData(int tag2Id, bool isLast);
  void IsSelect(bool isSelect);
  void Awake() override;

 private:
  Part<engine::Image> imgShow{this, "imgShow"};
  ObjectPart imgSelect{this, "imgSelect"};
  Part<engine::Text> textTag2Name{this, "textTag2Name"};
  int tagId_ = 0;
};

// A tag of the first level with the panel of its own tags, which slides open and shut.
class MusicTypeTagUI : public engine::Mortal {
 public:
  MusicTypeTagUI(MusicInfoUI& screen, int tag1);

  // Makes the panel, once.
  void InitTag2();
  void Open();
  void Close();
  bool IsOpen() const { return isOpen_; }

  const std::shared_ptr<MusicTypeTag1Item> musicTypeTag1Item;
  GameFrame::OrderedMap<int, std::shared_ptr<MusicTypeTag2Item>> musicTypeTag2Items;

 private:
  bool CanMove() const { return panel_ && !musicTypeTag2Items.empty() && !isInAnima_; }
  void SetHeight(float height);
  void Slide(float from, float to);

  MusicInfoUI& screen_;
  const int tagId_;
  bool hasPanel_ = false, isOpen_ = false, isInAnima_ = false;
  engine::Handle<engine::SceneObject> panel_;
};

}  // namespace Proj_Pvlo::UI
