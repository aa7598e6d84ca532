// The chosen song on the song screen: its levels, or the ways to unlock it.
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"
#include "framework/ui/ui_utils.h"
#include "game/config/shared/level_const.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"
#include "game/ui/mainmenu/songs/music_info_item.h"
#include "game/ui/mainmenu/songs/music_info_level_item.h"
#include "game/ui/mainmenu/songs/music_info_ui.h"
#include "game/ui/mainmenu/songs/song_lock.h"
#include "sdk/ads/ui_video_btn.h"

namespace Proj_Pvlo::UI {

using engine::SceneObject;
using Player::PlayerConst;
using Player::PlayerControl;
using Player::PlayerManager;

namespace {

// These values serve as child positions in objLockTypesList as well, so the children there must
// keep the order of the enum.
constexpr auto kGold = static_cast<int>(MusicUnLockType::T3_Gold);
constexpr auto kStone = static_cast<int>(MusicUnLockType::T4_Stone);
constexpr auto kVideo = static_cast<int>(MusicUnLockType::T5_AD);

}  // namespace

void MusicInfoUI::SelectMusic(int musicId) {
  // The exchange stores the new id and gives back the old one in a single step. Only a real change
  // fades the parts in; the rest runs in either case, so choosing the same song again works as a
  // refresh.
  if (std::exchange(selectMusicId_, musicId) != musicId) {
    for (engine::SceneObject* object : heading_.Objects()) FadeIn(object);
    FadeIn(objMusicLevel.Object());
    FadeIn(objMusicLockInfo.Object());
  }
  songs_.ForEachShown([musicId](MusicInfoItem& row) { row.IsSelect(row.MusicId() == musicId); });
  InitMusicInfo(musicId);
  // Decides which of the two panels is shown and filled; it is never both.
  const bool canPlay = PlayerConst::CheckMusicCanPlay(MusicTables::Instance().dicMusic.At(musicId));
  objMusicLockInfo->SetActive(!canPlay);
  objMusicLevel->SetActive(canPlay);
  if (canPlay)
    InitMusicLevelInfo(musicId);
  else
    InitMusicUnlockInfo(musicId);
}

void MusicInfoUI::FadeIn(engine::SceneObject* object) {
  engine::StartRoutine(this, GameFrame::UIUtils::ObjectAnim(object, EUIAnim::FadeIn, 0.2f));
}

void MusicInfoUI::InitMusicInfo(int musicId) {
  heading_.Show(musicId);
  InitMusicCollection();
}

void MusicInfoUI::InitMusicCollection() {
  // Reads the stored id and not a parameter, so SelectMusic must have set selectMusicId_ before it
  // gets here.
  const bool isCollected = Data<PlayerManager>().GetMusicCollection(selectMusicId_);
  textCollection->SetKey(isCollected ? "MusicModeUI.Collect_N" : "MusicModeUI.Collect_Y");
  GameFrame::UIExtension::SetSprite(imgCollection.Get(), isCollected ? "shouc_xxxx_2" : "shouc_xxxx_1",
                                    "PublicIcon");
}

void MusicInfoUI::InitMusicLevelInfo(int musicId) {
  const auto& config = MusicTables::Instance();
  // The rows are made once, at the first playable song, one for each difficulty, and are filled
  // again for later songs.
  if (musicInfoLevelItems.empty()) {
    for (const auto& [difficult, row] : config.dicPlayDifficult) {
      auto item = MakeItem<MusicInfoUI_LevelItem>(levelPattern_.Get(), objLevelList.Get());
      item->SetDifficult(difficult);
      musicInfoLevelItems.Add(difficult, std::move(item));
    }
  }
  // A song need not have a level in each difficulty. With levels in 1 and 3 only those rows are
  // filled below, and without this step row 2 would keep the former song's level.
  for (const auto& [difficult, row] : musicInfoLevelItems) row->Hide();
  for (const auto& [id, level] : config.dicLevel) {
    if (level.levelMusicId != musicId || GameDefine::IsFunctionLevel(level)) continue;
    // A level whose difficulty has no row is passed over.
    if (const auto* row = musicInfoLevelItems.Find(level.difficultId)) (*row)->InitMusicLevelInfo(level);
  }
}

// The place of a child is read as the way it stands for, and a parameter of 0 means that the song
// does not offer that way.
void MusicInfoUI::InitMusicUnlockInfo(int musicId) {
  const auto& ways = objLockTypesList->Children();
  for (size_t place = 0; place < ways.size(); ++place) {
    const auto way = static_cast<MusicUnLockType>(place);
    const bool isOffered = UnlockParam(musicId, way) != 0;
    // The entry for the video keeps the text it has; the others get one made for this song.
    if (isOffered && way != MusicUnLockType::T5_AD)
      if (auto* text = ways[place]->GetBelow<engine::Text>(true)) text->SetText(UnlockText(musicId, way));
    ways[place]->SetActive(isOffered);
  }
  // Has to come last, as the placing goes by which entries have just been made active.
  PlaceUnlockWays();
}

// In the middle below their heading: conditions in lines of their own, both prices side by side, the video.
void MusicInfoUI::PlaceUnlockWays() {
  constexpr float kGap = 16, kHeadingTop = 24;
  const float width = objLockTypesList->Rect()->Size().x;
  const bool hasBothPrices =
      objLockTypesList->Child(kGold)->ActiveSelf() && objLockTypesList->Child(kStone)->ActiveSelf();
  float top = 0;
  for (int way = 0; way < objLockTypesList->ChildCount(); ++way) {
    SceneObject* object = objLockTypesList->Child(way);
    if (!object->ActiveSelf()) continue;
    // Halves are used only if both prices are shown. In a list 416 wide each gets (416 - 16) / 2 =
    // 200, with gold at 0 and stones at 216; a single price takes the full width.
    const bool isHalf = hasBothPrices && (way == kGold || way == kStone);
    const float height = object->Rect()->Size().y, ownWidth = isHalf ? (width - kGap) / 2 : width;
    object->Rect()->SetInsetFromEdge(engine::RectTransform::Edge::Left,
                                     way == kStone && isHalf ? ownWidth + kGap : 0, ownWidth);
    object->Rect()->SetInsetFromEdge(engine::RectTransform::Edge::Top, top, height);
    // Gold in a pair does not move top on, so that stones land on the same line. This relies on
    // gold coming before stones among the children.
    if (!isHalf || way == kStone) top += height + kGap;
  }
  // The space left over, without the gap after the last line. In a list 300 high, two lines of 60
  // bring top to 152 and use 136, so 164 is left and the entries move down by 82.
  const float left = objLockTypesList->Rect()->Size().y - (top - kGap);
  // The shift does not add up from song to song, because a shown entry gets fresh insets above on
  // each call. A hidden one is moved too, but is placed anew before it is next seen.
  for (const auto& way : objLockTypesList->Children())
    way->Rect()->SetAnchoredPosition(way->Rect()->AnchoredPosition() - engine::Vec2(0, left / 2));
  engine::RectTransform* const heading = objLockHeading->Rect();
  // Moves down by the same half, so the heading keeps its distance to the entries.
  heading->SetInsetFromEdge(engine::RectTransform::Edge::Top, kHeadingTop + left / 2, heading->Size().y);
}

// One binding serves all songs: the handlers read selectMusicId_ when they run, not when they are
// bound.
void MusicInfoUI::BindUnlockWays() {
  for (const auto currency : {MusicUnLockType::T3_Gold, MusicUnLockType::T4_Stone})
    OnTap(objLockTypesList->Child(static_cast<int>(currency)), AudioDefine::none,
          [this, currency] { UnlockForPrice(selectMusicId_, currency); });
  ShowEffect(UiEffect::AdvertGlow, objLockTypesList->Child(kVideo));
  if (auto* video = objLockTypesList->Child(kVideo)->GetBelow<GameFrame::Tools::UIVideoBtn>(true))
    video->AddVideoPlayCallBack([self = engine::Handle<MusicInfoUI>(this)](bool isOver) {
      // The screen may be gone by the time the video ends, so the handle is tested first.
      if (isOver && self) PlayerControl::I().UnlockMusic(self->selectMusicId_);
    });
}

}  // namespace Proj_Pvlo::UI
