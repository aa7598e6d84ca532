/*
 * Shows the songs of one chosen tag in a recycled list, with best scores for one chosen
 * difficulty, and plays their previews. Awake prepares the list before the tags, since choosing
 * the first tag fills it. Rows do not start a preview themselves: they send a message with the
 * song id, on which PlayMusicCustom resets the other rows and starts the sound. ShowProgress then
 * follows the audio from frame to frame.
 */
#include "game/ui/mainmenu/songs/chapter_ui.h"

#include "framework/core/modules/update_manager.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/progress/account/player_messages.h"
#include "game/ui/common/ui_control.h"
#include "game/ui/mainmenu/songs/music_type_tag.h"
#include "game/ui/mainmenu/songs/song_search.h"

namespace Proj_Pvlo::UI {

using Audio::AudioControl;
using Level::LevelDifficultType;

void MusicDifficultItem::SetData(int difficultId) {
  textDifficult->SetKey(MusicTables::Instance().dicPlayDifficult.At(difficultId).name);
  gameObject()->SetActive(true);
}

void MusicDifficultItem::IsSelect(bool isSelect) {
  imgSelect->SetActive(isSelect);
  imgShow->SetAlpha(isSelect ? 0 : 1);
  textDifficult->SetColor(isSelect ? kSelectedTag : kIdleTag);
}

void ChapterUI::Awake() {
  OnTap(btnBackHome, AudioDefine::close, [this] {
    Screens::Show("GameInfoUI", true);
    CloseSelf();
  });
  OnTap(btnSubscribe, [] { Screens::Open("Subscribe_AdvanceVerUI"); });
  Listen(Msg::Subscribe_AdvanceVerUI_RefreshSubInfo, [this] { ShowSubscription(btnSubscribe.Get()); });
  Listen(Msg::ChapterUI_PlayMusicByLevelId, [this](int musicId) { PlayMusicCustom(musicId); });
  // The id that comes with the message is ignored: all shown rows are refreshed.
  Listen(Msg::ChapterUI_RefreshLevelMusics,
         [this](std::optional<int>) { songs_.ForEachShown([](MusicChaterItem& row) { row.Refresh(); }); });
  Keep(GameFrame::UpdateManager::EveryFrame({this, &ChapterUI::ShowProgress}));
  ShowEffect(UiEffect::HallLight, imgBG);
  ShowSubscription(btnSubscribe.Get());
  // Rows are given this screen because they ask it for the chosen difficulty.
  songs_.InitRendererList(scvMusicChapter.Get(), [this] { return std::make_shared<MusicChaterItem>(*this); });
  InitDifficults();
  InitTags();
}

void ChapterUI::InitTags() {
  for (const auto& [id, row] : MusicTables::Instance().dicMusicTag) {
    // Hidden tags get no button, nor do those that belong under another tag; a belongTagId of 0
    // marks a tag of the top level.
    if (!row.isShowTag || row.belongTagId != 0) continue;
    auto item = MakeItem<MusicTypeTag1Item>(tagPattern_.Get(), scvMusicTagList->Content());
    item->SetData(id);
    item->chosen = [this](int tag) { SelectTag(tag); };
    tags_.Add(id, std::move(item));
  }
  // This first choice is what fills the song list; without a single tag it is left unfilled.
  if (!tags_.empty()) SelectTag(tags_.begin()->first);
}

void ChapterUI::InitDifficults() {
  for (const auto& [id, row] : MusicTables::Instance().dicPlayDifficult) {
    auto item = MakeItem<MusicDifficultItem>(difficultPattern_.Get(), objMusicDifficultList.Get());
    item->SetData(id);
    item->IsSelect(id == static_cast<int>(difficult_));
    // The capture copies the id into the handler, which outlives the loop variable.
    OnTap(item->gameObject(), [this, id = id] { SelectDifficult(static_cast<LevelDifficultType>(id)); });
    difficults_.Add(id, std::move(item));
  }
}

// The value is stored before the rows refresh, as each row reads it back through the const
// SelectDifficult.
void ChapterUI::SelectDifficult(LevelDifficultType difficult) {
  difficult_ = difficult;
  for (const auto& [id, item] : difficults_) item->IsSelect(id == static_cast<int>(difficult));
  songs_.ForEachShown([](MusicChaterItem& row) { row.Refresh(); });
}

void ChapterUI::SelectTag(int tag) {
  if (tag == selectTag_) return;
  selectTag_ = tag;
  for (const auto& [id, item] : tags_) item->IsSelect(id == tag);
  songs_.SetDataProvider(SongsOfTag(tag));
  // Another tag brings other songs, so the scroll position of the former list is not kept.
  scvMusicChapter->Object()->Get<engine::ScrollView>()->SetNormalizedPosition({0, 1});
  textNoSongs->SetActive(songs_.Rows().empty());
}

// Hiding the screen ends the preview and goes no further; showing it brings back the user bar and
// the background music.
void ChapterUI::VisibleImp(bool isShow) {
  BaseUI::VisibleImp(isShow);
  if (!isShow) return AudioControl::I().StopToneMusicCustom();
  UIControl::I().ShowTopUserInfoUI(true);
  AudioControl::I().BG_PlayMsuic();
}

void ChapterUI::PlayMusicCustom(int musicId) {
  // Resetting the shown rows is enough: a row that scrolls in later takes its state from the audio
  // in Refresh. The row of the song itself is left out, as it has already switched its own button.
  songs_.ForEachShown([musicId](MusicChaterItem& row) {
    if (row.MusicId() != musicId) row.RecoverPuase();
  });
  if (musicId == 0) return AudioControl::I().StopToneMusicCustom();
  AudioControl::I().PlayToneMusicCustom(musicId);
}

void ChapterUI::ShowProgress() {
  const int musicId = AudioControl::I().playMusicId();
  // Find gives null for an id that is no song, and the whole bar of the playing song is then
  // hidden.
  const MusicConfig* const song = MusicTables::Instance().dicMusic.Find(musicId);
  objNowPlay->SetActive(song != nullptr);
  if (!song) return;
  const float progress = AudioControl::I().playProgress();
  textNowPlay->SetKey(song->title);
  MusicSlider->SetValue(progress, false);
  songs_.ForEachShown([=](MusicChaterItem& row) {
    if (row.MusicId() == musicId) row.ShowProgress(progress);
  });
}

}  // namespace Proj_Pvlo::UI
