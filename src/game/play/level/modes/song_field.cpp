/*
 * Builds the field of a song and runs it. Loading is a chain: InitAudioOver loads the skin's
 * scene, LoadLights the effects and the popup, ResourceLoadOver picks the notes that can be
 * played, InitKeyArrange builds the keys and InitModeInfo deals the notes out to them, until
 * AwaitStart lets the mode begin. A step that lacks what it needs ends the chain with FailLoading.
 * During play the field lends out note pictures from pools kept by pattern name, shows effects,
 * and moves or stops the song through the timers of its keys. ExitLevelMode takes it all down
 * again.
 */
#include "game/play/level/modes/song_field.h"

#include <algorithm>
#include <utility>

#include "engine/app/window.h"
#include "engine/base/numbers.h"
#include "engine/scene/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/world_text.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/modules/update_manager.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "framework/ui/ui_module.h"
#include "game/config/shared/level_const.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/item_tables.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/audio/notes/level_tone_key.h"
#include "game/play/audio/notes/make_tone_key.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/scene/chord_pictures.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/play/touch/lines/level_messages.h"
#include "game/progress/skins/skin_const.h"
#include "resources/loading/res_load_helper.h"

namespace Proj_Pvlo::Level {

using Audio::AudioConst;
using engine::SceneObject;
using engine::Vec3;
using GameFrame::Utility::Text;
using Skin::SkinConst;
using Touch::TouchControl;
using Touch::TouchDetectType;
using Touch::TouchToneType;

namespace {

// The most copies made ahead for one pattern; TakePicture clones further ones when these run out.
constexpr size_t kBlocksOfEachKind = 10;
constexpr const char* kTrack = "ToneKeyTrack";
constexpr float kDrawnWidth = 8, kDrawnSpacing = 2;  // of all tracks and of one, as scenes draw them

// How a black key stands to the white ones.
constexpr float kBlackWidth = 0.62f, kBlackDepth = 0.633f, kBlackHeight = 0.29f;
constexpr int kOverBlackKeys = 2;

// An artId goes before the type: such a note looks like its chord, whatever kind it is. Types
// without a picture of their own give null.
const char* PatternName(const Audio::ToneBlockParams& params) {
  using S = SkinConst;
  if (params.artId) return ChordPictures::OfNote(params.artId);
  const bool isShort = !GameDefine::Mode().hasTracks;
  switch (params.type) {
    case TouchToneType::PauseClick:
      return params.isWhiteKey ? S::Skin_Scene_Block_Wait : S::Skin_Scene_Block_Wait_Black;
    case TouchToneType::Click:
      if (!params.isWhiteKey) return S::Skin_Scene_Block_Short_Black;
      return isShort ? S::Skin_Scene_Block_Short : S::Skin_Scene_Block_Click;
    case TouchToneType::HoldLine:
      return params.isWhiteKey ? S::Skin_Scene_Block_Hold : S::Skin_Scene_Block_Hold_Black;
    case TouchToneType::SlideLine:
      return S::Skin_Scene_Block_Slide;
    default:
      return nullptr;
  }
}

// From one (white) key to the next. On keyboards the arrangement tells the gap between two.
float SpacingOf(const KeyArrangeConfig& row) {
  // With keyOffsetX 0.04 keyboards get a spacing of 1.0; in other modes the offset is already the
  // whole way from key to key.
  constexpr float kWhiteWidth = 0.96f;
  return static_cast<float>(row.keyOffsetX) + (GameDefine::Mode().hasKeyboard ? kWhiteWidth : 0);
}

}  // namespace

SongField::~SongField() = default;

void SongField::InitAudioOver() {
  skin_ = &SkinConst::NowSkinSceneConfig();
  const std::string scene = Text::Format(SkinConst::Skin_Scene_SceneName, skin_->scene);
  GameFrame::ResLoadHelper::LoadScene(
      scene, [self = engine::Handle<SongField>(this), scene](const GameFrame::ResourcesInfoRef&) {
        // The field may have gone while the scene was loading; the handle is empty then and
        // nothing more happens.
        if (!self) return;
        // Whether the scene has really come is told by its camera, not by the result handed to the
        // callback.
        if (!SceneObject::Find(SkinConst::Skin_Scene_SceneCamera))
          return self->FailLoading("The scene " + scene + " can't be loaded.");
        self->LoadLights();
      });
}

void SongField::LoadLights() {
  sceneFlow_ = SceneAnimaRegistry::Make(skin_->sceneAnimaClass);
  if (!sceneFlow_) return FailLoading("There is no scenery '" + skin_->sceneAnimaClass + "'.");
  // Effects of the skin, the scenery and the mode are gathered into one list, so that a single
  // Load covers them and the rest of the chain waits just once.
  std::vector<int> ids{skin_->toneKeyEid, skin_->toneClickEid, skin_->toneLineEid, skin_->blockHitEid,
                       skin_->holdLineHitEid};
  const std::vector<int> ofScenery = sceneFlow_->EffectIds(*skin_);
  ids.insert(ids.end(), ofScenery.begin(), ofScenery.end());
  const std::vector<int> own = OwnLights();
  ids.insert(ids.end(), own.begin(), own.end());
  // The scenery is handed effects_ in Init, so it has to wait until they are loaded, and the popup
  // with them.
  effects_.Load(ids, [this] {
    popup_.Load([this] {
      sceneFlow_->Init(*skin_, LevelId, effects_);
      ResourceLoadOver();
    });
  });
}

void SongField::ResourceLoadOver() {
  judged_ = Msg::Touch_ShowTouchDetect.Listen([this](TouchDetectType type) { ShowTouchDetect(type); });
  SceneObject* const camera = SceneObject::Find(SkinConst::Skin_Scene_SceneCamera);
  sceneCamera_ = camera ? camera->Get<engine::Camera>() : nullptr;
  if (!sceneCamera_) return FailLoading("The scene has no camera.");
  const int keyArrangeId = KeyArrangeId();
  const KeyArrangeConfig* const row = MusicTables::Instance().dicKeyArrange.Find(keyArrangeId);
  // Without a row for this arrangement there are no keys, and hasKey then refuses every note whose
  // playType isn't 0.
  const std::vector<KeyPlace> keys = row ? PlacesOf(*row) : std::vector<KeyPlace>();
  // A note that names no existing key is logged and left out. InitModeInfo and ReloadToneBlocks
  // use what FindKey returns without a check, so they rely on this filter.
  const auto hasKey = [&](const MusicPlayConfig& note) {
    if (note.playType == 0) return true;
    const bool found = std::any_of(keys.begin(), keys.end(),
                                   [&](const KeyPlace& key) { return key.number == note.toneIndex; });
    if (!found) GameFrame::CLog::Error(Text::Format("错误: 操作音块id{0} 的方块索引错误!", note.id));
    return found;
  };
  // The mode is asked first: notes it doesn't play are dropped silently, and hasKey reports only
  // those that would have been played.
  if (!TakeMusicRows([&](const MusicPlayConfig& note) {
        return GameDefine::Mode().Plays(note.playType) && hasKey(note);
      }))
    return FailLoading("Level " + std::to_string(LevelId) + " has no notes.");
  InitKeyArrange(keyArrangeId);
}

// The table chooses by the shape of the window, width over height: 1920 by 1080 asks for about
// 1.78. The same level can thus get different arrangements in different windows.
int SongField::KeyArrangeId() const {
  const engine::Vec2 window = engine::Screen::Size();
  return MusicTables::Instance().GetKeyArrangeId(Config().keyArrangeId, window.x / window.y);
}

// Anew whenever the window takes another shape; the keys stay where they are.
void SongField::PlaceCamera() {
  const engine::Vec2 window = engine::Screen::Size();
  // The exchange stores the new size and compares it with the last one in a single step, so the
  // camera is set up once per size. seenSize_ starts at 0, which makes the first call go through.
  // While there is no camera the size isn't stored.
  if (!sceneCamera_ || window == std::exchange(seenSize_, window)) return;
  const KeyArrangeConfig* const row = MusicTables::Instance().dicKeyArrange.Find(KeyArrangeId());
  if (!row) return;
  SetUpCamera(*row);
}

void SongField::InitKeyArrange(int keyArrangeId) {
  const KeyArrangeConfig* const row = MusicTables::Instance().dicKeyArrange.Find(keyArrangeId);
  SceneObject* const models = SceneObject::Find(SkinConst::Skin_Scene_ToneKeyPat);
  const std::vector<KeyPlace> places = row ? PlacesOf(*row) : std::vector<KeyPlace>();
  if (!models || places.empty() || models->ChildCount() == 0)
    return FailLoading(Text::Format("当前模式 {0} 不存在按键配置 {1}",
                                    static_cast<int>(GameDefine::PlayMode()), keyArrangeId));
  everyFrame_ = GameFrame::UpdateManager::EveryFrame([this] { PlaceCamera(); });
  // Called once by hand as well, so that the camera already stands right when the keys are built
  // and not only from the next frame on.
  PlaceCamera();
  // The list points to keys below MusicKeyPat, so it is emptied before that object is destroyed.
  levelToneKeys_.Clear();
  SceneObject::Destroy(MusicKeyPat.Get());
  MusicKeyPat = SceneObject::CreateInWorld("MusicKeyPat", nullptr);
  // Has to be set before ShowFloor and BuildKey, which both read it.
  keySpacing_ = SpacingOf(*row);
  ShowFloor(places);
  const SceneObject* const white = models->Child(0);
  const SceneObject* const blacks = SceneObject::Find(SkinConst::Skin_Scene_BlackKeyPat);
  // In a scene without a pattern for black keys the white model serves for both; BuildKey makes
  // the black ones smaller in either case.
  const SceneObject* const black = blacks ? blacks->Child(0) : white;
  for (const KeyPlace& place : places)
    BuildKey(*row, place, SceneObject::Clone(place.isWhite ? white : black, MusicKeyPat.Get()));
  // The originals are hidden only when all keys, tracks and lines have been copied from them; left
  // active, they would be seen among the copies.
  models->SetActive(false);
  for (const char* pattern : {kTrack, SkinConst::Skin_Scene_ToneKeyLine, SkinConst::Skin_Scene_BlackKeyPat})
    if (SceneObject* const original = SceneObject::Find(pattern)) original->SetActive(false);
  InitModeInfo();
}

// Only white keys count, as black ones take no width of their own. Four whites at a spacing of 2
// give 2 * 4 / 8 = 1, the floor as drawn; 14 at a spacing of 1 give 1.75.
void SongField::ShowFloor(const std::vector<KeyPlace>& places) {
  const auto whites =
      std::count_if(places.begin(), places.end(), [](const auto& key) { return key.isWhite; });
  SceneObject* const floor = SceneObject::Find("objFieldWidth");
  if (!floor) return;
  floor->SetLocalScale({keySpacing_ * static_cast<float>(whites) / kDrawnWidth, 1, 1});
  const bool hasTracks = GameDefine::Mode().hasTracks;
  if (SceneObject* const rails = floor->FindBelow("objRails")) rails->SetActive(hasTracks);
  if (SceneObject* const glass = floor->FindBelow("objGlass")) glass->SetActive(!hasTracks);
}

std::vector<KeyPlace> SongField::PlacesOf(const KeyArrangeConfig& row) const {
  return PlaceKeys(row, SpacingOf(row), GameDefine::Mode().hasKeyboard);
}

// The model hangs below a holder of its own, so that PutBeside can add track and line next to the
// key without their taking on its scale.
void SongField::BuildKey(const KeyArrangeConfig& row, const KeyPlace& place, SceneObject* model) {
  SceneObject* const holder = SceneObject::CreateInWorld(
      AudioConst::ToneKey_Name + std::to_string(place.number) + "_Pat", MusicKeyPat.Get());
  Vec3 scale = LevelConst::GetVector3(row.keyScale);
  // Keyboards are made of the same keys, only narrower.
  if (GameDefine::Mode().hasKeyboard) scale.x *= keySpacing_ / kDrawnSpacing;
  // On a keyboard with a spacing of 1, a keyScale of 1 across has become 0.5 by now; a black key
  // gets 0.31 of it.
  if (!place.isWhite) scale *= Vec3(kBlackWidth, 1, kBlackDepth);
  // Measured before the scale is set, because the position below multiplies scale.z in itself: a
  // depth of 4 at a scale of 0.5 moves the key back by 1, and perfectOffsetX comes on top.
  const float depth = LevelConst::GetBoundSize(model).z;
  model->SetParent(holder);
  model->SetLocalScale(scale);
  model->SetName(AudioConst::ToneKey_Name + std::to_string(place.number));
  // Takes the key's scale back for the letter: on a key narrowed to 0.5 it is stretched by 2 and
  // keeps its shape.
  if (auto* letter = model->GetBelow<engine::WorldText>(true); letter && GameDefine::Mode().hasKeyboard)
    letter->Object()->SetLocalScale({1 / scale.x, 1, 1 / scale.z});
  // The upper side of a model lies at its own height 0, and its far edge comes to the line.
  model->SetLocalPosition({place.x, place.isWhite ? 0 : kBlackHeight,
                           -depth * 0.5f * scale.z - static_cast<float>(row.perfectOffsetX)});
  Audio::LevelToneKey* const key = Audio::MakeToneKey(*model, *this, TouchControl::I());
  key->Init(place.number, place.isWhite, &row);
  levelToneKeys_.Add(place.number, key);
  if (!place.isWhite || !GameDefine::Mode().hasTracks) return;
  PutBeside(kTrack, *key, 0);
  // The line stands halfway to the next key, so the key numbered keyCount gets none.
  if (place.number != row.keyCount) PutBeside(SkinConst::Skin_Scene_ToneKeyLine, *key, keySpacing_ / 2);
}

// A scene without the pattern just gets no copy. The copy takes over the key's scale across, so
// that a track is as narrow or wide as its key.
void SongField::PutBeside(const char* pattern, const Audio::ToneKeyBase& key, float distance) {
  const SceneObject* const original = SceneObject::Find(pattern);
  if (!original) return;
  SceneObject* const copy = SceneObject::Clone(original, key.Object()->Parent());
  copy->SetName(std::string(pattern) + "_" + std::to_string(key.ToneKeyIndex));
  copy->SetPosition({key.TrackX() + distance, 0, 0});
  copy->SetLocalScale({key.Object()->LocalScale().x, 1, 1});
}

void SongField::InitModeInfo() {
  for (const auto& [number, key] : levelToneKeys_) key->StopTone();
  // TouchControl must know the level before the next two calls prepare its touches and score.
  TouchControl::I().SetLevel(this);
  TouchControl::I().InitLevelTouch(LevelId);
  TouchControl::I().FullScore();  // the result needs it after the level has gone
  for (const auto& [id, row] : NowLevelMusicInfo()) {
    // Background notes all go to the first key, whatever their toneIndex says; the others go to
    // the key that ResourceLoadOver found for them.
    const bool isBackground = row.playType == static_cast<int>(TouchToneType::Background);
    (isBackground ? FirstKey() : FindKey(row.toneIndex))->UpdateToneConfig(row);
  }
  FillKeyRow();
  ReloadToneBlocks();
  sceneFlow_->Start();
  SetReady();
  Screens::Show("MainUI", true);
  Screens::Show("LoadingUI", false);
  // Comes last because a mode may start the song right here, as Mode_Offline does; keys, pictures
  // and scenery must be complete by then.
  AwaitStart();
}

void SongField::AwaitStart() {
  Screens::Show("LevelFunItemUI", true);
  LevelStart_SDK();
}

void SongField::FillKeyRow() {
  // Without a keyboard no letters are asked for. The resize then fills the list up to one entry
  // per key, so that the iterator below can't run past its end.
  auto letters = TouchControl::LettersOf(engine::Window::HasKeyboard() ? levelToneKeys_.Count() : 0);
  letters.resize(levelToneKeys_.Count());
  auto letter = letters.begin();
  keyRow_.Clear();
  for (const auto& [number, key] : levelToneKeys_)
    keyRow_.Add(*key->Object(), MakeLight(skin_->toneKeyEid, key->Object()), *letter++);
}

// As many of each kind as the level may show at once.
void SongField::ReloadToneBlocks() {
  std::map<std::string_view, std::vector<SceneObject*>> made;
  for (const auto& [id, row] : NowLevelMusicInfo()) {
    const auto type = static_cast<TouchToneType>(row.playType);
    // Background notes need no picture, and slides get the pattern itself from GetToneBlock, so
    // neither takes copies from the pool.
    if (type == TouchToneType::Background || type == TouchToneType::SlideLine) continue;
    const auto& key = dynamic_cast<const Audio::LevelToneKey&>(*FindKey(row.toneIndex));
    const char* const pattern = PatternName(key.ParamsOf(row));
    // Eleven notes of one pattern still make ten copies; the eleventh is skipped here.
    if (!pattern || made[pattern].size() == kBlocksOfEachKind) continue;
    made[pattern].push_back(TakePicture(pattern));
  }
  // The copies reach the pool only after all have been made. Put back one at a time, the first
  // would be taken out again by the next TakePicture, and a single copy would be left.
  for (const auto& [pattern, pictures] : made)
    for (SceneObject* const picture : pictures) PutBack(pattern, picture);
}

// Null if the type has no picture or the scene lacks the pattern. For slides this is the shared
// original, not a copy.
SceneObject* SongField::GetToneBlock(const Audio::ToneBlockParams& params) {
  const char* const pattern = PatternName(params);
  if (!pattern) return nullptr;
  // Slides copy what they need themselves.
  return params.type == TouchToneType::SlideLine ? Pattern(pattern) : TakePicture(pattern);
}

void SongField::ReleaseToneBlock(SceneObject* blockObject, const Audio::ToneBlockParams& params) {
  PutBack(PatternName(params), blockObject);
}

// Looks the pattern up once and keeps a handle. If it wasn't found, or has been destroyed since,
// the handle is empty and the next call searches again.
SceneObject* SongField::Pattern(std::string_view name) {
  auto& pattern = toneBlockPatterns_[name];
  if (!pattern) {
    SceneObject* const patterns = SceneObject::Find(SkinConst::Skin_Scene_ToneBlockPat);
    pattern = patterns ? patterns->FindBelow(std::string(name)) : nullptr;
  }
  return pattern.Get();
}

// Prefers the copy that has been idle longest and clones a new one if there is none. A used copy
// comes back inactive, as PutBack left it, while a fresh one is as the scene has it. The maps keep
// only a view of the name, so its characters must outlive the entries, as those of constants do.
SceneObject* SongField::TakePicture(std::string_view pattern) {
  auto& idle = toneBlockPool_[pattern];
  // Objects may have been destroyed while they lay in the pool; their empty handles are thrown
  // away here until a living one turns up.
  while (!idle.empty()) {
    SceneObject* const picture = idle.front().Get();
    idle.pop_front();
    if (picture) return picture;
  }
  const SceneObject* const original = Pattern(pattern);
  return original ? SceneObject::Clone(original, MusicKeyPat.Get()) : nullptr;
}

void SongField::PutBack(std::string_view pattern, SceneObject* picture) {
  if (!picture) return;
  picture->SetActive(false);
  toneBlockPool_[pattern].emplace_back(picture);
}

int SongField::ShowEffect(int effectId, Vec3 place) {
  const TouchDetectType type = TouchControl::I().PlayTouchDetectType();
  // ShowTouchDetect shows this effect for a miss itself, so without the early return it could
  // appear twice.
  if (type == TouchDetectType::Miss && effectId == skin_->blockHitEid) return 0;  // shown when it is judged
  const float width =
      effectId == skin_->toneLineEid ? keySpacing_ / kDrawnSpacing : 1;  // as wide as its track
  return effects_.Show(effectId, place, Touch::NameOf(type), width);
}

// The callback runs before this returns, and not at all if the effect couldn't be made.
void SongField::MakeEffect(int effectId, SceneObject* parent, std::function<void(SceneObject*)> made) {
  if (SceneObject* const effect = MakeLight(effectId, parent)) made(effect);
}

// Black keys stand above the others' light, and theirs above them; the light on their tracks lies as low as
// any.
SceneObject* SongField::MakeLight(int effectId, SceneObject* parent) {
  SceneObject* const light = effects_.Make(effectId, parent);
  const auto* const key = parent ? parent->Get<Audio::ToneKeyBase>() : nullptr;
  // Only lights that hang on a key need the adjustments below; all others are returned as they
  // were made.
  if (!light || !key) return light;
  SceneObject* const track = light->Child("track");
  if (track) track->SetActive(GameDefine::Mode().hasTracks);
  if (key->IsWhiteKey) return light;
  // Takes back the height that BuildKey gave the black key, which the light inherits from its
  // parent.
  if (track) track->SetLocalPosition(track->LocalPosition() - Vec3(0, kBlackHeight, 0));
  std::vector<engine::Drawable*> drawn;
  light->CollectBelow(drawn, true);
  // Added, not set, so that the parts keep their order among themselves: 0 and 1 become 2 and 3.
  for (engine::Drawable* one : drawn) one->sortingOrder += kOverBlackKeys;
  return light;
}

void SongField::ShowTouchDetect(TouchDetectType type) {
  if (!GameDefine::Mode().judges) return;
  constexpr int kFoundKeys = 10;
  // From a HitCount of 10 on, the player is taken to know the keys, and the letters on them go.
  if (TouchControl::I().HitCount() >= kFoundKeys) keyRow_.HideLetters();
  popup_.Show(type, TouchControl::I().HitCount());
  if (type != TouchDetectType::Miss) return;
  // A miss is shown at the key its note belongs to, which nobody need have touched. If the note
  // has no row, only the popup appears.
  const MusicPlayConfig* const row = NowLevelMusicInfo().Find(TouchControl::I().JudgedNote().noteId);
  const Audio::ToneKeyBase* const key = row ? FindKey(row->toneIndex) : nullptr;
  if (key)
    effects_.Show(skin_->blockHitEid, {key->TrackX(), 0, 0}, Touch::NameOf(type),
                  key->Object()->LocalScale().x);
}

// Before the song a key sounds with its first note, so that the fingers find their places.
void SongField::KeyPressed(const Audio::ToneKeyBase& key) {
  constexpr double kQuietMs = 500;
  constexpr float kForce = 0.7f;
  const auto& rows = NowLevelMusicInfo();
  // If the first row begins at 3000 ms, keys sound up to 2500 ms; later presses stay silent here,
  // so that they don't run into the song.
  if (rows.empty() || key.TouchMs() > rows.begin()->second.time - kQuietMs) return;
  // Rows with playType 0 are passed over, as their toneIndex needn't mean a key.
  const auto first = std::find_if(rows.begin(), rows.end(), [&](const auto& row) {
    return row.second.toneIndex == key.ToneKeyIndex && row.second.playType != 0;
  });
  if (first != rows.end()) PlayTone(first->second, kForce);
}

void SongField::LevelStart() {
  // The scenery has been on its way since the field came up; nobody waits for it.
  sceneFlow_->JoinSong();
  PlayModeBase::LevelStart();
  keyRow_.RunLight();
  for (const auto& [number, key] : levelToneKeys_) key->InitKeyStartTimer();
}

void SongField::ShowFinale() {
  keyRow_.RunLight();
  engine::StartRoutine(this, HitEachKey(this));
  Msg::MainUI_ShowFinale.Send();
}

engine::Routine SongField::HitEachKey(SongField* self) {
  // The places are copied before the first wait, so the loop doesn't walk through levelToneKeys_
  // while that may change between two steps.
  std::vector<engine::Vec3> places;
  for (const auto& [number, key] : self->levelToneKeys_) places.push_back({key->TrackX(), 0, 0.1f});
  for (const engine::Vec3 place : places) {
    self->effects_.Show(self->skin_->blockHitEid, place, Touch::NameOf(TouchDetectType::Perfect));
    self->effects_.Show(self->skin_->toneLineEid, {place.x, 0.05f, 0}, nullptr,
                        self->keySpacing_ / kDrawnSpacing);
    co_await engine::Seconds(KeyRow::kStepSeconds);
  }
}

void SongField::SetRunning(bool isRunning) {
  RunKeys(isRunning);
  TouchControl::I().ActiveUpdate(isRunning);
}

// Leaves TouchControl alone, unlike SetRunning. Mode_PausePlay needs this when it freezes: the
// keys stand still, but the touch that strikes the waiting note must still be noticed.
void SongField::RunKeys(bool isRunning) {
  for (const auto& [number, key] : levelToneKeys_)
    if (key) key->StartPauseKey(isRunning);
  if (sceneFlow_) sceneFlow_->Active = isRunning;
}

void SongField::SetClock(double clockMs) {
  const Audio::ToneKeyBase* const first = FirstKey();
  if (!first) return;
  // The scenery gets the step in seconds, not the new time, so it is worked out before the loop
  // changes the keys' timers: from 12000 to 12500 ms makes 0.5, and a move back is negative.
  sceneFlow_->ClockMoved((clockMs - first->ClockMs()) / 1000);
  for (const auto& [number, key] : levelToneKeys_)
    if (key) key->StartTimer = clockMs / 1000;
}

void SongField::LevelOver() {
  PlayModeBase::LevelOver();
  Screens::Close("MainUI");
}

void SongField::ExitLevelMode() {
  PlayModeBase::ExitLevelMode();
  // Both subscriptions end before anything is taken down, so that no judgement or frame reaches a
  // field that is half gone.
  judged_.End();
  everyFrame_.End();
  // The pool holds only handles; the copies themselves hang below MusicKeyPat and go with it at
  // the end.
  toneBlockPool_.clear();
  toneBlockPatterns_.clear();
  // Loading may have failed before there was a scenery.
  if (sceneFlow_) sceneFlow_->Dispose();
  effects_.Clear();
  SceneObject::Destroy(MusicKeyPat.Get());
}

}  // namespace Proj_Pvlo::Level
