// The songs to choose from on the song screen: by tag, by a search, or among all.
#include <algorithm>

#include "engine/routine/patience.h"
#include "engine/scene/scene_object.h"
#include "game/config/shared/level_const.h"
#include "game/config/tables/music_tables.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/level_manager.h"
#include "game/progress/player/player_manager.h"
#include "game/ui/mainmenu/songs/music_info_item.h"
#include "game/ui/mainmenu/songs/music_info_ui.h"
#include "game/ui/mainmenu/songs/music_type_tag.h"

namespace Proj_Pvlo::UI {

void MusicInfoUI::InitMusicList() {
  songs_.InitRendererList(scvMusicList.Get());
  // Only top tags get an entry here. Those that belong to another tag are made by InitTag2 when
  // their parent is first chosen.
  for (const auto& [id, row] : MusicTables::Instance().dicMusicTag)
    if (row.isShowTag && row.belongTagId == 0)
      MusicTypeTags.Add(id, std::make_shared<MusicTypeTagUI>(*this, id));
  if (!MusicTypeTags.empty()) SelectTag1(MusicTypeTags.begin()->first);
  // Connected last, so that the clearing of the field during the first tag selection above does
  // not reach RefreshMusicList.
  SearchInf->changed.Add(this, [this](const std::string&) { RefreshMusicList(); });
}

void MusicInfoUI::SelectTag1(int tag1) {
  const auto* chosen = MusicTypeTags.Find(tag1);
  if (!chosen) return;
  MusicTypeTagUI& tag = **chosen;
  if (tag1 == selectTag1_) return tag.IsOpen() ? tag.Close() : tag.Open();
  if (const auto* before = MusicTypeTags.Find(selectTag1_)) (*before)->Close();
  selectTag1_ = tag1;
  for (const auto& [id, other] : MusicTypeTags) other->musicTypeTag1Item->IsSelect(id == tag1);
  tag.InitTag2();
  // SelectTag2 ignores the value it already holds, so the old one has to go. Say sub-tag 11 was
  // chosen, then a tag without sub-tags, then the first tag again: with 11 still stored,
  // SelectTag2(11) would return and the list would keep the other tag's songs.
  selectTag2_ = -1;
  if (tag.musicTypeTag2Items.empty()) return ChapterUI_RefreshLevelMusics(tag1);
  tag.Open();
  SelectTag2(tag.musicTypeTag2Items.begin()->first);
}

void MusicInfoUI::SelectTag2(int tag2) {
  if (tag2 == selectTag2_) return;
  selectTag2_ = tag2;
  for (const auto& [id, item] : MusicTypeTags.At(selectTag1_)->musicTypeTag2Items) item->IsSelect(id == tag2);
  ChapterUI_RefreshLevelMusics(tag2);
}

void MusicInfoUI::ChapterUI_RefreshLevelMusics(int tag) {
  if (tag == selectTag_) {
    // The same tag keeps its rows, scroll position and search; only the visible rows and the
    // details of the chosen song are drawn again.
    songs_.ForEachShown([](MusicInfoItem& row) { row.Refresh(); });
    if (selectMusicId_ != 0) SelectMusic(selectMusicId_);
  } else {
    selectTag_ = tag;
    tagMusicConfigs = SongsOfTag(tag);
    // Emptied before the field is, so that a WaitForSearch started by SetValue finds no difference
    // and does not build the list a second time.
    curSearchText.clear();
    SearchInf->SetValue("");
    RefreshMusicInfoList();
  }
  Subscribe_AdvanceVerUI_RefreshSubInfo();
}

void MusicInfoUI::RefreshMusicInfoList() {
  const auto tagsOf = [](int musicId) { return Data<Level::LevelManager>().GetMusicUserTags(musicId); };
  songs_.SetDataProvider(curSearchText.empty() ? tagMusicConfigs
                                               : SearchSongs(tagMusicConfigs, curSearchText, tagsOf));
  scvMusicList->Object()->Get<engine::ScrollView>()->SetNormalizedPosition({0, 1});
  const bool hasSongs = !songs_.Rows().empty();
  textNoSongs->SetActive(!hasSongs);
  // With no match the chosen song stays as it was, since there is no first row to select.
  if (!hasSongs) return;
  FadeIn(scvMusicList.Object());
  SelectMusic(songs_.Rows().front()->id);
}

void MusicInfoUI::RefreshMusicList() {
  engine::StartRoutine(this, WaitForSearch(this));
}

// Several letters may come within a frame.
engine::Routine MusicInfoUI::WaitForSearch(MusicInfoUI* self) {
  co_await engine::FrameEnd();
  std::string text = Trimmed(self->SearchInf->Value());
  // Each change of the field starts its own routine. The first to get here stores the text, the
  // others find it equal and stop; added blanks at the ends change nothing either.
  if (text == self->curSearchText) co_return;
  self->curSearchText = std::move(text);
  self->RefreshMusicInfoList();
}

void MusicInfoUI::SelectRecommendMusic(int musicId) {
  engine::StartRoutine(this, ShowAmongAll(this, musicId));
}

engine::Routine MusicInfoUI::ShowAmongAll(MusicInfoUI* self, int musicId) {
  constexpr int kAll = static_cast<int>(Level::MusicTag::All);
  if (!self->gameObject()) co_await self->Await();
  if (self->selectTag_ != kAll) self->SelectTag1(kAll);
  if (!self->curSearchText.empty()) self->SearchInf->SetValue("");
  // Clearing the search rebuilds the rows at the end of the frame, so they are looked through only
  // after this wait and once the list is filled.
  co_await engine::FrameEnd();
  const auto isBuilt = [self] { return self->scvMusicList && self->scvMusicList->IsFilled(); };
  co_await engine::Run(self, engine::WaitPatiently(isBuilt, "the list of songs"));
  const SongList& songs = self->songs_.Rows();
  const auto song = std::find_if(songs.begin(), songs.end(),
                                 [musicId](const MusicConfig* one) { return one->id == musicId; });
  // ScrollTo gets the place counted from one: the song at index 4 passes 5.
  if (song != songs.end()) self->scvMusicList->ScrollTo(static_cast<int>(song - songs.begin()) + 1, 0);
  // Checked against the table and not the rows, so a known song that the list lacks is still
  // selected, just without scrolling.
  if (MusicTables::Instance().dicMusic.ContainsKey(musicId)) self->SelectMusic(musicId);
}

}  // namespace Proj_Pvlo::UI
