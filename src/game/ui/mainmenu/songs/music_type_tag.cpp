/*
 * Builds the entries of the tag column and the folding panels with their sub-tags. A
 * MusicTypeTagUI makes its own entry at once, but its panel only when InitTag2 is first called on
 * selection. Taps do not change the look directly: they go to MusicInfoUI, which decides what is
 * selected and calls IsSelect, Open or Close in return. Both movements run through Slide, which
 * keeps isInAnima_ and isOpen_ up to date.
 */
#include "game/ui/mainmenu/songs/music_type_tag.h"

#include "engine/scene/layout_marks.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"
#include "engine/ui/layout.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/level_const.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/game_define.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/level_manager.h"
#include "game/ui/mainmenu/songs/music_info_ui.h"

namespace Proj_Pvlo::UI {

using engine::SceneObject;

void MusicTypeTag1Item::Awake() {
  OnTap(gameObject(), [this] {
    // MusicTypeTagUI assigns this callback only after the item has been made, so it can be empty
    // until then.
    if (chosen) chosen(tagId_);
  });
  ShowEffect(UiEffect::TabGlow, imgSelect);
}

void MusicTypeTag1Item::SetData(int tagId) {
  tagId_ = tagId;
  textTag1Name->SetKey(MusicTables::Instance().dicMusicTag.At(tagId).name);
  GameFrame::UIExtension::SetSprite(imgIcon.Get(), "tag_" + std::to_string(tagId), "PublicIcon");
  // The FreeTime tag is hidden while no song is free. This is decided when the data is set, not
  // followed afterwards.
  const bool isShown = tagId != static_cast<int>(Level::MusicTag::FreeTime) ||
                       !Data<Level::LevelManager>().GetNowFreeMusicIds().empty();
  gameObject()->SetActive(isShown);
}

void MusicTypeTag1Item::IsSelect(bool isSelect) {
  imgSelect->SetActive(isSelect);
  textTag1Name->SetColor(isSelect ? kSelectedTag : kIdleTag);
  imgIcon->SetColor(isSelect ? kSelectedTag : kIdleTag);
}

void MusicTypeTag2Item::Awake() {
  OnTap(gameObject(), [this] {
    if (auto* screen = Screens::Get<MusicInfoUI>()) screen->SelectTag2(tagId_);
  });
}

void MusicTypeTag2Item::SetData(int tag2Id, bool isLast) {
  tagId_ = tag2Id;
  textTag2Name->SetKey(MusicTables::Instance().dicMusicTag.At(tag2Id).name);
  GameFrame::UIExtension::SetSprite(imgShow.Get(), isLast ? "erjiqieye_1" : "erjiqieye_2", "PublicBG");
  gameObject()->SetActive(true);
}

void MusicTypeTag2Item::IsSelect(bool isSelect) {
  imgSelect->SetActive(isSelect);
  textTag2Name->SetColor(isSelect ? kSelectedTag : kIdleTag);
}

MusicTypeTagUI::MusicTypeTagUI(MusicInfoUI& screen, int tag1)
    : musicTypeTag1Item(screen.MakeItem<MusicTypeTag1Item>(screen.musicTypeTag1(), screen.TagColumn())),
      screen_(screen),
      tagId_(tag1) {
  musicTypeTag1Item->SetData(tag1);
  // Holds the screen by reference, so the item must not outlive it.
  musicTypeTag1Item->chosen = [&screen](int tag) { screen.SelectTag1(tag); };
}

void MusicTypeTagUI::InitTag2() {
  // The flag is set even if no sub-tags turn up, so the table is searched once at most. In that
  // case musicTypeTag2Items stays empty, which SelectTag1 takes as a sign to list the tag's own
  // songs.
  if (std::exchange(hasPanel_, true)) return;
  std::vector<int> ids;
  for (const auto& [id, row] : MusicTables::Instance().dicMusicTag)
    if (row.isShowTag && row.belongTagId == tagId_) ids.push_back(id);
  if (ids.empty()) return;
  panel_ = SceneObject::Clone(screen_.objMusicTag2Pat(), screen_.TagColumn());
  // Right behind its own tag: with the tag at place 3 the panel goes to 4 and the later tags move
  // on by one.
  panel_->SetSiblingIndex(musicTypeTag1Item->gameObject()->SiblingIndex() + 1);
  SetHeight(0);
  for (const int id : ids) {
    auto item = screen_.MakeItem<MusicTypeTag2Item>(screen_.musicTypeTag2(), panel_->Child(0));
    item->SetData(id, id == ids.back());
    musicTypeTag2Items.Add(id, std::move(item));
  }
}

void MusicTypeTagUI::Open() {
  if (!CanMove() || isOpen_) return;
  const float row = musicTypeTag2Items.begin()->second->rectTransform()->Size().y;
  panel_->SetActive(true);
  // The full height is one row times the number of rows: four sub-tags of 80 units open to 320.
  Slide(0, row * static_cast<float>(musicTypeTag2Items.Count()));
}

void MusicTypeTagUI::Close() {
  // Starts from the height the panel really has, so closing begins without a jump.
  if (CanMove() && isOpen_) Slide(panel_->Rect()->Size().y, 0);
}

void MusicTypeTagUI::Slide(float from, float to) {
  isInAnima_ = true;
  SetHeight(from);
  engine::AnimateValue<float>(this, from, to, 0.3f, [this](float height) {
    // The panel may be gone before the animation ends, so each step and the end check for it.
    if (panel_) SetHeight(height);
  }).OnDone([this, to] {
    isInAnima_ = false;
    // Changes only when the slide is over, judged by its target: 0 to 320 ends open, 320 to 0 ends
    // closed, and the panel is then switched off.
    isOpen_ = to > 0;
    if (panel_ && !isOpen_) panel_->SetActive(false);
  });
}

void MusicTypeTagUI::SetHeight(float height) {
  panel_->Rect()->SetHeight(height);
  // Reported at every step, so that the column can make room while the panel is still moving.
  engine::LayoutMarks::Changed(panel_.Get());
}

}  // namespace Proj_Pvlo::UI
