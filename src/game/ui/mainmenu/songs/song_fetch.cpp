/*
 * Answers whether a song's recording is at hand and, if not, asks DownloadControl for it. No state
 * is kept here: a download is recognized, followed and called off by the name of the song's
 * recording.
 */
#include "game/ui/mainmenu/songs/song_fetch.h"

#include <string>

#include "game/config/shared/screens.h"
#include "game/play/level/media/level_media.h"
#include "game/play/level/media/shipped_files.h"
#include "resources/media/download_control.h"

namespace Proj_Pvlo::UI {

using GameFrame::DownloadControl;
using Level::LevelMedia;

bool FetchSong(int musicId) {
  // The test is for a value, not for a progress above 0, so a download that stands at 0 counts as
  // under way too and isn't requested twice.
  if (SongProgress(musicId)) return false;
  const std::string recording = LevelMedia::RecordingOf(musicId);
  if (recording.empty() || !DownloadControl::HasToBeFetched(recording)) return true;
  if (!NOABFileConfuseReader::GetConfuseOrNetStr(recording).empty()) return true;  // an older one will do
  DownloadControl::I().RequestLoadAseet(recording, [](const std::string&, bool isHere) {
    Screens::Tell(isHere ? "Download.Over" : "Download.Error.TimeOut");
  });
  // Asked again after the request, so that loading is announced only if the song is really on its
  // way.
  if (SongProgress(musicId)) Screens::Tell("Download.Loading");
  return false;
}

std::optional<float> SongProgress(int musicId) {
  const auto& downloads = DownloadControl::I();
  // No value tells callers that nothing is being fetched, which differs from a progress of 0.
  if (!downloads.IsDownloading()) return std::nullopt;
  return downloads.DownProgress(LevelMedia::RecordingOf(musicId));
}

void CallOffSong(int musicId) {
  DownloadControl::I().StopBigPictureDownTask(LevelMedia::RecordingOf(musicId));
}

}  // namespace Proj_Pvlo::UI
