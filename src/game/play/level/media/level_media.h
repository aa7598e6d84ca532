#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/handle.h"
#include "engine/render/texture.h"
#include "framework/core/data/ordered_map.h"
#include "game/config/tables/music_play_config.h"

namespace engine {
class AudioClip;
}

namespace Proj_Pvlo::Level {

// Notes, recordings and pictures of songs and skins, fetched first if need be. Files are read beside the main
// thread, and every request is answered once, on it.
class LevelMedia : public engine::Mortal {
 public:
  static LevelMedia& Instance();
  static void Forget();  // with everything it holds; the next use starts afresh

  using MusicRows = std::shared_ptr<const std::vector<MusicPlayConfig>>;
  // In the order of the file, which is read once; none, and a log line, when there are none to play.
  MusicRows GetMusicRows(int levelId);
  // Logs the levels that have no file.
  static void CheckNoteFiles();

  using ClipLoaded = std::function<void(std::shared_ptr<engine::AudioClip>)>;
  // None when the song has no recording that can be had and read. Clips are not kept.
  void LoadLevelBGM(int musicId, ClipLoaded loaded);
  static std::string RecordingOf(int musicId);  // its name for requests; "" when the song has none

  using PostLoaded = std::function<void(engine::SpriteRef)>;
  // The built-in one for songs without a cover that can be read. It also stands in for one that has to be
  // fetched: `loaded` is called again when that has come.
  void LoadMusicPost(int musicId, PostLoaded loaded);

  // Keeps the animated picture's file in allSkinSceneGIF; answers whether it is there.
  void LoadSkinSceneGIF(int skinSceneId, std::function<void(bool isHere)> loaded);
  GameFrame::OrderedMap<int, std::string> allSkinSceneGIF;

 private:
  static void DownloadMusicInBG(int musicId);  // the songs that follow it, on Wi-Fi
  void ReadMusicPost(int musicId, const std::string& path);
  void ReadSkinSceneGIF(int skinSceneId, const std::string& path, std::function<void(bool isHere)> loaded);
  void WithDefaultPost(std::function<void()> then);
  void AnswerPost(int musicId, const engine::SpriteRef& post);

  GameFrame::OrderedMap<int, MusicRows> allMusicPlay_;
  GameFrame::OrderedMap<int, engine::SpriteRef> allMusicPosts_;
  GameFrame::OrderedMap<int, std::vector<PostLoaded>> musicPostCallBacks_;  // by song, on the way
  engine::SpriteRef defaultMusicPost_;
  std::vector<std::function<void()>> waitingForDefault_;
  bool isDefaultAsked_ = false;
};

}  // namespace Proj_Pvlo::Level
