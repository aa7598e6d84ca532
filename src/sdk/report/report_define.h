#pragma once

#include <cstdint>
#include <utility>

namespace KRMSDK {

// Which of the two kinds of reports are sent.
enum class UseReportType : int32_t { OldReport = 0, NewReport = 1, ALL = 2 };

// Names of the counted events. Those that end in "_" are followed by the game's name.
struct ReportDefine {
  static constexpr const char* playtime = "playtime";
  static constexpr const char* playtimeGameModel = "playtime_";
  static constexpr const char* starttimes = "starttimes";
  static constexpr const char* starttimesGameModel = "starttimes_";
  static constexpr const char* overtimes = "overtimes";
  static constexpr const char* overtimesGameModel = "overtimes_";
  static constexpr const char* levelstarttimes = "levelstarttimes_";
  static constexpr const char* levelovertimes = "levelovertimes_";
  static constexpr const char* levelFirsstarttimes = "levelFirststarttimes_";
  static constexpr const char* levelFirstovertimes = "levelFirstovertimes_";
  static constexpr const char* playpeople = "playpeople";
  static constexpr const char* playpeopleGameModel = "playpeople_";
  static constexpr const char* Videoalive = "videoalive";
  static constexpr const char* VideoaliveGameModel = "videoalive_";
  static constexpr const char* VideoUnlock = "videounlock";
  static constexpr const char* VideoUnlockGameModel = "videounlock_";
  static constexpr const char* Videoreward = "videoreward";
  static constexpr const char* VideorewardGameModel = "videoreward_";
  // Of all games and of this one, by the kind of video.
  static constexpr std::pair<const char*, const char*> Videos[] = {{Videoreward, VideorewardGameModel},
                                                                   {Videoalive, VideoaliveGameModel},
                                                                   {VideoUnlock, VideoUnlockGameModel}};
  static constexpr const char* FirsStartGametimes = "firstOpentimes_";
  static constexpr const char* StartGametimes = "Opentimes_";
};

}  // namespace KRMSDK
