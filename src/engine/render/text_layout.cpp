/*
 * Turns a text into placed letters and caret positions. ReadSigns decodes characters and rich tags
 * into signs with unscaled advances, SetInCells may then even out digits, and Fit chooses the
 * scale and the line breaks. The constructor finally walks the lines and writes letters and
 * carets. Until then all widths are at full size, so the box is divided by the scale rather than
 * each sign multiplied. Signs keep their index throughout, blanks and line feeds included, because
 * carets are counted by it.
 */
#include "engine/render/text_layout.h"

#include <algorithm>
#include <cmath>

#include "engine/base/utf8.h"
#include "engine/render/text_data.h"

namespace engine {
namespace {

constexpr float kDigitCell = 0.58f, kOneCell = 0.46f, kThousandsGap = 0.2f;
constexpr float kCapitalsMiddle = 0.35f;  // the baseline lies so much of the size below the middle

// One character with its looks, before it has a place.
struct Sign {
  char32_t letter = 0;
  GlyphRef glyph;
  float size = 0;
  float advance = 0;  // units, at full size
  float shift = 0;    // from the pen to where the glyph starts
  int number = 0;
  bool colored = false;
  Color color;
};

struct Line {
  size_t first = 0, end = 0;  // without the blanks at its end
  float width = 0, size = 0;  // unscaled; the largest letter
};

// <b>, <color=#RRGGBB>, <size=N> and their ends.
class RichState {
 public:
  explicit RichState(const TextStyle& style) : stack_{{style.bold, false, {}, style.size}} {}
  const auto& Top() const { return stack_.back(); }

  // True when the text begins with a known tag, which is taken off.
  bool Take(std::string_view& text) {
    const size_t end = text.find('>');
    if (text[0] != '<' || end == std::string_view::npos) return false;
    const std::string_view tag = text.substr(1, end - 1);
    if (tag == "/b" || tag == "/color" || tag == "/size") {
      // An end tag takes off the latest look, whichever tag opened it. The lowest look, that of
      // the style, stays, so a surplus end tag changes nothing but is still swallowed.
      if (stack_.size() > 1) stack_.pop_back();
    } else {
      // Starts from the current look, so nested tags add up. An unknown tag leaves the text
      // untouched, and its "<" is then read as an ordinary letter.
      Look look = stack_.back();
      if (tag == "b")
        look.bold = true;
      else if (tag.starts_with("color="))
        look.colored = true, look.color = Color::Hex(tag.substr(6));
      else if (tag.starts_with("size="))
        look.size = std::clamp(std::atof(std::string(tag.substr(5)).c_str()), 1., 999.);
      else
        return false;
      stack_.push_back(look);
    }
    text.remove_prefix(end + 1);
    return true;
  }

 private:
  struct Look {
    bool bold, colored;
    Color color;
    float size;
  };
  std::vector<Look> stack_;
};

std::vector<Sign> ReadSigns(std::string_view text, const TextStyle& style) {
  std::vector<Sign> signs;
  RichState rich(style);
  while (!text.empty()) {
    if (style.rich && rich.Take(text)) continue;
    const auto& look = rich.Top();
    Sign sign;
    sign.letter = utf8::Take(text);
    sign.number = static_cast<int>(signs.size());
    sign.size = look.size;
    sign.colored = look.colored;
    sign.color = look.color;
    // Control characters such as a line feed get neither glyph nor advance, yet remain in the list
    // for breaking and for carets.
    if (sign.letter >= 0x20) {
      sign.glyph = Glyphs::Find(sign.letter, look.bold);
      sign.advance = Glyphs::Advance(sign.glyph) * sign.size;
      // Kerning belongs to a pair within one face; it is added to the advance of the earlier
      // letter, which decides where this one starts.
      if (!signs.empty() && signs.back().glyph.face == sign.glyph.face)
        signs.back().advance +=
            Glyphs::Kerning(sign.glyph.face, signs.back().letter, sign.letter) * sign.size;
    }
    signs.push_back(sign);
  }
  return signs;
}

bool IsDigit(char32_t letter) {
  return letter >= U'0' && letter <= U'9';
}

// Counters must not dance: their digits stand in cells of one width, and thousands apart.
void SetInCells(std::vector<Sign>& signs) {
  constexpr std::u32string_view kSigns = U" .,:%/+\u00D7x-";
  bool anyDigit = false;
  for (const Sign& sign : signs) {
    // Returns before anything is changed, so a text with a single other character, a line feed
    // included, keeps its natural spacing.
    if (!IsDigit(sign.letter) && kSigns.find(sign.letter) == std::u32string_view::npos) return;
    anyDigit |= IsDigit(sign.letter);
  }
  if (!anyDigit) return;
  for (size_t start = 0; start < signs.size(); ++start) {
    size_t end = start;
    while (end < signs.size() && IsDigit(signs[end].letter)) ++end;
    for (size_t i = start; i < end; ++i) {
      Sign& sign = signs[i];
      const float cell = (sign.letter == U'1' ? kOneCell : kDigitCell) * sign.size;
      // Counted from the end of the run of digits: 12345 gets a gap before the 3, 1234567 before
      // the 2 and the 5. Runs of four digits or fewer get none.
      const float gap = end - start >= 5 && i > start && (end - i) % 3 == 0 ? kThousandsGap * sign.size : 0;
      // Puts the middle of the ink in the middle of the cell, which begins after the gap. The
      // advance is then replaced, along with any kerning in it.
      sign.shift = gap + cell / 2 - Glyphs::InkMiddle(sign.glyph) * sign.size;
      sign.advance = gap + cell;
    }
    start = end;
  }
}

bool IsWide(char32_t c) {
  return (c >= 0x2E80 && c < 0xAC00) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFE7);
}

// Chinese and Japanese break between any two letters, but no line starts with a closing sign or ends with an
// opening one; Korean and Latin break at blanks.
bool MayBreakBefore(const std::vector<Sign>& signs, size_t i) {
  constexpr std::u32string_view kNeverFirst =
      U"、。，．・：；？！）」』】〉》〕］｝ーぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮ々…‥,.!?:;)%";
  constexpr std::u32string_view kNeverLast = U"（「『【〈《〔［｛(";
  const char32_t before = signs[i - 1].letter, after = signs[i].letter;
  // Within a run of blanks there is no break; it comes after the last one, so the blanks stay at
  // the end of the upper line.
  if (before == U' ') return after != U' ';
  if (!IsWide(before) && !IsWide(after)) return false;
  return after != U' ' && kNeverFirst.find(after) == std::u32string_view::npos &&
         kNeverLast.find(before) == std::u32string_view::npos;
}

Line MakeLine(const std::vector<Sign>& signs, size_t first, size_t end, float emptySize) {
  while (end > first && (signs[end - 1].letter == U' ' || signs[end - 1].letter == U'\n')) --end;
  // A line without letters takes the size of the style, so that it still has a height.
  Line line{first, end, 0, end > first ? 0 : emptySize};
  for (size_t i = first; i < end; ++i)
    line.width += signs[i].advance, line.size = std::max(line.size, signs[i].size);
  return line;
}

// Fills each line as far as it goes; `chance` is the last place where it may break. With letters
// of 10 and `most` 45, "aa bbb" grows too wide at the second b and breaks before the first. A text
// that ends with a line feed gets an empty last line.
std::vector<Line> BreakLines(const std::vector<Sign>& signs, float most, float emptySize) {
  std::vector<Line> lines;
  size_t first = 0, chance = 0;
  float width = 0;
  for (size_t i = 0; i < signs.size(); ++i) {
    if (i > first && MayBreakBefore(signs, i)) chance = i;
    width += signs[i].advance;
    if (signs[i].letter == U'\n') {
      lines.push_back(MakeLine(signs, first, i + 1, emptySize));
      first = chance = i + 1;
      width = 0;
    } else if (width > most && i > first && signs[i].letter != U' ') {
      const size_t end = chance > first ? chance : i;  // a word longer than the line breaks where it must
      lines.push_back(MakeLine(signs, first, end, emptySize));
      first = chance = end;
      width = 0;
      // The signs from the break up to this one already belong to the new line, so their widths
      // are added up again.
      for (size_t k = first; k <= i; ++k) width += signs[k].advance;
    }
  }
  lines.push_back(MakeLine(signs, first, signs.size(), emptySize));
  return lines;
}

float WidthOf(const std::vector<Line>& lines) {
  float width = 0;
  for (const Line& line : lines) width = std::max(width, line.width);
  return width;
}

float HeightOf(const std::vector<Line>& lines, float lineHeight) {
  float height = 0;
  for (const Line& line : lines) height += line.size * lineHeight;
  return height;
}

// Smaller first, down to the least share; more lines only then. Texts that wrap at once shrink for their
// height.
std::vector<Line> Fit(const std::vector<Sign>& signs, const TextStyle& style, const TextBox& box,
                      float& scale) {
  constexpr float kEndless = 1e9f, kTolerance = 1.001f;
  std::vector<Line> lines = BreakLines(signs, kEndless, style.size);
  const float width = WidthOf(lines), least = std::clamp(box.shrink, 0.05f, 1.f);
  scale = 1;
  if (box.width <= 0 || width <= box.width * kTolerance) return lines;
  if (!box.wrap) {
    // With a box of 100 and a least share of 0.8, a text of 125 just fits at 0.8. One of 200 stays
    // at 0.8 and is broken at 125 unscaled units.
    scale = std::max(least, box.width / width);
    if (width * scale <= box.width * kTolerance) return lines;
    return BreakLines(signs, box.width * kTolerance / scale, style.size);
  }
  // Breaks anew at each step, since smaller letters fit more to a line. The scale ends exactly at
  // `least`, which ends the loop even if the text is still too high.
  for (;; scale = std::max(least, scale - 0.05f)) {
    lines = BreakLines(signs, box.width * kTolerance / scale, style.size);
    const bool fits = box.height <= 0 || HeightOf(lines, style.lineHeight) * scale <= box.height * kTolerance;
    if (fits || scale <= least) return lines;
  }
}

}  // namespace

TextLayout::TextLayout(std::string_view text, const TextStyle& style, const TextBox& box)
    : data_(std::make_unique<Data>()) {
  data_->style = style;
  std::vector<Sign> signs = ReadSigns(text, style);
  // Must come before Fit, which measures with the advances changed here.
  if (style.digitCells) SetInCells(signs);
  const std::vector<Line> lines = Fit(signs, style, box, scale_);
  lines_ = static_cast<int>(lines.size());
  size_ = Vec2(WidthOf(lines), HeightOf(lines, style.lineHeight)) * scale_;

  // y points up from the box's upper edge: a text of 40 in a box of 100 starts at -30 in the
  // middle and at -60 at the bottom. A higher text starts above the box.
  float top = 0;
  if (box.vertical == VerticalAlign::Middle) top = (size_.y - box.height) / 2;
  if (box.vertical == VerticalAlign::Bottom) top = size_.y - box.height;
  data_->letters.reserve(signs.size());
  data_->carets.assign(signs.size() + 1, 0);
  for (const Line& line : lines) {
    // Negative when the line is wider than the box. With a width of 0, a centred line lies around
    // x = 0 and a right-aligned one ends there.
    const float room = box.width - line.width * scale_;
    float x = box.horizontal == HorizontalAlign::Left     ? 0
              : box.horizontal == HorizontalAlign::Center ? room / 2
                                                          : room;
    const float height = line.size * style.lineHeight * scale_;
    // For size 100, line height 1.4 and scale 1, the first baseline lies at -70 - 35 = -105 from
    // `top`.
    const float baseline = top - height / 2 - kCapitalsMiddle * line.size * scale_;
    // Goes on over the blanks cut from the line's end, up to the next line: they draw nothing but
    // need carets.
    const size_t next = &line == &lines.back() ? signs.size() : (&line + 1)->first;
    for (size_t i = line.first; i < next; ++i) {
      const Sign& sign = signs[i];
      data_->carets[i] = x;
      if (i < line.end && sign.glyph.face >= 0 && sign.letter != U' ')
        data_->letters.push_back({sign.glyph,
                                  {x + sign.shift * scale_, baseline},
                                  sign.size * scale_,
                                  sign.number,
                                  sign.colored,
                                  sign.color});
      x += sign.advance * scale_;
      // At a line break the next line overwrites this value, so the caret there stands at the
      // start of the lower line.
      data_->carets[i + 1] = x;
    }
    top -= height;
  }
  // Without signs the loop above never sets the one caret.
  if (signs.empty() && box.horizontal != HorizontalAlign::Left)
    data_->carets[0] = box.horizontal == HorizontalAlign::Center ? box.width / 2 : box.width;
}

// Defined here because the header only declares Data, and unique_ptr needs the whole type to
// delete it.
TextLayout::~TextLayout() = default;

float TextLayout::CaretX(int character) const {
  // Numbers out of range give the first or the last caret; there is at least one.
  return data_->carets[std::clamp<size_t>(std::max(character, 0), 0, data_->carets.size() - 1)];
}

}  // namespace engine
