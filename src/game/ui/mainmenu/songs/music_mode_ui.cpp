/*
 * Lets the player choose a mode for one song and then a level in it. MusicModeUI gathers the
 * song's levels once, makes one card for each mode found among them and selects the first. A tap
 * on a mode card goes back through Screens to SelectGameMode, which marks the cards, stores the
 * mode in GameDefine and has ShowLevels build the level cards anew. The same rebuilding answers
 * the refresh message, so locks and grades are read again then.
 */
#include "game/ui/mainmenu/songs/music_mode_ui.h"

#include <algorithm>

#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"
#include "game/ui/common/level_looks.h"
#include "game/ui/mainmenu/songs/select_level.h"

namespace Proj_Pvlo::UI {

using engine::Vec2;
using GameFrame::UIExtension;

namespace {

constexpr float kSlideTime = 0.3f;

// Puts the object at its starting point at once, before the first step of the animation, so that
// it does not appear for a moment where it was.
engine::Tween Slide(engine::SceneObject* object, Vec2 from, Vec2 to) {
  engine::RectTransform* rect = object->Rect();
  rect->SetAnchoredPosition(from);
  return engine::AnimateValue<Vec2>(object, from, to, kSlideTime,
                                    [rect](Vec2 place) { rect->SetAnchoredPosition(place); });
}

}  // namespace

void GameModeItem::Awake() {
  // Read before any slide has moved the part. IsSelect computes both of its targets from this
  // place, so repeated selections do not push the part further and further.
  normalPos = objModeinfoPat->Rect()->AnchoredPosition();
  OnTap(gameObject(), [this] {
    if (auto* screen = Screens::Get<MusicModeUI>()) screen->SelectGameMode(gameModeId_);
  });
  imgSelectBorder->SetActive(false);
  ShowEffect(UiEffect::CardGlow, imgSelect);
}

void GameModeItem::SetData(int playModeId) {
  gameModeId_ = playModeId;
  const GameModeConfig& row = MusicTables::Instance().dicGameMode.At(playModeId);
  textModeName->SetKey(row.name);
  UIExtension::SetSprite(imgModeIcon.Get(), row.icon, "PublicIcon");
  gameObject()->SetActive(true);
}

void GameModeItem::IsSelect(bool isSelect) {
  imgSelect->SetActive(isSelect);
  imgSelectBorder->SetActive(isSelect);
  // Two slides would both write the position, so the running one is stopped and the new one starts
  // from wherever the part is. With normalPos at x = 10 the selected place is 30; deselected
  // halfway, at 20, the part goes from 20 back to 10.
  move_.Kill();
  move_ = Slide(objModeinfoPat.Get(), objModeinfoPat->Rect()->AnchoredPosition(),
                isSelect ? normalPos + Vec2(20, 0) : normalPos);
  // The veil fades from its present alpha to 0 on the chosen card and to 0.5 on the others, in the
  // same time as the slide.
  engine::AnimateValue<float>(imgSelectGray.Get(), imgSelectGray->GetColor().a, isSelect ? 0 : 0.5f,
                              kSlideTime,
                              [veil = imgSelectGray.Get()](float alpha) { veil->SetAlpha(alpha); });
}

void MusicGameModeDifficultItem::Awake() {
  // The whole card can be tapped.
  for (engine::SceneObject* target : {imgBg.Object(), btnPlay.Object()})
    OnTap(target, AudioDefine::none, [this] { SelectMusicLevel(levelId_); });  // sounds when the level begins
  OnTap(objLevelLock, [this] { TellHowToUnlock(levelId_); });
}

void MusicGameModeDifficultItem::SetData(const Proj_Pvlo::LevelConfig& levelConfig) {
  levelId_ = levelConfig.id;
  textDifficultName->SetText(DifficultName(levelConfig));
  const PlayDifficultConfig& difficult = MusicTables::Instance().dicPlayDifficult.At(levelConfig.difficultId);
  UIExtension::SetSprite(imgDiffcultIcon.Get(), difficult.titleSprite, "PublicBG");
  // One call does two things: it fills the grade image and, by returning null, tells that the
  // level has no grade yet. The latter also picks the card's background.
  const bool isFinished = ShowBestGrade(levelId_, imgScore.Get()) != nullptr;
  imgScore->Object()->Parent()->SetActive(isFinished);
  UIExtension::SetSprite(imgBg.Get(), isFinished ? "nanduxuanz_diban_1" : "nanduxuanz_diban_2", "PublicBG");
  ShowToneStatistic(levelId_, textToneCount.Get(), textToneTime.Get());
  const bool isOpen = Player::PlayerControl::I().IsUnlockLevel(levelConfig);
  btnPlay.Object()->SetActive(isOpen);
  objLevelLock->SetActive(!isOpen);
  gameObject()->SetActive(true);
}

void MusicModeUI::Awake() {
  musicId_ = GetArg<int>();
  // Must be stored before InitGameModes, whose first selection already slides the list away from
  // its place and back.
  objDifficultList_NormalPos = objDifficultList->Rect()->AnchoredPosition();
  OnTap(btnBack, AudioDefine::close, [this] { CloseSelf(); });
  OnTap(btnCollection, [this] {
    Data<Player::PlayerManager>().CollectMusic(musicId_);
    ShowCollection();
  });
  if (const MusicConfig* song = MusicTables::Instance().dicMusic.Find(musicId_))
    textMusicName->SetKey(song->title);
  ShowCollection();
  InitGameModes();
  Listen(Msg::ChapterUI_RefreshLevelMusics, [this] { ShowLevels(); });
  ShowEffect(UiEffect::SongTitleGlow, textMusicName);
}

// Reads the state from PlayerManager each time and does not flip a copy of its own, so the button
// matches what CollectMusic has left there.
void MusicModeUI::ShowCollection() {
  const bool isCollected = Data<Player::PlayerManager>().GetMusicCollection(musicId_);
  if (auto* text = btnCollection->Object()->GetBelow<engine::Text>(true))
    text->SetKey(isCollected ? "MusicModeUI.Collect_N" : "MusicModeUI.Collect_Y");
  UIExtension::SetSprite(imgCollection.Get(), isCollected ? "annniu_shouchang_2" : "annniu_shouchang_1",
                         "PublicBtn");
}

void MusicModeUI::InitGameModes() {
  const auto& config = MusicTables::Instance();
  std::vector<const GameModeConfig*> modes;
  for (const auto& [id, level] : config.dicLevel) {
    if (level.levelMusicId != musicId_) continue;
    musicLevelConfigs.push_back(&level);
    const GameModeConfig* mode = config.dicGameMode.Find(level.playMode);
    // A mode is taken once, however many levels use it: levels in modes 1, 1 and 2 give two cards.
    // A level whose mode is not in the table stays in musicLevelConfigs but brings no card.
    if (mode && std::find(modes.begin(), modes.end(), mode) == modes.end()) modes.push_back(mode);
  }
  // Stable, so modes with equal layoutOrder keep the order in which the levels first named them.
  std::stable_sort(modes.begin(), modes.end(), [](const GameModeConfig* a, const GameModeConfig* b) {
    return a->layoutOrder < b->layoutOrder;
  });
  for (const GameModeConfig* mode : modes) {
    auto item = MakeItem<GameModeItem>(modePattern_.Get(), scvPlayModeList->Content());
    item->SetData(mode->id);
    gameModeItems.Add(mode->id, std::move(item));
  }
  // Without any mode 0 is selected. It differs from the initial -1, so SelectGameMode still runs
  // through and stores it as the play mode.
  SelectGameMode(modes.empty() ? 0 : modes.front()->id);
}

void MusicModeUI::SelectGameMode(int gameModeId) {
  if (gameModeId == selectGameModeId_) return;
  selectGameModeId_ = gameModeId;
  GameDefine::SetPlayMode(static_cast<GamePlayMode>(gameModeId));
  for (const auto& [id, item] : gameModeItems) item->IsSelect(id == gameModeId);
  ShowLevels();
  // Started after ShowLevels, so the new cards ride in with the list from 1500 units to the right.
  Slide(objDifficultList.Get(), objDifficultList_NormalPos + Vec2(1500, 0), objDifficultList_NormalPos);
}

void MusicModeUI::ShowLevels() {
  // The old cards go first; otherwise a refresh of the same mode would add a second set beside
  // them.
  GameFrame::Dispose(musicDifficultItems);
  for (const Proj_Pvlo::LevelConfig* level : musicLevelConfigs) {
    if (level->playMode != selectGameModeId_) continue;
    auto item = MakeItem<MusicGameModeDifficultItem>(difficultPattern_.Get(), objDifficultList.Get());
    item->SetData(*level);
    musicDifficultItems.push_back(std::move(item));
  }
}

}  // namespace Proj_Pvlo::UI
