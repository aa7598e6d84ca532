/*
 * Finds the chords of a song in advance and lets a bar come down for each, spanning its outermost
 * notes. InitModeInfo fills chords_ in the order of the rows; MoveBars then walks it once with
 * nextChord_, holds the bars under way in bars_, and gives each picture back when its moment has
 * come.
 */
#include "game/play/level/modes/mode_no_line_no_key_level_play.h"

#include <algorithm>

#include "framework/core/modules/update_manager.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/audio/notes/short_key_lights.h"
#include "game/play/audio/notes/tone_key_base.h"
#include "game/play/level/scene/chord_pictures.h"

namespace Proj_Pvlo::Level {

using Audio::AudioConst;

std::vector<int> Mode_NoLineNoKeyLevelPlay::OwnLights() const {
  std::vector<int> lights{Audio::ShortKeyLights::kTouch};
  for (const auto& [notes, art] : MusicTables::Instance().dicNoLineNoKeyArt)
    lights.push_back(art.hitEffectId);
  return lights;
}

// Rows of one moment follow one another.
std::vector<const MusicPlayConfig*> Mode_NoLineNoKeyLevelPlay::ChordOf(const MusicPlayConfig& row) const {
  std::vector<const MusicPlayConfig*> chord{&row};
  // Walks from the row until an id is missing or the time differs, so the ids of one moment have
  // to run without gaps. A row of another playType is passed over but doesn't end the walk.
  const auto search = [&](int step) {
    for (int id = row.id + step;; id += step) {
      const MusicPlayConfig* const other = NowLevelMusicInfo().Find(id);
      if (!other || other->time != row.time) return;
      if (other->playType == row.playType) chord.push_back(other);
    }
  };
  search(-1), search(1);
  // AddBar takes the first as the left end and the last as the right end.
  std::sort(chord.begin(), chord.end(),
            [](const auto* a, const auto* b) { return a->toneIndex < b->toneIndex; });
  return chord;
}

int Mode_NoLineNoKeyLevelPlay::ChordSize(const MusicPlayConfig& row) const {
  return static_cast<int>(ChordOf(row).size());
}

void Mode_NoLineNoKeyLevelPlay::InitModeInfo() {
  int lastMs = -1;
  for (const auto& [id, row] : NowLevelMusicInfo()) {
    // One row stands for its whole moment, as ChordOf finds the others; a single note gets no bar.
    if (row.playType == 0 || row.time == lastMs) continue;
    lastMs = row.time;
    auto chord = ChordOf(row);
    if (chord.size() > 1) chords_.push_back(std::move(chord));
  }
  movingBars_ = GameFrame::UpdateManager::EveryFrame([this] { MoveBars(); });
  Mode_LevelPlay::InitModeInfo();
}

void Mode_NoLineNoKeyLevelPlay::MoveBars() {
  const Audio::ToneKeyBase* const first = FirstKey();
  if (!first) return;
  const double clockMs = first->ClockMs();
  for (; nextChord_ < chords_.size(); ++nextChord_) {
    if (chords_[nextChord_].front()->time > clockMs + AudioConst::ToneBlockDropTime) break;
    AddBar(chords_[nextChord_]);
  }
  for (; !bars_.empty() && bars_.front().ms <= clockMs; bars_.pop_front())
    PutBack(bars_.front().pattern, bars_.front().picture.Get());
  const double perMs = AudioConst::ToneBlockDropPosZ / AudioConst::ToneBlockDropTime;
  for (const Bar& bar : bars_) {
    if (!bar.picture) continue;
    engine::Vec3 place = bar.picture->Position();
    // Falls evenly from ToneBlockDropPosZ, one drop time ahead, to 0 at the chord's moment;
    // halfway in time it is at half of that.
    place.z = static_cast<float>(perMs * (bar.ms - clockMs));
    bar.picture->SetPosition(place);
  }
}

void Mode_NoLineNoKeyLevelPlay::AddBar(const std::vector<const MusicPlayConfig*>& chord) {
  const float left = FindKey(chord.front()->toneIndex)->TrackX(),
              right = FindKey(chord.back()->toneIndex)->TrackX();
  const char* const pattern = ChordPictures::OfBar(static_cast<int>(chord.size()));
  engine::SceneObject* const picture = TakePicture(pattern);
  if (!picture) return;
  // Tracks at x -1.5 and 2.5 give a centre of 0.5 and a scale of 4; MoveBars sets z right
  // afterwards.
  picture->SetPosition({(left + right) / 2, 0, 0});
  picture->SetLocalScale({right - left, 1, 1});
  picture->SetActive(true);
  bars_.push_back({pattern, picture, static_cast<double>(chord.front()->time)});
}

void Mode_NoLineNoKeyLevelPlay::ExitLevelMode() {
  movingBars_.End();
  Mode_LevelPlay::ExitLevelMode();
}

}  // namespace Proj_Pvlo::Level
