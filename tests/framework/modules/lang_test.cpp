/*
 * Checks which language is chosen at the start and how a change of it reaches texts that already
 * exist. The fixture serves the table from a string through configRes and takes away the device's
 * language, so that the fallback counts unless a test sets one.
 */
#include "engine/prefs/prefs.h"
#include "engine/scene/scenes.h"
#include "engine/ui/graphic.h"
#include "framework/core/storage/global_data.h"
#include "windows.h"

namespace GameFrame {
namespace {

using enum ELangType;
constexpr auto kShipped = LocalELangLibrary::ZH_CN | LocalELangLibrary::ZH_TW | LocalELangLibrary::EN |
                          LocalELangLibrary::JA | LocalELangLibrary::KO;

class MenuUI : public BaseUI {
  GF_SCREEN(MenuUI, "Test")
  Part<engine::Text> title{this, "title"};
  Part<engine::Text> name{this, "name"};
};

class LangTest : public WindowsTest {
 protected:
  LangTest() {
    Store("Test/MenuUI",
          "<Node><Text part='title' key='Menu.Title' text='sample'/><Text part='name' "
          "key='Menu.Name'/></Node>");
    StartGame();
    ConfigRead::configRes = [](const std::string& table) -> std::optional<std::string> {
      if (table != "LanguageConfig") return std::nullopt;
      // The doubled backslash leaves a backslash and an n in the table's value, not a line break;
      // the text on screen and GetFormat turn it into one, GetValue hands it out raw. Of the two
      // rows for Menu.Name the first wins.
      return R"([{"id": "Menu.Title", "zh_cn": "歌曲", "en": "All\\nsongs", "ja": "曲"},
                 {"id": "Menu.Name", "en": "Name"}, {"id": "Menu.Name", "en": "Again"}])";
    };
    LangModule::systemLanguage = nullptr;
  }
};

TEST_F(LangTest, ASwitchReachesHiddenWindowsAndSurvivesARestart) {
  Languages().SetLocalLangLibrary(kShipped, EN);
  auto* menu = Windows().Show<MenuUI>();
  Frames(4);
  EXPECT_EQ(menu->title->GetText(), "All\nsongs");
  EXPECT_EQ(menu->name->GetText(), "Name");
  menu->name->SetText("Ann");
  menu->SetVisible(false);

  Languages().SwitchLang(JA);
  EXPECT_EQ(menu->title->GetText(), "曲");
  EXPECT_EQ(menu->name->GetText(), "Ann") << "what code has written is no text of the table";
  Languages().SwitchLang(Fr);  // not shipped
  EXPECT_EQ(menu->title->GetText(), "曲");

  // A restart: modules and scenes go and the settings are read again, so JA can only come from
  // what was saved, and it beats the EN passed in.
  GameFrameEntry::Shutdown();
  engine::Scenes::Clear();
  engine::ReloadPrefs();
  StartModules();
  Languages().SetLocalLangLibrary(kShipped, EN);
  EXPECT_EQ(Languages().LangType(), JA);
  EXPECT_EQ(Languages().Get("Menu.Title"), "曲");
  EXPECT_EQ(Languages().Get("Menu.Missing"), "Menu.Missing");
  // The table has no such key, so the key itself serves as the pattern.
  EXPECT_EQ(Languages().GetFormat("{0} and {1}", EN, 1, 2), "1 and 2");
  EXPECT_EQ(Languages().GetFormat("Menu.Title", EN), "All\nsongs");
  EXPECT_EQ(Lang{"Menu.Title"}.GetValue(EN), "All\\nsongs");
}

TEST_F(LangTest, TheFirstLanguageIsTheDevicesAsFarAsItIsShipped) {
  using enum LocalELangLibrary;
  // Inside this test EN and ZH_TW mean flags of the library, so languages are written with
  // ELangType. Code 1 gives ZH_TW where that is shipped, but the fallback JA where only EN is.
  // Code 0 gives EN although the fallback is KO.
  const struct {
    int code;
    LocalELangLibrary library;
    ELangType otherwise, expected;
  } cases[] = {
      {10, kShipped, ELangType::EN, ELangType::KO}, {1, ZH_TW | EN, ELangType::EN, ELangType::ZH_TW},
      {1, EN, ELangType::JA, ELangType::JA},        {8, kShipped, ELangType::JA, ELangType::JA},
      {3, kShipped, ELangType::EN, ELangType::EN},  {0, kShipped, ELangType::KO, ELangType::EN},
  };
  for (const auto& c : cases) {
    LangModule::systemLanguage = [&c] { return c.code; };
    EXPECT_EQ(LangModule::GetAPPLangType(c.library, c.otherwise), c.expected) << "code " << c.code;
  }
  // A damaged choice counts for nothing.
  engine::Prefs().SetInt("ELangType", 77);
  LangModule::systemLanguage = [] { return 11; };
  EXPECT_EQ(LangModule::GetAPPLangType(kShipped, ELangType::EN), ELangType::JA);
}

}  // namespace
}  // namespace GameFrame
