/*
 * Runs file replacement against a real folder: a replaced file is whole or untouched, queued
 * writes keep the last content, and a group that was interrupted is finished later. A queued write
 * needs files::Flush before a test can rely on finding it on disk. Failures are provoked by
 * putting a file where a folder is needed, or a filled folder where a file is needed. The tests of
 * path names, dates, the clock and UTF-8 touch no files.
 */
#include "engine/files/files.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "engine/base/clock.h"
#include "engine/base/utf8.h"
#include "engine/prefs/prefs.h"
#include "support/full_disk.h"

namespace engine {
namespace {

// Each test gets a new fixture, so the folder is removed before the next test starts. The process
// id keeps runs side by side apart. Nothing creates the folder here: the first write has to do it.
class Files : public testing::Test {
 protected:
  ~Files() override { std::filesystem::remove_all(folder); }
  std::string folder = testing::TempDir() + "files-" + std::to_string(::getpid());
};

TEST_F(Files, ReplaceKeepsTheLastAndLeavesNothingBeside) {
  const std::string path = folder + "/a/b.txt";
  EXPECT_EQ(files::Read(path), std::nullopt);
  EXPECT_EQ(files::Size(path), -1);
  files::Replace(path, "one", files::Backup::KeepLast);
  // The length of 4 is given because a plain literal would end at the zero byte and leave just
  // "t".
  files::Replace(path, std::string_view("t\0wo", 4), files::Backup::KeepLast);
  EXPECT_EQ(files::Read(path), std::string("t\0wo", 4));
  EXPECT_EQ(files::Read(path + ".bak"), "one");
  // b.txt is a file, so it can't serve as a folder, and the failure has to reach the caller.
  EXPECT_THROW(files::Replace(path + "/below a file", "x"), std::exception);
  // The two are b.txt and b.txt.bak; a forgotten temporary file would make it three.
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder + "/a"), {}), 2);
}

TEST_F(Files, SecretsAreTheOwnersOnly) {
  const std::string path = folder + "/account";
  // The file exists with ordinary permissions first, so the private write must narrow them and not
  // take them over.
  files::Replace(path, "open");
  files::ReplacePrivate(path, "secret");
  EXPECT_EQ(std::filesystem::status(path).permissions(), std::filesystem::perms(0600));
}

TEST_F(Files, ReadersNeverSeeHalfAFile) {
  const std::string path = folder + "/shared";
  // Length and letter both differ, so a cut or mixed file equals neither of the two.
  const std::string contents[] = {std::string(200000, 'a'), std::string(300000, 'b')};
  files::Replace(path, contents[0]);
  // The jthread joins when it leaves the scope, also when the ASSERT below returns early. It is
  // declared after path and contents, so both outlive it.
  std::jthread writer([&] {
    for (int i = 0; i < 60; ++i) files::Replace(path, contents[i % 2], files::Backup::KeepLast);
  });
  for (int i = 0; i < 200; ++i) {
    const auto read = files::Read(path);
    ASSERT_TRUE(read && (*read == contents[0] || *read == contents[1])) << i;
  }
}

TEST_F(Files, LaterMeansTheLastOfEachFile) {
  // A file stands where x needs a folder, so the writes to x fail while those to a and b must
  // still go through.
  files::Replace(folder + "/no folder", "");
  for (int i = 0; i <= 50; ++i) {
    files::ReplaceLater(folder + "/a", std::to_string(i));
    files::ReplaceLater(folder + "/no folder/x", "fails");
    files::ReplaceLater(folder + "/b", std::to_string(-i));
  }
  files::Flush();
  EXPECT_EQ(files::Read(folder + "/a"), "50");
  EXPECT_EQ(files::Read(folder + "/b"), "-50");

  // The failed write is kept, not dropped: once the obstacle is gone, TryAgain and Flush bring it
  // to disk without a new ReplaceLater.
  EXPECT_TRUE(files::HasUnwritten());
  files::Delete(folder + "/no folder");
  files::TryAgain();
  files::Flush();
  EXPECT_EQ(files::Read(folder + "/no folder/x"), "fails");
  EXPECT_FALSE(files::HasUnwritten());
}

TEST_F(Files, WhatWasNotWrittenIsWrittenWithTheNext) {
  // A folder with something in it blocks the name b.next, so the group of a and b can't be
  // completed.
  files::MakeFolder(folder + "/b.next/in the way");
  files::ReplaceTogetherLater(folder, {{"a", "2"}, {"b", "2"}});
  files::Flush();
  EXPECT_FALSE(files::Exists(folder + "/a"));
  // a itself does not exist yet, but ReadGood already finds its new content. The function passed
  // in accepts whatever it is shown.
  EXPECT_EQ(files::ReadGood(folder + "/a", [](const auto&) { return true; }), "2");
  files::Delete(folder + "/b.next");
  // This group names a alone, yet b must arrive too, left over from the group that failed.
  files::ReplaceTogetherLater(folder, {{"a", "3"}});
  files::Flush();
  EXPECT_EQ(files::Read(folder + "/a"), "3");
  EXPECT_EQ(files::Read(folder + "/b"), "2");
}

TEST_F(Files, HalfWrittenOnesAreDeletedUnlessSomebodyStillWrites) {
  // The number after the first dot is a process id. Our own and one beyond what Linux gives out
  // are deleted; the parent process still runs, so its file stays. notes.tmp has no such number
  // and is left alone.
  const std::map<std::string, bool> stays = {{"a/x." + std::to_string(::getpid()) + "-1.tmp", false},
                                             {"y.999999999-2.tmp", false},
                                             {"z." + std::to_string(::getppid()) + "-3.tmp", true},
                                             {"notes.tmp", true}};
  for (const auto& [name, _] : stays) files::Replace(folder + "/" + name, "");
  files::DeleteHalfWritten(folder);
  for (const auto& [name, expected] : stays) EXPECT_EQ(files::Exists(folder + "/" + name), expected) << name;
}

TEST_F(Files, WhatBelongsTogetherIsFinishedAfterACrash) {
  // The line break and digits in c would upset a record that is split at lines, and the empty b
  // must not be taken for a missing file.
  const files::Contents before{{"a", "1"}, {"b", "1"}, {"c", "1\n2 x"}},
      after{{"a", "2"}, {"b", ""}, {"c", "3"}};
  const auto read = [&] {
    files::Contents found;
    for (const auto& [name, content] : before)
      found[name] = files::Read(folder + "/" + name).value_or("none");
    return found;
  };
  files::ReplaceTogether(folder, before);
  files::FinishTogether(folder);
  EXPECT_EQ(read(), before);

  files::Delete(folder + "/b");
  // The filled folder makes the group fail part way, which stands in for the crash.
  files::MakeFolder(folder + "/b/in the way");
  EXPECT_THROW(files::ReplaceTogether(folder, after), std::system_error);
  files::Delete(folder + "/b");
  {
    const FullDisk full;
    files::FinishTogether(folder);
  }
  EXPECT_EQ(read(), after);

  // If the finished group were still on record, this second call would turn a back into "2".
  files::Replace(folder + "/a", "4");
  files::FinishTogether(folder);
  EXPECT_EQ(files::Read(folder + "/a"), "4") << "finished once only";
}

TEST(FileNames, FromOutsideStayInTheirFolder) {
  // Dots count only as a whole part: "..a" and "b.." are ordinary names.
  for (const char* good : {"a", "a/b.png", "..a/b..", "a//b", "七.txt"}) {
    EXPECT_EQ(files::Inside("/data/", good), std::string("/data/") + good);
  }
  const std::string_view withZero("a\0b", 3);
  // Besides plain climbing, a drive letter, backslashes and a zero byte are refused, as another
  // system or a C function would read them differently.
  for (const std::string_view bad :
       {std::string_view(), std::string_view("/etc"), std::string_view(".."), std::string_view("a/../b"),
        std::string_view("a/.."), std::string_view("C:x"), std::string_view("a\\..\\b"), withZero}) {
    EXPECT_EQ(files::Inside("/data", bad), std::nullopt) << bad;
  }
}

TEST_F(Files, PreferencesSurviveADamagedFile) {
  const std::string path = folder + "/prefs.json";
  {
    PrefStore prefs(path);
    EXPECT_EQ(prefs.GetInt("lang", -1), -1);
    prefs.SetInt("lang", 3);
    prefs.SetFloat("volume", 0.1f);
    prefs.SetText("name", "七\xff");
    prefs.Save();
    // Brings 3 to disk by itself; otherwise the save of 4 could replace it while still queued, and
    // there would be no earlier state to fall back on.
    files::Flush();
    prefs.SetInt("lang", 4);
    prefs.Save();
    prefs.SetInt("lang", 5);  // never saved
  }
  EXPECT_EQ(PrefStore(path).GetInt("lang"), 4);
  // Cut-off JSON in the main file; the values below must come from the save before the last, hence
  // 3 and not 4.
  files::Replace(path, "{\"lang\":");
  const PrefStore prefs(path);
  EXPECT_EQ(prefs.GetInt("lang"), 3);
  EXPECT_EQ(prefs.GetFloat("volume"), 0.1f);
  // A text asked for as a number gives the fallback.
  EXPECT_EQ(prefs.GetInt("name", 7), 7);
}

TEST(Dates, CalendarAndTexts) {
  const DateTime leapDay(2024, 2, 29, 23, 59, 58, 7);
  // 31 days of January and 29 of February make 60, and that day was a Thursday, 4.
  EXPECT_EQ(leapDay.DayOfYear(), 60);
  EXPECT_EQ(leapDay.DayOfWeek(), 4);
  EXPECT_EQ(leapDay.AddSeconds(2).ToString("yyyy/MM/dd HH:mm:ss.fff"), "2024/03/01 00:00:00.007");
  // Day 60 less 59 days is the first of January, so 60 lead into the year before.
  EXPECT_EQ(leapDay.Date().AddDays(-60).ToString(), "2023-12-31 00:00:00");
  EXPECT_EQ(DateTime().ToString(), "0001-01-01 00:00:00");
  EXPECT_EQ(DateTime::Parse("2024-2-29"), DateTime(2024, 2, 29));
  EXPECT_EQ(DateTime::Parse("2024/02/29 23:59"), DateTime(2024, 2, 29, 23, 59));
  EXPECT_EQ(DateTime::Parse("2024-02-29T23:59:58"), DateTime(2024, 2, 29, 23, 59, 58));
  for (const char* bad :
       {"", "2023-02-29", "2024-02", "2024-02-29 25:00", "2024-02-29x", "2024-02-29 12", "1 2 3"}) {
    EXPECT_EQ(DateTime::Parse(bad), std::nullopt) << bad;
  }
}

TEST(Clocks, StandStillForTheirOwner) {
  const double before = Clock::SteadySeconds();
  // From here on time moves by Advance alone, until Release.
  Clock::TakeOver(DateTime(2024, 12, 31, 23, 59, 59));
  const double taken = Clock::SteadySeconds();
  EXPECT_GE(taken, before);
  // Sixty steps of 1/60 don't add up to exactly one second in a double, yet the date must be
  // exactly midnight.
  for (int frame = 0; frame < 60; ++frame) Clock::Advance(1.0 / 60);
  EXPECT_NEAR(Clock::SteadySeconds() - taken, 1, 1e-9);
  EXPECT_EQ(Clock::LocalNow(), DateTime(2025, 1, 1));
  Clock::ShiftDate(std::chrono::hours(72));
  EXPECT_EQ(Clock::LocalNow(), DateTime(2025, 1, 4));
  // Midnight of 4 January 2025 in UTC: the date taken over counts as UTC here.
  EXPECT_EQ(Clock::UnixMilliseconds(), 1735948800000);
  Clock::SetDate(DateTime(2020, 1, 1));
  EXPECT_EQ(Clock::LocalNow(), DateTime(2020, 1, 1));
  // Setting the date must not move the steady time.
  EXPECT_NEAR(Clock::SteadySeconds() - taken, 1, 1e-9);
  Clock::Release();
  EXPECT_GT(Clock::LocalNow(), DateTime(2024, 1, 1));
}

TEST(Utf8, RefusesWhatIsNone) {
  for (const char* good : {"", "a", "é", "七", "𝄞"}) EXPECT_TRUE(utf8::IsValid(good));
  // In order: a lone continuation byte, an overlong zero, a character cut short, a surrogate, a
  // value beyond U+10FFFF and an overlong form of four bytes.
  for (const char* bad :
       {"\x80", "\xC0\x80", "\xE4\xB8", "\xED\xA0\x80", "\xF5\x80\x80\x80", "\xF0\x80\x80\x80"}) {
    EXPECT_FALSE(utf8::IsValid(bad));
  }
  EXPECT_EQ(utf8::ToUtf16("a七𝄞\xFF"), u"a七𝄞\uFFFD");
}

}  // namespace
}  // namespace engine
