#include "game/play/level/modes/mode_music_play.h"

#include <algorithm>

#include "framework/core/modules/update_manager.h"
#include "game/config/shared/screens.h"
#include "game/play/audio/notes/tone_key_base.h"
#include "resources/media/download_control.h"

namespace Proj_Pvlo::Level {

// The recording first: without it there is nothing to play.
void Mode_MusicPlay::ResourceLoadOver() {
  audioLongData_ = std::make_unique<Audio::AudioLongData>();
  audioLongData_->Init(Config().levelMusicId, [this](bool isThere) { InitBGMDataOver(isThere); });
  const std::string recording = LevelMedia::RecordingOf(Config().levelMusicId);
  if (GameFrame::DownloadControl::I().DownProgress(recording)) Screens::Tell("Download.Loading");
}

void Mode_MusicPlay::InitBGMDataOver(bool isThere) {
  if (!isThere) {
    const int musicId = Config().levelMusicId;
    const bool isElsewhere = GameFrame::DownloadControl::HasToBeFetched(LevelMedia::RecordingOf(musicId));
    return FailLoading("The recording of song " + std::to_string(musicId) + " is missing or damaged.",
                       isElsewhere ? "Download.Error.TimeOut" : "LoadMusic.Error");
  }
  following_ = GameFrame::UpdateManager::EveryFrame([this] { UpdateMode(); });
  Mode_LevelPlay::ResourceLoadOver();
}

// The recording follows the clock of the notes: it starts at 0, stands with it, and goes on where the clock
// goes on. It is told a little ahead, as the sound that comes next has been computed already.
void Mode_MusicPlay::UpdateMode() {
  constexpr double kAheadMs = 120;
  const Audio::ToneKeyBase* const key = FirstKey();
  const bool isRunning = key && key->IsStartTone;
  if (isRunning == isPlayBGM_ || (isRunning && key->ClockMs() < -kAheadMs)) return;
  isPlayBGM_ = isRunning;
  if (!isRunning) return audioLongData_->Pause();
  const double fromMs = std::max(key->ClockMs() + kAheadMs, 0.0);
  audioLongData_->Play(fromMs, fromMs - key->ClockMs());
}

void Mode_MusicPlay::FadeBGM(float seconds) {
  audioLongData_->FadeOut(seconds);
}

void Mode_MusicPlay::LevelOver() {
  following_.End();
  audioLongData_.reset();
  Mode_LevelPlay::LevelOver();
}

}  // namespace Proj_Pvlo::Level
