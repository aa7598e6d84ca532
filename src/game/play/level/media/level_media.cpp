/*
 * Loads the notes, recordings, covers and skin animations and keeps what is worth keeping. Note
 * rows are read on the spot, whereas the rest goes through Fetch, which finds or downloads the
 * file, and then through engine::Workers, whose first function reads and whose second hands over
 * the result. The two share a small holder, and the maps are touched only in the second. Requests
 * for one cover wait together in musicPostCallBacks_, and a default picture stands in while the
 * cover is downloaded or when it can't be read.
 */
#include "game/play/level/media/level_media.h"

#include <algorithm>
#include <memory>
#include <optional>

#include "engine/audio/audio_clip.h"
#include "engine/base/workers.h"
#include "engine/files/files.h"
#include "engine/render/texture_levels.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "game/config/shared/level_const.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/note_file.h"
#include "game/config/tables/note_rows.h"
#include "game/play/level/media/shipped_files.h"
#include "resources/loading/res_load_helper.h"
#include "resources/loading/resources_module.h"
#include "resources/media/download_control.h"

namespace Proj_Pvlo::Level {

using GameFrame::CLog;
using GameFrame::Utility::Text;

namespace {

// Nullopt stands alike for an empty path, an unreadable file and a picture that can't be decoded.
// It works on the path alone, so a worker can run it.
std::optional<engine::TextureLevels> ReadPost(const std::string& path) {
  const auto file = path.empty() ? std::nullopt : engine::files::Read(path);
  if (!file) return std::nullopt;
  auto pixels = engine::Pixels::Decode({reinterpret_cast<const uint8_t*>(file->data()), file->size()});
  if (pixels.rgba.empty()) return std::nullopt;
  return engine::TextureLevels(std::move(pixels), true);
}

// Instance and Forget share this one holder, which lets Forget empty it and Instance fill it
// again.
std::unique_ptr<LevelMedia>& Single() {
  static std::unique_ptr<LevelMedia> media;
  return media;
}

// Answers with its path when it is on the device, which may take a download; "" when it can't be had.
void Fetch(const std::string& name, std::function<void(const std::string& path)> then) {
  // An empty name is answered within the call, so callers must be ready for `then` to run before
  // Fetch returns.
  if (name.empty()) return then("");
  NOABFileConfuseReader::GetConfuseOrNetStr(
      name, [then = std::move(then)](const std::string& asked, bool isHere) {
        // The answer carries a request name, which a second call without a callback turns into a
        // path.
        then(isHere ? NOABFileConfuseReader::GetConfuseOrNetStr(asked) : "");
      });
}

std::string NameOf(const char* folder, const std::string& file) {
  // "a.png" in "musicpost" becomes "musicpost/a.png". An empty file name stays empty, because a
  // bare "musicpost/" would pass Fetch's test and be requested.
  return file.empty() ? "" : std::string(folder) + "/" + file;
}

std::string NoteFileOf(const LevelConfig& level) {
  return level.levelPlayName + "Config.bytes";
}

// Of faulty holds and slides the head remains.
std::vector<MusicPlayConfig> ReadNotes(const std::string& content, const std::string& name) {
  try {
    std::vector<std::string> problems;
    auto rows = NoteFile::Parse(content, name, problems, [](MusicPlayConfig& row) {
      return MendNoteRow(row) ? "" : "it can't be played";
    });
    for (const std::string& problem : problems) CLog::Error(problem);
    return rows;
  } catch (const std::exception& error) {
    // A file that can't be parsed at all counts as one without notes, which GetMusicRows answers
    // with null.
    CLog::Error(error.what());
    return {};
  }
}

}  // namespace

LevelMedia& LevelMedia::Instance() {
  if (!Single()) Single() = std::make_unique<LevelMedia>();
  return *Single();
}

void LevelMedia::Forget() {
  // Covers and animations on their way test their handle and are dropped with the instance.
  // Recordings don't use it, so their callbacks are still called.
  Single().reset();
}

void LevelMedia::CheckNoteFiles() {
  for (const auto& [id, level] : MusicTables::Instance().dicLevel) {
    const std::string file = NoteFileOf(level);
    // IsHere only asks whether the unpacked file exists. ReadConfig, which reads and hashes the
    // whole archive, runs just for levels that fail this test.
    if (!ZipLevelConfig::IsHere(file) && !ZipLevelConfig::ReadConfig(file))
      CLog::Error(Text::Format("没有对应的关卡id :{0} 操作配置文件", id));
  }
}

LevelMedia::MusicRows LevelMedia::GetMusicRows(int levelId) {
  if (const MusicRows* known = allMusicPlay_.Find(levelId)) return *known;
  const LevelConfig* const level = MusicTables::Instance().dicLevel.Find(levelId);
  const auto content = level ? ZipLevelConfig::ReadConfig(NoteFileOf(*level)) : std::nullopt;
  if (!content) {
    CLog::Error(Text::Format("没有对应的关卡id :{0} 操作配置文件", levelId));
    return nullptr;
  }
  auto rows = std::make_shared<const std::vector<MusicPlayConfig>>(ReadNotes(*content, NoteFileOf(*level)));
  // Failures aren't kept: allMusicPlay_ holds no null or empty list, and such a level is read
  // again at the next request.
  if (rows->empty()) return nullptr;
  allMusicPlay_[levelId] = rows;
  return rows;
}

std::string LevelMedia::RecordingOf(int musicId) {
  const MusicConfig* const music = MusicTables::Instance().dicMusic.Find(musicId);
  return music ? NameOf("musicplaybgms", music->BGMName) : "";
}

void LevelMedia::LoadLevelBGM(int musicId, ClipLoaded loaded) {
  const std::string name = RecordingOf(musicId);
  Fetch(name, [musicId, name, loaded = std::move(loaded)](const std::string& path) {
    // The outer pointer is the holder shared by both functions; the inner one stays null unless
    // the worker loads a clip.
    const auto clip = std::make_shared<std::shared_ptr<engine::AudioClip>>();
    const auto& services = GameFrame::GameFrameEntry::GetModule<GameFrame::ResourcesModule>()->bundleServices;
    // Looked up here so that the worker gets its own copy and needn't touch the module. Without
    // services an empty record takes its place.
    const auto listed = services ? services->GetAssetBundleInfo(name) : GameFrame::BundleAssetInfo();
    engine::Workers::Run(
        [path, clip, listed] {
          // One that is damaged in its middle would sound, but lose the notes.
          if (path.empty() || (path == listed.PlainPath() && !listed.IsIntact())) return;
          *clip = engine::AudioClip::Load(path);
        },
        [musicId, clip, loaded] {
          // Only a clip that was loaded sets off the downloads ahead, but the caller is answered
          // either way, with null after a failure.
          if (*clip)
            DownloadMusicInBG(musicId);
          else
            CLog::Error(Text::Format("加载关卡背景音乐错误 请检查曲目id {0} 的音频文件", musicId));
          loaded(*clip);
        });
  });
}

void LevelMedia::DownloadMusicInBG(int musicId) {
  constexpr size_t kSongsAhead = 21;
  auto& downloads = GameFrame::DownloadControl::I();
  if (downloads.IsDownloading() || !downloads.GetWifiState()) return;
  std::vector<const MusicConfig*> songs;
  for (const auto& [id, song] : MusicTables::Instance().dicMusic)
    if (!song.BGMName.empty()) songs.push_back(&song);
  // Songs with the same layoutOrder keep their order in the table, so the same songs follow each
  // time.
  std::stable_sort(songs.begin(), songs.end(),
                   [](const auto* one, const auto* other) { return one->layoutOrder < other->layoutOrder; });
  auto next = std::find_if(songs.begin(), songs.end(), [=](const auto* song) { return song->id == musicId; });
  // `next` moves on before each request, which leaves out the song itself. With 30 songs and this
  // one in tenth place, the 20 after it are requested; a song that isn't in the list requests
  // none.
  for (size_t i = 0; next != songs.end() && ++next != songs.end() && i < kSongsAhead; ++i)
    downloads.RequestLoadAseet(RecordingOf((*next)->id));
}

void LevelMedia::LoadMusicPost(int musicId, PostLoaded loaded) {
  if (const engine::SpriteRef* known = allMusicPosts_.Find(musicId)) {
    // A copy, so that nothing the callback does to the maps can take the picture from under it.
    const engine::SpriteRef post = *known;
    if (loaded) loaded(post);
    return;
  }
  // Must be asked before the next line, whose operator[] creates the entry. That entry marks the
  // cover as requested even when there is no callback, so two requests for one song lead to a
  // single Fetch.
  const bool isOnTheWay = musicPostCallBacks_.ContainsKey(musicId);
  if (auto& waiting = musicPostCallBacks_[musicId]; loaded) waiting.push_back(std::move(loaded));

  const MusicConfig* const music = MusicTables::Instance().dicMusic.Find(musicId);
  const std::string name = music ? NameOf("musicpost", music->post) : "";
  if (!isOnTheWay) {
    Fetch(name, [self = engine::Handle<LevelMedia>(this), musicId](const std::string& path) {
      if (self) self->ReadMusicPost(musicId, path);
    });
  }
  if (!GameFrame::DownloadControl::I().DownProgress(name)) return;
  // Plain `this` will do: the function runs at once or waits in waitingForDefault_, a member that
  // goes with the instance.
  WithDefaultPost([this, musicId] {
    const auto* const callBacks = musicPostCallBacks_.Find(musicId);
    if (!callBacks) return;  // the cover was faster
    // Loops over a copy, since a callback may request covers and so change the list. The entry
    // itself stays, because the same callbacks are to be called again with the real cover.
    for (const PostLoaded& loaded : std::vector(*callBacks)) loaded(defaultMusicPost_);
  });
}

void LevelMedia::ReadMusicPost(int musicId, const std::string& path) {
  const auto picture = std::make_shared<std::optional<engine::TextureLevels>>();
  engine::Workers::Run(
      [path, picture] { *picture = ReadPost(path); },
      [self = engine::Handle<LevelMedia>(this), musicId, path, picture] {
        if (!self) return;
        if (*picture) {
          // The texture also gets a function that reads its pixels from the file again; if that
          // fails, a single transparent pixel is used.
          const auto post = engine::Sprites::Whole(engine::Texture::Make(std::move(**picture), [path] {
            return ReadPost(path).value_or(engine::TextureLevels({1, 1, {0, 0, 0, 0}}, false));
          }));
          constexpr size_t kKeptPosts = 16;  // of long lists; those on the screen live anyway
          // Room is made before the new cover is added, so the map never grows beyond 16: the
          // first entry goes, leaving 15, and this one fills the place.
          if (self->allMusicPosts_.Count() >= kKeptPosts) {
            const int oldest = self->allMusicPosts_.begin()->first;
            self->allMusicPosts_.Remove(oldest);
          }
          self->allMusicPosts_[musicId] = post;
          return self->AnswerPost(musicId, post);
        }
        CLog::Error(Text::Format("加载乐曲海报错误 请检查曲目id {0} 的海报配置", musicId));
        self->WithDefaultPost(
            [media = self.Get(), musicId] { media->AnswerPost(musicId, media->defaultMusicPost_); });
      });
}

void LevelMedia::WithDefaultPost(std::function<void()> then) {
  if (defaultMusicPost_) return then();
  waitingForDefault_.push_back(std::move(then));
  // The first caller starts the loading and later ones only wait. The flag needn't be reset, as
  // the callback below puts a white sprite in place when the asset fails.
  if (std::exchange(isDefaultAsked_, true)) return;
  GameFrame::ResLoadHelper::LoadAsset(
      LevelConst::MusicPostDefaultPath,
      [self = engine::Handle<LevelMedia>(this)](const GameFrame::ResourcesInfoRef& record) {
        if (!self) return;
        self->defaultMusicPost_ = record ? record->LoadSprite() : nullptr;
        if (!self->defaultMusicPost_) self->defaultMusicPost_ = engine::Sprites::White();
        // The list is taken out first, so that nothing these functions do can change it during the
        // loop.
        for (const auto& then : std::exchange(self->waitingForDefault_, {})) then();
      });
}

void LevelMedia::AnswerPost(int musicId, const engine::SpriteRef& post) {
  // The entry is removed before the calls. A callback that asks for the same song after a failure
  // then starts a new Fetch instead of joining a list that has already been answered.
  const auto waiting = std::exchange(musicPostCallBacks_[musicId], {});
  musicPostCallBacks_.Remove(musicId);
  for (const PostLoaded& loaded : waiting) loaded(post);
}

void LevelMedia::LoadSkinSceneGIF(int skinSceneId, std::function<void(bool isHere)> loaded) {
  // Requests for one skin aren't joined as those for covers are: two that overlap each read the
  // file and store its bytes under the same id.
  if (allSkinSceneGIF.ContainsKey(skinSceneId)) {
    if (loaded) loaded(true);
    return;
  }
  const SkinSceneConfig* const skin = ItemTables::Instance().dicSkinScene.Find(skinSceneId);
  Fetch(skin ? NameOf("skinshowgif", skin->showGIF) : "",
        [self = engine::Handle<LevelMedia>(this), skinSceneId,
         loaded = std::move(loaded)](const std::string& path) {
          if (self) self->ReadSkinSceneGIF(skinSceneId, path, loaded);
        });
}

void LevelMedia::ReadSkinSceneGIF(int skinSceneId, const std::string& path,
                                  std::function<void(bool isHere)> loaded) {
  const auto bytes = std::make_shared<std::optional<std::string>>();
  engine::Workers::Run(
      [path, bytes] {
        if (!path.empty()) *bytes = engine::files::Read(path);
      },
      [self = engine::Handle<LevelMedia>(this), skinSceneId, bytes, loaded = std::move(loaded)] {
        if (!self) return;
        if (*bytes)
          self->allSkinSceneGIF[skinSceneId] = std::move(**bytes);
        else
          CLog::Error(
              Text::Format("Skin {0} is shown without its moving picture, which can't be read", skinSceneId));
        // Moving the string out leaves the optional engaged, so has_value still tells whether the
        // file was read.
        if (loaded) loaded(bytes->has_value());
      });
}

}  // namespace Proj_Pvlo::Level
