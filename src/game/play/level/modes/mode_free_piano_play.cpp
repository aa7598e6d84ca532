/*
 * Clones a keyboard from two model keys in the scene and shows a part of it. The setters only
 * store scale and place; ShowView turns them into a stretched parent of all keys, a camera moved
 * sideways and newly written letters. It runs at the start and when one of these values or the
 * window changes, and does nothing until the camera and the keys' parent exist.
 */
#include "game/play/level/modes/mode_free_piano_play.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/scene/screen.h"
#include "engine/ui/world_text.h"
#include "game/config/shared/level_const.h"
#include "game/config/tables/system_tables.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/level/modes/free_tone_key.h"
#include "game/play/level/scene/key_places.h"
#include "game/play/touch/judging/touch_control.h"

namespace Proj_Pvlo::Level {

using engine::SceneObject;
using engine::Vec3;

namespace {

constexpr int kFirstC = 4;  // its key number
constexpr int kOctave = 12, kWhiteKeysOfOctave = 7;

float KeyWeight() {
  return static_cast<float>(SystemTables::Instance().settingConfig.key_White_Weight);
}

// White keys are named in turn; those below the first C belong to octave 0.
std::string NameOf(int whiteKey) {
  constexpr int kBelowFirstC = 2;
  // White key 0 gives step 5, which is A0; key 2 gives step 7, which is C1.
  const int step = whiteKey - kBelowFirstC + kWhiteKeysOfOctave;
  return "CDEFGAB"[step % kWhiteKeysOfOctave] + std::to_string(step / kWhiteKeysOfOctave);
}

}  // namespace

bool Mode_FreePianoPlay::BuildKeys(const KeyArrangeConfig& row) {
  if (!SceneObject::Find("Key_White") || !SceneObject::Find("Key_Black")) return false;
  MusicKeyPat = SceneObject::CreateInWorld("MusicKeyPat", nullptr);
  for (const KeyPlace& place : PlaceKeys(row, KeyWeight() + static_cast<float>(row.keyOffsetX), true))
    BuildKey(row, place);
  int white = 0;
  // Names count up along this loop, so it has to meet the keys from the lowest to the highest.
  for (const auto& [number, key] : levelToneKeys_)
    if (key->IsWhiteKey) key->Object()->FindBelow("name")->Get<engine::WorldText>()->SetText(NameOf(white++));
  whiteKeyCount_ = white;
  for (const char* model : {"Key_White", "Key_Black"}) SceneObject::Find(model)->SetActive(false);
  return true;
}

void Mode_FreePianoPlay::BuildKey(const KeyArrangeConfig& row, const KeyPlace& place) {
  const SceneObject* const model = SceneObject::Find(place.isWhite ? "Key_White" : "Key_Black");
  SceneObject* const object = SceneObject::Clone(model, MusicKeyPat.Get());
  object->SetName(Audio::AudioConst::ToneKey_Name + std::to_string(place.number));
  object->SetLocalScale(LevelConst::GetVector3(row.keyScale));
  const float depth = object->Get<engine::BoxCollider>()->size.z * object->LocalScale().z;
  // Lines up the far edges of long and short keys at z 0: a key 6 deep has its centre at -3.
  object->SetLocalPosition({place.x, 0, -depth / 2});
  auto* const key = object->Add<Audio::FreeToneKey>(*this, Touch::TouchControl::I(), object->Child("down"));
  key->Init(place.number, place.isWhite, &row);
  levelToneKeys_.Add(place.number, key);
}

void Mode_FreePianoPlay::PlaceCamera(const KeyArrangeConfig& row) {
  FreePlay::PlaceCamera(row);
  ShowView();
}

// scaleX has to be above 0, since ShowView and Letters divide by the width it gives.
void Mode_FreePianoPlay::SetFreeKeyScale(float scaleX) {
  scaleX_ = scaleX;
  ShowView();
}

void Mode_FreePianoPlay::MoveView(float place) {
  place_ = place;
  ShowView();
}

float Mode_FreePianoPlay::ViewWidth() const {
  const engine::Vec2 window = engine::Screen::Size();
  return sceneCamera_->orthographicSize * 2 * window.x / std::max(window.y, 1.f);
}

// As many keys as the player wants fill the view, whatever the window's shape.
float Mode_FreePianoPlay::KeyWidth() const {
  return scaleX_ * ViewWidth() / kScreenKeys;
}

void Mode_FreePianoPlay::ShowView() {
  if (!sceneCamera_ || !MusicKeyPat) return;
  const float scale = KeyWidth() / KeyWeight();
  MusicKeyPat->SetLocalScale({scale, 1, 1});
  // Names keep their shape: on narrow keys they are smaller as a whole.
  constexpr float kNameFromEdge = 0.64f;
  const float size = std::min(scale, 1.f);
  for (const auto& [number, key] : levelToneKeys_) {
    SceneObject* const plate = key ? key->Object()->Child("plate") : nullptr;
    if (!plate) continue;
    const float edge = key->Object()->Get<engine::BoxCollider>()->size.z / 2;
    // The parent stretches x by scale, which the division takes back: at scale 0.5 the plate shows
    // at 0.5 both ways, at scale 2 it stays at 1.
    plate->SetLocalScale({size / scale, 1, size});
    plate->SetLocalPosition({0, 0.01f, kNameFromEdge * size - edge});
  }
  // The keys lie around x = 0. With a view 28 wide and 52 white keys 2 wide, 104 - 28 = 76 is
  // hidden, so place 0 puts the camera at -38 and place 1 at 38. If all keys fit, it stays at 0.
  const float hidden = std::max(KeyWidth() * static_cast<float>(whiteKeyCount_) - ViewWidth(), 0.f);
  Vec3 place = sceneCamera_->Object()->Position();
  place.x = hidden * (place_ - 0.5f);
  sceneCamera_->Object()->SetPosition(place);
  ShowLetters();
}

// Two octaves and more, from the C at or below the first key in view: Z and Q are a C.
std::vector<Touch::TouchLevel::Letter> Mode_FreePianoPlay::Letters() const {
  constexpr std::array<std::string_view, 29> kFromC{"Z", "S", "X", "D", "C", "V", "G", "B", "H", "N",
                                                    "J", "M", "Q", "2", "W", "3", "E", "R", "5", "T",
                                                    "6", "Y", "7", "U", "I", "9", "O", "0", "P"};
  constexpr int kWhiteKeysBelowFirstC = 2, kNearlyNextC = 1;
  const float inView = ViewWidth() / KeyWidth();
  // Counted in white keys from the first C: with 52 keys, 14 in view and place 0.5 it is 19 - 2 =
  // 17, so octave 2, and Z is key 28.
  const float first = place_ * (static_cast<float>(whiteKeyCount_) - inView) - kWhiteKeysBelowFirstC;
  // The added 1 lets a view that begins with a B take the C next to it: 20 gives octave 3, not 2.
  // At the low end -2 needs the floor to become octave -1; Z to H then fall below key 1, and N is
  // key 1.
  const int octave = static_cast<int>(std::floor((first + kNearlyNextC) / kWhiteKeysOfOctave));
  std::vector<Letter> letters;
  int number = kFirstC + octave * kOctave;
  for (const std::string_view name : kFromC) letters.push_back({name, FindKey(number++)});
  return letters;
}

}  // namespace Proj_Pvlo::Level
