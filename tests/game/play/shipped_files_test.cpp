/*
 * Checks that the levels in LevelConfig.zip are unpacked when needed and stay readable when the
 * archive, an unpacked file or the disk fails. Ship writes an archive with libzip, Start runs the
 * unpacking routine and tells whether loading was announced, and Unpacked reads a level back
 * through ZipLevelConfig. The last two tests stand apart: one asks for files that are not there,
 * the other turns key strength into volume.
 */
#include <gmock/gmock.h>
#include <unistd.h>
#include <zip.h>

#include <filesystem>
#include <fstream>

#include "engine/base/reset.h"
#include "engine/files/files.h"
#include "engine/routine/routine.h"
#include "framework/core/events/msg_dispatcher.h"
#include "framework/core/storage/game_path.h"
#include "game/play/audio/sound/tone_audio.h"
#include "game/play/level/media/shipped_files.h"
#include "support/full_disk.h"
#include "support/shipped_list.h"

namespace {

namespace fs = std::filesystem;
using Proj_Pvlo::NOABFileConfuseReader;
using Proj_Pvlo::ZipLevelConfig;

class ShippedFilesTest : public testing::Test {
 protected:
  ShippedFilesTest() {
    // The process id keeps test processes that run at the same time out of each other's folders.
    const std::string root = testing::TempDir() + "shipped-" + std::to_string(::getpid());
    fs::remove_all(root);
    fs::create_directories(root + "/content/System");
    engine::files::SetContentFolder(root + "/content");
    engine::files::SetUserFolder(root + "/user");
    GameFrame::GamePath::Instance().FindMineGamePath();
    ReadShippedList("1|1\nLevelConfig.zip|LevelConfig.zip||0");
  }
  ~ShippedFilesTest() override {
    engine::Reset();
    fs::remove_all(engine::files::UserFolder() + "/..");
  }

  using Files = std::vector<std::pair<std::string, std::string>>;
  static void Ship(const Files& files) {
    const std::string path = engine::files::ContentFolder() + "/System/LevelConfig.zip";
    // ZIP_CREATE opens an archive that already exists, so without this the old entries would stay
    // in the new one.
    fs::remove(path);
    zip_t* archive = zip_open(path.c_str(), ZIP_CREATE, nullptr);
    // With 0 as its last argument zip_source_buffer neither copies nor frees the text. The strings
    // have to live until zip_close, which does the writing.
    for (const auto& [name, text] : files)
      zip_file_add(archive, name.c_str(), zip_source_buffer(archive, text.data(), text.size(), 0), 0);
    ASSERT_EQ(zip_close(archive), 0);
  }
  // Whether it had to unpack.
  static bool Start() {
    bool unpacked = false, answered = false;
    const auto listening = GameFrame::MsgDispatcher::Subscribe(
        "Loading_ShowLoadingState", [&](const GameFrame::MsgArgs&) { unpacked = true; });
    engine::StartRoutine(nullptr, ZipLevelConfig::InitZipConfig([&] { answered = true; }));
    // Three frame ends have to be enough for the whole routine; answered shows that it got to its
    // end.
    for (int i = 0; i < 3; ++i) engine::RoutineScheduler::Step(engine::RoutineState::When::FrameEnd);
    EXPECT_TRUE(answered);
    return unpacked;
  }
  static std::string Unpacked(const std::string& name) {
    return engine::files::Read(ZipLevelConfig::GetUnzipConfig(name)).value_or("none");
  }
};

TEST_F(ShippedFilesTest, LevelsAreUnpackedOnceForEachArchive) {
  Ship({{"a.bytes", "one"}, {"b.bytes", "two"}});
  EXPECT_TRUE(Start());
  EXPECT_EQ(Unpacked("a.bytes"), "one");
  EXPECT_FALSE(Start());
  Ship({{"a.bytes", "new"}});
  EXPECT_TRUE(Start());
  EXPECT_EQ(Unpacked("a.bytes"), "new");
  EXPECT_EQ(Unpacked("b.bytes"), "none") << "files of the old archive are gone";
}

TEST_F(ShippedFilesTest, ADamagedOrLostLevelIsUnpackedAgain) {
  Ship({{"a.bytes", "one"}, {"b.bytes", "two"}});
  Start();
  // No Start follows the damage, so the repair has to happen in GetUnzipConfig, which Unpacked
  // calls before it reads.
  engine::files::Replace(ZipLevelConfig::GetUnzipConfig("a.bytes"), "on");
  engine::files::Delete(ZipLevelConfig::GetUnzipConfig("b.bytes"));
  EXPECT_EQ(Unpacked("a.bytes"), "one");
  EXPECT_EQ(Unpacked("b.bytes"), "two");
}

TEST_F(ShippedFilesTest, ABadArchiveLeavesTheOldLevels) {
  Ship({{"a.bytes", "one"}});
  Start();
  // The second name climbs out of the folder. The archive is refused as a whole, so its a.bytes
  // must not replace the old one either.
  Ship({{"a.bytes", "evil"}, {"../../out.bytes", "evil"}});
  Start();
  EXPECT_EQ(Unpacked("a.bytes"), "one");
  EXPECT_FALSE(fs::exists(engine::files::UserFolder() + "/LocalFile/out.bytes"));
  // The temporary stream is closed at the end of the statement, so the text is on disk before
  // Start.
  std::ofstream(engine::files::ContentFolder() + "/System/LevelConfig.zip") << "no archive";
  Start();
  EXPECT_EQ(Unpacked("a.bytes"), "one");
  fs::remove(engine::files::ContentFolder() + "/System/LevelConfig.zip");
  Start();
  EXPECT_EQ(Unpacked("a.bytes"), "one");
}

TEST_F(ShippedFilesTest, AFullDiskLeavesLevelsToPlay) {
  Ship({{"a.bytes", "one"}});
  {
    // The disk is full only inside this block; the level must be readable even though it could not
    // be stored.
    const FullDisk full;
    Start();
    EXPECT_EQ(ZipLevelConfig::ReadConfig("a.bytes"), "one");
  }
  // True means that the failed attempt was not recorded as done.
  EXPECT_TRUE(Start()) << "unpacked when there is room";
  EXPECT_EQ(Unpacked("a.bytes"), "one");
}

TEST_F(ShippedFilesTest, RequestsAreAnsweredOnceDuringTheCall) {
  for (const char* path : {"musicpost/none.png", "../LevelConfig.zip", "", "musicpost/"}) {
    int answers = 0;
    const std::string file =
        NOABFileConfuseReader::GetConfuseOrNetStr(path, [&](const std::string&, bool isHere) {
          EXPECT_FALSE(isHere);
          ++answers;
        });
    EXPECT_EQ(file, "") << path;
    // Checked right after the call with no routine stepped in between, so a late answer would
    // count as none.
    EXPECT_EQ(answers, 1) << path;
  }
}

TEST(ToneAudioTest, StrengthBecomesVolume) {
  struct Case {
    int force;
    float percent, volume;
  };
  // 80 at half strength gives 0.4. A percent of 1.7 counts no more than 1 and -1 gives silence, so
  // the volume stays between 0 and 1. Force 120 gives 0.95, a little less than 100 does.
  for (const Case& one :
       {Case{80, 0.5f, 0.4f}, Case{120, 1, 0.95f}, Case{100, 1.7f, 1}, Case{100, -1, 0}, Case{0, 1, 0}})
    EXPECT_FLOAT_EQ(Proj_Pvlo::Audio::ToneAudio::VolumeOf(one.force, one.percent), one.volume) << one.force;
}

}  // namespace
