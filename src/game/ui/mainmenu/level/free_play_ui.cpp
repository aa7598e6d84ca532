/*
 * Connects the small keyboard picture with the free piano. The size buttons and the slider both
 * end in ShowKeys, which takes the row for a number of white keys and sets slider, piano scale and
 * frame width from it. Moving goes through the frame: its moved callback is the one place that
 * writes nowPosValue_ and moves the piano's view, and Step works out its target from that value.
 */
#include "game/ui/mainmenu/level/free_play_ui.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/rect_transform.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/modes/mode_free_piano_play.h"

namespace Proj_Pvlo::UI {

using Level::LevelControl;
using Level::Mode_FreePianoPlay;

namespace {

constexpr float kSmallKeyWidth = 22;  // of a white one in the small picture
constexpr int kOctave = 7;

}  // namespace

// Gives null when there is no play mode or it is another one, so callers have to test the result.
Mode_FreePianoPlay* FreePlayUI::Piano() {
  return dynamic_cast<Mode_FreePianoPlay*>(LevelControl::I().PlayModeInstance.get());
}

void FreePlayUI::Awake() {
  // The left button brings more keys into view and the right one fewer.
  OnTap(btnSizeLeft, [this] { ShowKeys(nowKeyCountIndex_ + 1); });
  OnTap(btnSizeRight, [this] { ShowKeys(nowKeyCountIndex_ - 1); });
  OnTap(btnPosLeftMax, [this] { Step(-kOctave); });
  OnTap(btnPosLeftMin, [this] { Step(-1); });
  // Named the other way round than at the left.
  OnTap(btnPosRightMax, [this] { Step(1); });
  OnTap(btnPosRightMin, [this] { Step(kOctave); });
  OnTap(btnBack, AudioDefine::close, [this] { btnBack_Click(); });
  sliderKeyCount->changed.Add([this](float value) { ShowKeysAt(value); });
  imgPianoPat->moved.Add([this](float place) {
    nowPosValue_ = place;
    if (auto* piano = Piano()) piano->MoveView(place);
  });
  imgPianoPat->Init(imgPianoMask.Get());
  // Comes after the moved handler and Init, so that any move it causes is passed on to the piano.
  ShowKeys(Mode_FreePianoPlay::kScreenKeys);
}

void FreePlayUI::ShowKeys(int count) {
  const auto& rows = MusicTables::Instance().dicFreePlayKey;
  if (rows.empty()) return;
  // The rows are keyed by the number of white keys, so the first and last key are the limits. The
  // keys between have to run without gaps, because the size buttons go by single steps.
  nowKeyCountIndex_ = std::clamp(count, rows.begin()->first, std::prev(rows.end())->first);
  const FreePlayKeyConfig& row = rows.At(nowKeyCountIndex_);
  sliderKeyCount->SetValue(static_cast<float>(row.sliderValue), false);
  if (auto* piano = Piano()) piano->SetFreeKeyScale(static_cast<float>(row.keyScaleX));
  imgPianoMask->Rect()->SetWidth(kSmallKeyWidth * static_cast<float>(nowKeyCountIndex_));
  imgPianoPat->MoveFrame(imgPianoMask->Rect()->AnchoredPosition().x);
}

// Picks the row whose slider value is closest, and ShowKeys then sets the slider to that very
// value. With rows at 0.2 and 0.4, a value of 0.27 takes the first; on a tie the smaller number of
// keys wins.
void FreePlayUI::ShowKeysAt(float sliderValue) {
  const auto& rows = MusicTables::Instance().dicFreePlayKey;
  const auto distance = [&](const auto& row) { return std::abs(row.second.sliderValue - sliderValue); };
  const auto nearest = std::min_element(
      rows.begin(), rows.end(), [&](const auto& a, const auto& b) { return distance(a) < distance(b); });
  if (nearest != rows.end()) ShowKeys(nearest->first);
}

void FreePlayUI::Step(int whiteKeys) {
  const Mode_FreePianoPlay* const piano = Piano();
  if (!piano) return;
  // The place runs from 0 to 1 over the keys out of view. With 52 white keys and 12 in view, 40
  // are hidden and a step of 7 adds 0.175. With none hidden, the divisor is held at 1.
  const int hidden = piano->WhiteKeyCount() - nowKeyCountIndex_;
  const float place = nowPosValue_ + static_cast<float>(whiteKeys) / static_cast<float>(std::max(hidden, 1));
  const float room = imgPianoPat.Object()->Rect()->Size().x - imgPianoMask->Rect()->Size().x;
  // Place 0.5 is the middle, at x 0. With a room of 400, place 0.675 gives x 70.
  imgPianoPat->MoveFrame((place - 0.5f) * room);
}

void FreePlayScreen::btnBack_Click() {
  LevelControl::I().LevelOver(false, true);
  Screens::Show("GameInfoUI", true);
  Audio::AudioControl::I().BG_PlayMsuic();
  CloseSelf();
}

void DrumSetPlayUI::Awake() {
  OnTap(btnBack, AudioDefine::close, [this] { btnBack_Click(); });
}

}  // namespace Proj_Pvlo::UI
