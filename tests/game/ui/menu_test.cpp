/*
 * Checks the search for songs by Chinese text, the trimming of blanks and the place of the
 * information panel. The songs and the label hold only keys; their words lie in the language
 * module, which has to be filled and switched to Chinese before a search can match them.
 */
#include <gtest/gtest.h>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/music_tables.h"
#include "game/ui/common/tip_ui.h"
#include "game/ui/mainmenu/songs/song_search.h"

namespace {

using namespace Proj_Pvlo;

// Four songs with Chinese titles; "安静" is the label of the last one.
class SongSearchTest : public testing::Test {
 protected:
  SongSearchTest() {
    GameFrame::OrderedMap<std::string, GameFrame::LangData> texts;
    // Hands back the key, so one call both stores the words and fills the field that refers to
    // them.
    const auto text = [&](const std::string& key, const std::string& chinese) {
      GameFrame::LangData row;
      row.id = key;
      row.zh_cn = chinese;
      texts.Add(key, row);
      return key;
    };
    const auto song = [&](int id, const std::string& title, const std::string& author) {
      songs_[id].id = id;
      songs_[id].title = text("t" + std::to_string(id), title);
      songs_[id].author = text("a" + std::to_string(id), author);
    };
    song(0, "致爱丽丝", "贝多芬");
    song(1, "安静的夜", "民歌");
    song(2, "民歌集", "贝多芬第二");
    song(3, "月光", "德彪西");
    auto& tags = MusicTables::Instance().dicMusicTag;
    tags.Clear();
    tags[20].name = text("calm", "安静");
    auto* lang = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
    lang->SetLangData(std::move(texts));
    lang->SwitchLang(GameFrame::ELangType::ZH_CN);
  }
  // The table belongs to a shared instance, so the label would otherwise stay for later tests.
  ~SongSearchTest() override { MusicTables::Instance().dicMusicTag.Clear(); }

  std::vector<int> Find(const std::string& text) const {
    std::vector<int> ids;
    const UI::SongList all{&songs_[0], &songs_[1], &songs_[2], &songs_[3]};
    for (const MusicConfig* song :
         UI::SearchSongs(all, text, [](int id) { return id == 3 ? std::vector{20} : std::vector<int>(); }))
      ids.push_back(song->id);
    return ids;
  }

 private:
  MusicConfig songs_[4];
};

TEST_F(SongSearchTest, PutsComposersBeforeLabelsBeforePartsOfNames) {
  // "安静" finds song 3 by its label and then song 1, whose title only contains it. "民歌" is the
  // whole author of song 1 but just a part of the title of song 2.
  const struct {
    const char* text;
    std::vector<int> found;
  } cases[] = {{"贝多芬", {0, 2}}, {"民歌", {1, 2}}, {"安静", {3, 1}}, {"丽", {0}}, {"肖邦", {}}};
  for (const auto& one : cases) EXPECT_EQ(Find(one.text), one.found) << one.text;
}

TEST(SongSearch, IgnoresBlanksAtTheEndsOnly) {
  // The wide blank U+3000 goes as well as the plain one, while the blank between the words stays.
  EXPECT_EQ(UI::Trimmed(" \u3000月光 曲\u3000 "), "月光 曲");
  EXPECT_EQ(UI::Trimmed("\u3000 "), "");
}

// On a screen of 1920 x 1080 with a panel of 500 x 300.
TEST(ItemInformation, StaysOnTheScreenBesideTheFinger) {
  // The origin is the middle of the screen and the corner is the panel's upper right one. At x =
  // -500 a panel on the left would reach -1050, beyond the edge at -960, so it spans -450 to 50. A
  // top of -240 puts the lower edge at -540.
  const struct {
    engine::Vec2 finger, corner;
  } cases[] = {{{0, 0}, {-50, 0}},         // to its left
               {{-500, 0}, {50, 0}},       // no room there: to its right
               {{0, -400}, {-50, -240}}};  // raised until its lower edge shows
  for (const auto& one : cases)
    EXPECT_EQ(UI::TipUI::PanelPlace(one.finger, {500, 300}, {1920, 1080}), one.corner);
}

}  // namespace
