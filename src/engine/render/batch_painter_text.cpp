/*
 * Draws laid-out text as textured quads, one for each letter or several where a gradient crosses
 * it. Text finds where the text lands in pixels and how large, lets Follow choose the scale that
 * letter pictures are made for, and runs Letters for shadow, outline and fill in that order, so
 * that the later lies on top. Letters gathers quads in scratch_ and flushes them through AddQuads
 * whenever the glyph page changes or room runs short. Follow keeps its memory between frames in
 * the layout's own data.
 */
#include <algorithm>
#include <cmath>
#include <cstdint>

#include "engine/render/batch_painter.h"
#include "engine/render/text_data.h"
#include "engine/time/game_time.h"

namespace engine {
namespace {

// The gradient of a line runs from above its capitals to just below the baseline, in shares of the size.
constexpr float kGradientTop = 0.74f, kGradientBottom = -0.04f;
constexpr float kSmallText = 40;  // pixels; below, letters stand at quarters of a pixel, above at whole ones

// Stops must be sorted by place and there must be at least one. Outside them the end colours hold;
// between 0.2 and 0.6, a t of 0.3 mixes a quarter of the way. The divisor is positive because the
// next stop lies beyond t.
Color GradientAt(const std::vector<TextStyle::GradientStop>& stops, float t) {
  size_t next = 0;
  while (next < stops.size() && stops[next].place <= t) ++next;
  if (next == 0) return stops.front().color;
  if (next == stops.size()) return stops.back().color;
  const auto &above = stops[next - 1], &below = stops[next];
  return Mix(above.color, below.color, (t - above.place) / (below.place - above.place));
}

// Pixels a unit for which letters are made. A text that grows or shrinks from frame to frame keeps its
// letters until it rests; moving ones don't jump from pixel to pixel.
struct Motion {
  float made;
  bool rests;
};
Motion Follow(const TextLayout::Data& text, float scale, Vec2 place) {
  const int64_t frame = GameTime().FrameCount();
  // A text not drawn in the frame before has nothing to compare with and counts as resting.
  const bool known = text.lastFrame == frame - 1;
  const bool grows = known && std::abs(scale - text.lastScale) > 1e-3f * scale;
  const bool moves = known && glm::length(place - text.lastPlace) > 0.01f;
  text.lastFrame = frame;
  text.lastScale = scale;
  text.lastPlace = place;
  const float ratio = text.madeScale > 0 ? scale / text.madeScale : 0;
  if (!grows)
    text.madeScale = scale;
  else if (ratio < 0.7f || ratio > 1.4f)
    text.madeScale = std::exp2(std::round(std::log2(scale) * 2) / 2);
  return {text.madeScale, !grows && !moves};
}

}  // namespace

struct BatchPainter::TextRun {
  const TextLayout::Data& text;
  Vec2 offset, place;  // of the box's corner: local, and in pixels
  const Paint& paint;
  float made;  // pixels a unit that letters are made for
  int shown;
  bool snaps;
};

void BatchPainter::Text(const TextLayout& layout, Vec2 offset, const Paint& paint, int shown) {
  const TextLayout::Data& text = layout.Get();
  if (text.letters.empty() || paint.tint.a * groupAlpha_ <= 0) return;
  const Vec4 origin = matrix_ * Vec4(offset, 0, 1);
  if (origin.w <= 0) return;
  const auto pixel = [&](const Vec4& p) { return (Vec2(p) / p.w * 0.5f + 0.5f) * picture_.size; };
  const Vec2 place = pixel(origin);
  const float scale = glm::length(pixel(matrix_ * Vec4(offset + Vec2(0, 1), 0, 1)) - place);
  if (scale < 1e-3f) return;
  // Called once for all layers, as it overwrites the last place and scale that it compares with.
  const Motion motion = Follow(text, scale, place);

  // Letters of an upright text at rest stand on whole pixels.
  const bool upright =
      std::abs(matrix_[0].y) + std::abs(matrix_[1].x) + std::abs(matrix_[0].w) + std::abs(matrix_[1].w) <
      1e-6f;
  const TextRun run{text, offset, place, paint, motion.made, shown, upright && motion.rests};
  if (text.style.shadow != Vec2(0)) Letters(run, TextLayer::Shadow);
  if (text.style.outline > 0) Letters(run, TextLayer::Outline);
  Letters(run, TextLayer::Fill);
}

void BatchPainter::Letters(const TextRun& run, TextLayer layer) {
  const TextStyle& style = run.text.style;
  const bool fill = layer == TextLayer::Fill;
  // Outline and shadow are at least as wide as the fill is fattened, so they don't vanish beneath
  // it.
  const float outline = (fill ? style.fat : std::max(style.outline, style.fat)) * run.made;
  const Vec2 moved = layer == TextLayer::Shadow ? Vec2(style.shadow.x, -style.shadow.y) : Vec2(0);
  const Color under = layer == TextLayer::Shadow ? style.shadowColor : style.outlineColor;
  const DeviceVertex underLook = Look(under.WithAlpha(under.a * run.paint.tint.a), run.paint);
  const std::shared_ptr<Texture>* page = nullptr;
  scratch_.clear();
  for (const auto& letter : run.text.letters) {
    // Relies on letters sorted by number; a negative shown means all of them.
    if (run.shown >= 0 && letter.number >= run.shown) break;
    Vec2 pen = run.offset + letter.pen + moved;
    int shift = 0;
    if (run.snaps) {
      Vec2 pixel = run.place + (letter.pen + moved) * run.made;
      const bool small = letter.size * run.made < kSmallText;
      // Counted in quarter pixels. A small letter at 10.3 gets 41 steps: its quad stands at pixel
      // 10 and its picture is made with shift 1. A large one gets 40 steps and shift 0.
      const float steps = small ? std::round(pixel.x * 4) : std::round(pixel.x) * 4;
      pixel = {std::floor(steps / 4), std::round(pixel.y)};
      shift = static_cast<int>(steps - pixel.x * 4);
      pen = run.offset + (pixel - run.place) / run.made;
    }
    const GlyphPicture& picture = Glyphs::Picture(letter.glyph, letter.size * run.made, outline, shift);
    if (!picture.page) continue;
    // Flushes from 240 of the 256 vertices on. At 236 there is still room for five quads, as many
    // as a gradient of four stops can need for one letter.
    if (page && (*page != picture.page || scratch_.size() >= kMostQuads * 4 - 16)) AddQuads(*page);
    page = &picture.page;
    const Vec2 low = pen + Vec2(picture.left, picture.top - picture.height) / run.made;
    const Box place{low.x, low.y, picture.width / run.made, picture.height / run.made};
    if (!fill)
      AddQuad(place, picture.uv, underLook, underLook);
    else if (letter.colored || style.gradient.size() < 2) {
      const DeviceVertex look =
          Look((letter.colored ? letter.color : style.color) * run.paint.tint, run.paint);
      AddQuad(place, picture.uv, look, look);
    } else {
      // Measured from the baseline, not from the letter's own box, so tall and low letters have
      // the same colour at the same height.
      AddGradient(place, picture.uv, pen.y + kGradientTop * letter.size,
                  pen.y + kGradientBottom * letter.size, run);
    }
  }
  if (page) AddQuads(*page);
}

// One piece for each stretch between two colours.
void BatchPainter::AddGradient(const Box& place, const Box& uv, float top, float bottom, const TextRun& run) {
  const auto& stops = run.text.style.gradient;
  const auto look = [&](float y) {
    return Look(GradientAt(stops, (top - y) / (top - bottom)) * run.paint.tint, run.paint);
  };
  // Walks down the letter and cuts at each stop, since colours between vertices change evenly. For
  // size 100 and stops 0 and 1 the gradient runs from 74 to -4: a letter from 50 to 0 skips the
  // first stop and gets one piece, from t 0.31 to 0.95.
  float from = place.Top();
  for (size_t i = 0; i <= stops.size() && from > place.y; ++i) {
    const float stop = i < stops.size() ? top - (top - bottom) * stops[i].place : place.y;
    const float to = std::max(stop, place.y);
    if (to >= from) continue;
    const float perUnit = uv.height / place.height;
    AddQuad({place.x, to, place.width, from - to},
            {uv.x, uv.y + (place.Top() - from) * perUnit, uv.width, (from - to) * perUnit}, look(from),
            look(to));
    from = to;
  }
}

}  // namespace engine
