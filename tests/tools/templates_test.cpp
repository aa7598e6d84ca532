/*
 * Follows a template on its way to a finished screen: FillIn works out the expressions in braces,
 * TemplateCompiler expands fragments, styles and translations, and CheckParts compares the
 * resulting XML with the parts that C++ classes declare. The Templates fixture gives each test a
 * folder of its own for screens, fragments and headers. Slips gather in its two Problems lists, so
 * a test compiles first and reads them afterwards. The last test sends the real screens through
 * the same steps.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "pack/parts_check.h"
#include "pack/program.h"
#include "pack/templates/compiler.h"

namespace pack {
namespace {

using testing::HasSubstr;
using testing::Not;
namespace fs = std::filesystem;

const fs::path kContent = fs::path(KEYLIGHT_TEST_DATA) / "../../content";

TEST(Expression, CalculatesWhatFragmentsNeed) {
  // Arguments are texts that become numbers where a calculation needs them. An empty one counts as
  // false, so !icon holds.
  const Variables arguments{{"h", "112"}, {"kind", "glass"}, {"icon", ""}, {"label", "{0} left. 1.50"}};
  // Results are rounded to two decimals: 0 - 112 / 3 gives -37.33. In the round case 112 / 5 - 4
  // is 18.4, which becomes 18. The label keeps its "{0}" and its "1.50", so a value put in is
  // neither filled in again nor rewritten as a number.
  const std::pair<const char*, const char*> cases[] = {
      {"btn_{kind}", "btn_glass"},
      {"{h * 0.46}", "51.52"},
      {"0 {0 - h / 3} 8", "0 -37.33 8"},
      {"{h >= 112 ? 44 : h >= 84 ? 36 : 28}", "44"},
      {"{kind == 'glass' || kind == 'price' ? 0 : 1}", "0"},
      {"{!icon && max(2, h / 7) == 16}", "1"},
      {"{round(h / 5 - (3 - 1) * 2)}", "18"},
      {"{label}", "{0} left. 1.50"},  // texts with places for values stay as they are
  };
  for (const auto& [text, value] : cases) EXPECT_EQ(FillIn(text, arguments), value) << text;
  // In order: an unknown name, a missing operand, a text in a product, an open brace and an
  // unknown function. Each must throw rather than leave a half-filled text.
  for (const char* wrong : {"{width}", "{h +}", "{kind * 2}", "{h", "{sin(h)}"})
    EXPECT_THROW(FillIn(wrong, arguments), std::runtime_error) << wrong;
}

class Templates : public testing::Test {
 protected:
  void SetUp() override {
    std::string name = (fs::temp_directory_path() / "templates-XXXXXX").string();
    folder_ = mkdtemp(name.data());
  }
  void TearDown() override { fs::remove_all(folder_); }

  fs::path Write(const std::string& name, const std::string& text) const {
    std::ofstream(folder_ / name) << text;
    return folder_ / name;
  }
  std::string Compile(const std::string& text) {
    // The test's folder is also the fragment folder, so whatever Write puts there can be included
    // by its name without the extension. "Play" is the only text with a translation.
    return TemplateCompiler(kit_, Style(kContent / "style", problems_), folder_, {{"Play", "Screen.Play"}},
                            problems_, untranslated_)
        .Compile(Write("Screen.xml", text))
        .xml;
  }

  fs::path folder_;
  // The real art, which is why the short name "dot" comes out as "PublicBtn/dot".
  Kit kit_{kContent / "art"};
  Problems problems_, untranslated_;
};

TEST_F(Templates, FragmentsTakeArgumentsAttributesAndChildren) {
  // Attributes of the root are the defaults of the arguments, and w and h come from the box. A box
  // of 5 6 100 20 makes {w / 2} {h} into 50 20.
  Write("plate.xml",
        R"(<Fragment box="0 0 80 40" label="" color="{label ? 'gold' : 'text'}">
             <Node>
               <Text if="{label}" text="{label}" color="{color}" box="0 0 {w / 2} {h}"/>
               <Node name="inside" slot="true"/>
             </Node>
           </Fragment>)");
  // The first Include has a label, so its colour is gold, and its child moves into the slot. The
  // second has none: its Text is dropped by the empty "if" and the default box remains. The
  // attributes "if" and "slot" don't reach the result.
  EXPECT_EQ(Compile(R"(<Node>
      <Include src="plate" part="first" box="5 6 100 20" label="A"><Image sprite="dot"/></Include>
      <Include src="plate"/>
    </Node>)"),
            R"(<Node><Node part="first" box="5 6 100 20">)"
            R"(<Text text="A" color="FFCF6B" box="0 0 50 20"/>)"
            R"(<Node name="inside"><Image sprite="PublicBtn/dot"/></Node></Node>)"
            R"(<Node box="0 0 80 40"><Node name="inside"/></Node></Node>)");
  EXPECT_EQ(problems_.ToText(), "");
}

TEST_F(Templates, SlipsAreReportedWithTheirLineAndWhatIsExpected) {
  // A fragment that includes itself must end in a message, not in endless expansion.
  Write("loop.xml", "<Fragment>\n<Include src=\"loop\"/>\n</Fragment>");
  Compile(R"(<Node scope="true">
    <Image sprite="btn_primry"/>
    <Txt text="A"/>
    <Text text="A" colour="gold"/>
    <Text text="A" color="golden"/>
    <Text text="A" style="huge"/>
    <Include src="nothing"/>
    <Node part="a"/><Node scope="true"><Node part="a"/></Node><Node part="a"/>
    <Include src="loop"/>
  </Node>)");
  const std::string told = problems_.ToText();
  for (const char* line :
       {"Screen.xml:2: there is no sprite \"btn_primry\"", "Screen.xml:3: <Txt> is unknown, expected <Text>",
        "Screen.xml:4: <Text> has no attribute \"colour\", expected \"color\"",
        "Screen.xml:5: color: \"golden\" is no colour", "Screen.xml:6: there is no text style \"huge\"",
        "Screen.xml:7: there is no fragment \"nothing\"", "Screen.xml:8: there is a part \"a\" already",
        "\"loop\" includes itself"})
    EXPECT_THAT(told, HasSubstr(line));
}

TEST_F(Templates, TextsWithoutATranslationAreTold) {
  Write("label.xml", R"(<Fragment label=""><Text text="{label}"/></Fragment>)");
  // "Play" receives its key, and "12 / {0}" is left alone without a message. An empty key marks a
  // text that needs no translation, directly or through a fragment, and is not written out.
  EXPECT_EQ(Compile(R"(<Node>
    <Text text="Play"/><Text text="12 / {0}"/>
    <Text text="Mira" key=""/><Include src="label" label="Clair de Lune" key=""/>
    <Text text="Stop"/>
    <Include src="label" label="Go on"/>
  </Node>)"),
            R"(<Node><Text text="Play" key="Screen.Play"/><Text text="12 / {0}"/><Text text="Mira"/>)"
            R"(<Text text="Clair de Lune"/><Text text="Stop"/><Text text="Go on"/></Node>)");
  const std::string told = untranslated_.ToText();
  EXPECT_THAT(told, HasSubstr("Screen.xml:4: no translation for \"Stop\""));
  EXPECT_THAT(told, HasSubstr("no translation for \"Go on\""));
  EXPECT_THAT(told, HasSubstr("Screen.xml:5)"));
  // Each message ends with a line break, so two of them prove that the texts before "Stop" were
  // not told.
  EXPECT_EQ(std::count(told.begin(), told.end(), '\n'), 2);
}

TEST_F(Templates, PartsAreHeldAgainstTheCode) {
  // Covers what the reader of headers must cope with: a part inherited from Base, a declaration
  // broken over two lines, and an ObjectPart whose third argument lets it be absent. The "Main" of
  // GF_SCREEN returns in the path UI/Main/ShopUI below.
  Write("shop.h", R"(
    class Base : public GameFrame::BaseUI {
      GameFrame::Part<engine::Button> btnBack{this, "btnBack"};
    };
    class ShopUI : public Base {
      GF_SCREEN(ShopUI, "Main")
      GameFrame::Part<engine::Text> textPrice{this,
                                              "textPrice"};
      GameFrame::Part<engine::CanvasGroup> objInfo{this, "objInfo"};
      GameFrame::ObjectPart objList{this, "objList", true};
    };
    class ShopItem : public GameFrame::BaseItem {
      GameFrame::Part<engine::Image> imgIcon{this, "imgIcon"};
    };)");
  const DeclaredParts declared(folder_);
  auto check = [&](const std::string& path, const std::string& xml) {
    Problems problems;
    CheckParts(declared, path, xml, "Shop.xml", problems);
    return problems.ToText();
  };
  // A Node with alpha passes as a CanvasGroup; the same Node without it is refused further down.
  // The scoped part "ShopItem" is compared with the class of that name.
  EXPECT_EQ(check("UI/Main/ShopUI",
                  R"(<Node><Button part="btnBack"/><Text part="textPrice"/><Node part="objInfo" alpha="1"/>
                   <Node part="ShopItem" scope="true"><Image part="imgIcon"/></Node></Node>)"),
            "");
  const std::string told = check("UI/Main/ShopUI", R"(<Node><Text part="textprice"/><Node part="objInfo"/>
                   <Node part="ShopItem" scope="true"><Text part="imgIcon"/></Node></Node>)");
  EXPECT_THAT(told, HasSubstr("no part \"btnBack\", a Button"));
  EXPECT_THAT(told, HasSubstr("no part \"textPrice\", a Text, is it \"textprice\"?"));
  EXPECT_THAT(told, HasSubstr("\"objInfo\" is a <Node>, expected a CanvasGroup"));
  EXPECT_THAT(told, HasSubstr("ShopItem: \"imgIcon\" is a <Text>, expected a Image"));
  // The list is missing from this screen too, but its declaration allows that.
  EXPECT_THAT(told, Not(HasSubstr("objList")));
}

TEST(Content, ScreensHaveThePartsThatTheirClassesDeclare) {
  Problems problems, untranslated;
  const Kit kit(kContent / "art");
  // Without translations the texts may land in untranslated, which is not examined here. Style,
  // compiler and part check share problems, so a slip in any of them fails the test.
  TemplateCompiler compiler(kit, Style(kContent / "style", problems), kContent / "fragments", {}, problems,
                            untranslated);
  const DeclaredParts declared(kContent / "../src");
  const fs::path screens = kContent / "screens";
  for (const fs::path& file : FilesBelow(screens, ".xml")) {
    // A file Main/ShopUI.xml below the screens becomes UI/Main/ShopUI. The check gets the compiled
    // XML, because parts may come from fragments.
    const std::string path = "UI/" + fs::relative(file, screens).replace_extension().generic_string();
    CheckParts(declared, path, compiler.Compile(file).xml, file, problems);
  }
  EXPECT_EQ(problems.ToText(), "");
}

}  // namespace
}  // namespace pack
