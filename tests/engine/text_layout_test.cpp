/*
 * Measures laid out texts: the width of digits, shrinking and breaking, tags, carets and the place
 * in a box. Most tests need no window and read sizes and line counts from TextLayout; the last one
 * draws a letter and looks for its pixels. Size 100 is used for many of them, so that widths can
 * be read as hundredths of the text size.
 */
#include "engine/render/text_layout.h"

#include "render_picture.h"

using engine::Box;
using engine::Fonts;
using engine::HorizontalAlign;
using engine::TextBox;
using engine::TextLayout;
using engine::TextStyle;
using engine::VerticalAlign;

namespace {

TextStyle Size(float size) {
  TextStyle style;
  style.size = size;
  return style;
}

// Laid out without any limits, so nothing shrinks or breaks and the natural width comes out.
float Width(const char* text, const TextStyle& style = Size(100)) {
  return TextLayout(text, style, {}).Size().x;
}

}  // namespace

TEST(TextLayout, DigitsStandInCellsWithGapsBeforeThousands) {
  EXPECT_FLOAT_EQ(Width("8888"), 4 * 58);
  // A cell is 58 wide and a gap 20, and the gap starts at five digits: 5 * 58 + 20 = 310. Seven
  // digits have two gaps, and a 1 takes a narrower cell of 46.
  EXPECT_FLOAT_EQ(Width("88888"), 5 * 58 + 20);
  EXPECT_FLOAT_EQ(Width("8888888"), 7 * 58 + 40);
  EXPECT_FLOAT_EQ(Width("1881"), 2 * 58 + 2 * 46);
  // A slash keeps the digits in their cells and adds its own width.
  EXPECT_FLOAT_EQ(Width("90/90") - Width("/"), 4 * 58);
  EXPECT_NE(Width("8888 x"), Width("8888 y"));  // a letter among them: an ordinary text
  TextStyle plain = Size(100);
  plain.digitCells = false;
  EXPECT_NE(Width("8888", plain), 4 * 58);
}

TEST(TextLayout, TooWideTextsShrinkFirstAndBreakOnlyThen) {
  const TextStyle style = Size(40);
  const float whole = Width("Play the moonlight", style);
  struct Case {
    float room;
    bool wrap;
    int lines;
    float scale;
  };
  // Without wrapping, 0.9 of the room is met by shrinking alone. For 0.7 the text would have to go
  // below 0.8, so it stops there and breaks into two lines. With wrapping it breaks at full size
  // at once.
  for (const Case& c : {Case{whole + 1, false, 1, 1},
                        {whole * 0.9f, false, 1, 0.9f},
                        {whole * 0.7f, false, 2, 0.8f},
                        {whole * 0.9f, true, 2, 1}}) {
    const TextLayout layout("Play the moonlight", style, {.width = c.room, .wrap = c.wrap});
    EXPECT_EQ(layout.LineCount(), c.lines) << c.room;
    EXPECT_NEAR(layout.Scale(), c.scale, 0.01f) << c.room;
    EXPECT_LE(layout.Size().x, c.room * 1.01f) << c.room;
  }
  // Wrapping texts that are too high for their box shrink as well.
  const TextLayout high("Play the moonlight and gather the stars", style,
                        {.width = 400, .height = 100, .wrap = true});
  EXPECT_LT(high.Scale(), 1);
}

TEST(TextLayout, LinesBreakWhereReadersOfEachLanguageExpectIt) {
  const auto lines = [](const char* text, float width) {
    // A shrink of 1 forbids smaller letters, so the count depends on breaking alone.
    return TextLayout(text, Size(100), {.width = width, .wrap = true, .shrink = 1}).LineCount();
  };
  // Each sign is 100 wide, so four fit into 410 and eight need two lines.
  EXPECT_EQ(lines("每周任务每周任务", 410), 2);
  EXPECT_EQ(lines("每周任务，每周任", 410), 3);  // no line starts with a comma: 每周任 / 务，每周 / 任
  EXPECT_EQ(lines("a\nb\n\nc", 410), 4);
  EXPECT_EQ(lines("Donaudampfschifffahrt", 800), 2);  // longer than the line: breaks where it must
  // An empty text still has a line, as has the empty one between two breaks above.
  EXPECT_EQ(lines("", 410), 1);
}

TEST(TextLayout, RichTextHidesItsTagsAndLeavesUnknownOnesAlone) {
  TextStyle rich = Size(50);
  rich.rich = true;
  EXPECT_FLOAT_EQ(Width("<color=#FF0000>Gold</color> rain", rich), Width("Gold rain", rich));
  EXPECT_GT(Width("<size=100>Gold</size>", rich), Width("Gold", rich) * 1.9f);
  // A "<" that opens no known tag stays visible, and so does a tag like <i> that is not supported.
  // In a plain style even <b> is just letters.
  EXPECT_GT(Width("a <3 b", rich), Width("a  b", rich));
  EXPECT_GT(Width("<i>x", rich), Width("x", rich));
  EXPECT_GT(Width("<b>x", Size(50)), Width("x", Size(50)));
}

TEST(TextLayout, CaretsFollowTheLettersAndBadTextIsHarmless) {
  const TextLayout layout("你a", Size(100), {});
  EXPECT_FLOAT_EQ(layout.CaretX(0), 0);
  // Carets count letters, not bytes: the first sign takes three bytes but is one step. An index
  // past the end stays at the end.
  EXPECT_NEAR(layout.CaretX(1), 100, 1);
  EXPECT_FLOAT_EQ(layout.CaretX(2), layout.Size().x);
  EXPECT_FLOAT_EQ(layout.CaretX(99), layout.Size().x);
  EXPECT_FLOAT_EQ(TextLayout("", Size(100), {.width = 200, .horizontal = HorizontalAlign::Center}).CaretX(0),
                  100);
  // A sign that is cut short and a byte that UTF-8 does not allow must neither stop the layout nor
  // swallow the rest.
  EXPECT_GT(Width("\xE4\xBD \xFF ok"), 0);
}

TEST(TextLayout, LettersChangeTheirShapeWithTheLanguage) {
  const int before = Fonts::Version();
  Fonts::SetLanguage("ja");
  EXPECT_GT(Fonts::Version(), before);
  const int japanese = Fonts::Version();
  // Setting the same language again must not raise the version, or whatever was built for it would
  // look outdated.
  Fonts::SetLanguage("ja");
  EXPECT_EQ(Fonts::Version(), japanese);
  // Fonts are shared by the tests and nothing resets them here, so the language is set once more
  // at the end.
  Fonts::SetLanguage("zh_cn");
}

// Capitals stand in the middle of their box, at every place that a box can hold them.
TEST_F(PictureTest, TextsStandWhereTheirBoxSays) {
  const auto rows = [&](VerticalAlign vertical, HorizontalAlign horizontal) {
    const TextLayout text("H", Size(60),
                          {.width = 200, .height = 200, .horizontal = horizontal, .vertical = vertical});
    Draw([&](engine::Painter& painter) { painter.Text(text, {0, 200}, {}); });
    // Used as edges, not as a size: width and height hold the greatest x and y. It starts inside
    // out, so the first inked pixel sets all four.
    Box ink{200, 200, 0, 0};
    for (int y = 0; y < kSize; ++y)
      for (int x = 0; x < kSize; ++x)
        if (At(x, y)[0] > 127) {
          ink.x = std::min<float>(ink.x, x), ink.width = std::max<float>(ink.width, x);
          ink.y = std::min<float>(ink.y, y), ink.height = std::max<float>(ink.height, y);
        }
    return ink;
  };
  const Box middle = rows(VerticalAlign::Middle, HorizontalAlign::Center);
  // The middle of the pixels 0 to 199 is 99.5. Rows count upwards, so a text at the top has a high
  // y.
  EXPECT_NEAR((middle.y + middle.height) / 2, 99.5f, 1);
  EXPECT_NEAR((middle.x + middle.width) / 2, 99.5f, 1);
  EXPECT_NEAR(middle.height - middle.y, 0.7f * 60, 2);
  EXPECT_GT(rows(VerticalAlign::Top, HorizontalAlign::Left).y, 130);
  EXPECT_LT(rows(VerticalAlign::Bottom, HorizontalAlign::Right).height, 70);
}
