/*
 * Checks the helpers that turn loose text into data and those that keep the account and the
 * purchases on disk. The parsing tests pass in well-formed and broken text and expect empty
 * results instead of errors. The storage tests save through Util, then read, damage or delete the
 * files themselves before reading through Util again. Path names the account file; its key lies
 * beside it in the user folder.
 */
#include <sys/stat.h>

#include "fixture.h"
#include "framework/core/storage/game_path.h"
#include "sdk/core/commodity.h"
#include "sdk/core/login_user_data.h"
#include "sdk/core/util.h"

using GameFrame::Login::LoginUserData;
using KRMSDK::Util;

namespace {

class AccountTest : public DeviceTest {
 protected:
  std::string Path() const { return GameFrame::GamePath::Instance().UserDataPath() + "LoginUserInfo.txt"; }
};

}  // namespace

TEST_F(AccountTest, DataIsReadAsTextWhateverItsKind) {
  const auto data = Util::DataParse(R"({"code":1,"user":"Ann","ok":true,"none":null,"part":0.5})");
  ASSERT_TRUE(data);
  // True is written with a capital letter. A null and a missing key both read as an empty text and
  // cannot be told apart here.
  const std::pair<const char*, const char*> expected[] = {{"code", "1"}, {"user", "Ann"}, {"ok", "True"},
                                                          {"none", ""},  {"part", "0.5"}, {"missing", ""}};
  for (const auto& [key, text] : expected) EXPECT_EQ(Util::TextOf(data, key), text);
  EXPECT_EQ(Util::IntOf(data, "code"), 1);
  EXPECT_EQ(Util::IntOf(data, "user"), 0);
  // Text that is cut off or holds no object gives an empty result, which TextOf accepts, so calls
  // can be chained without a check.
  for (const char* bad : {"", "null", "[1]", "{\"code\":", "12"}) {
    EXPECT_FALSE(Util::DataParse(bad)) << bad;
    EXPECT_EQ(Util::TextOf(Util::DataParse(bad), "code"), "");
  }
  const auto list = Util::DataParses("[{},5]");
  ASSERT_EQ(list.size(), 2u);
  // The 5 is no object but keeps its place as an empty entry, so positions still match the list.
  EXPECT_TRUE(list[0] && !list[1]);
  EXPECT_TRUE(Util::DataParses("{}").empty());
}

TEST_F(AccountTest, UserTextsAreListsOfPairs) {
  // Covers the odd cases at once: the space before the equals sign is dropped, "odd" has no value
  // and is skipped, the first userId wins over 99, and only the first equals sign divides, so ext
  // is "a=b".
  const auto user = Util::ResolveUserInfo("{userId=12, nickName =Ann,icon=,odd,userId=99,ext=a=b}");
  ASSERT_TRUE(user);
  EXPECT_EQ(user->userId, "12");
  EXPECT_EQ(user->nickName, "Ann");
  EXPECT_EQ(user->icon, "");
  EXPECT_EQ(user->ext, "a=b");
  EXPECT_EQ(user->deviceId, "");
  EXPECT_FALSE(Util::ResolveUserInfo(""));
}

TEST_F(AccountTest, AccountsAreKeptForTheOwnerOnly) {
  EXPECT_FALSE(Util::ReadLoginUserInfo());
  LoginUserData user;
  user.userId = "12";
  user.nickName = "安娜 😀";
  Util::SaveLoginUserInfo(user);
  const auto read = Util::ReadLoginUserInfo();
  ASSERT_TRUE(read);
  EXPECT_EQ(read->nickName, user.nickName);
  EXPECT_FALSE(read->password);
  // Not even the field names may be readable in the file.
  EXPECT_EQ(engine::files::Read(Path())->find("userId"), std::string::npos);
  for (const std::string& path :
       {Path(), engine::files::UserFolder() + "/account.key", DeviceFolder() + "/device.json"}) {
    struct stat facts {};
    ASSERT_EQ(::stat(path.c_str(), &facts), 0) << path;
    // Only the owner may read and write these files; the mask leaves just the permission bits to
    // compare.
    EXPECT_EQ(facts.st_mode & 0777, 0600u) << path;
  }
  Util::DeleteLoginInfo();
  EXPECT_FALSE(Util::ReadLoginUserInfo());
}

TEST_F(AccountTest, AnAccountOutlivesADamagedByteAnywhere) {
  LoginUserData user;
  user.userId = "12";
  const std::string key = engine::files::UserFolder() + "/account.key";
  for (int i = 0; i < 2; ++i) Util::SaveLoginUserInfo(user);
  for (const std::string& path : {key, Path()}) {
    std::string bytes = *engine::files::Read(path);
    // Flips one bit of the sixth byte, first in the key and then in the account file. The account
    // must be readable after each.
    bytes[5] ^= 1;
    engine::files::Replace(path, bytes);
    ASSERT_TRUE(Util::ReadLoginUserInfo()) << path;
  }
  // With the key and its copy both gone the account is lost. Reading must not make a new key,
  // which could not open the old data.
  engine::files::Delete(key);
  engine::files::Delete(key + ".bak");
  EXPECT_FALSE(Util::ReadLoginUserInfo());
  EXPECT_FALSE(engine::files::Exists(key)) << "reading needs no new one";
}

TEST_F(AccountTest, DamagedFilesAreSetAside) {
  LoginUserData user;
  user.userId = "12";
  Util::SaveLoginUserInfo(user);
  const std::string whole = *engine::files::Read(Path());
  // Cut in half, empty, foreign text and bytes that are not valid UTF-8. Each is moved aside
  // unchanged, and a later one replaces the .bad file of the one before.
  for (const std::string& damaged :
       {whole.substr(0, whole.size() / 2), std::string(), std::string("not this"), std::string(64, '\xff')}) {
    engine::files::Replace(Path(), damaged);
    EXPECT_FALSE(Util::ReadLoginUserInfo());
    EXPECT_FALSE(engine::files::Exists(Path()));
    EXPECT_EQ(engine::files::Read(Path() + ".bad"), damaged);
  }
}

TEST_F(AccountTest, PurchasesBelongToTheirGame) {
  Util::SaveCommodityInfo({{"gold", "0", 2, ""}, {"vip", "2", 1, "2024-04-01 00:00:00"}});
  ASSERT_EQ(Util::ReadCommodityInfo().size(), 2u);
  EXPECT_EQ(Util::ReadCommodityInfo()[1].dataTime, "2024-04-01 00:00:00");
  // Purchases are looked up under the current game, so another name finds none of those just
  // saved.
  GameFrame::AppSetting::SetMineGameName("Other");
  EXPECT_TRUE(Util::ReadCommodityInfo().empty());
}
