/*
 * Draws sprites and single textures as plain, partly filled, tiled or rounded shapes. Image::Draw
 * chooses in a fixed order: tiles, then rounded corners, then the fill, so the first two show no
 * partial fill. What is not a box is gathered in a Fan and goes to the painter in one call.
 * RawImage shares the rounded shape with Image but has no fill or tiles.
 */
#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <utility>
#include <vector>

#include "engine/scene/attributes.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/graphic.h"

namespace engine {
namespace {

// The largest box of the given proportions in the middle of another.
Box FitInside(const Box& box, Vec2 size) {
  // Proportions can't be taken from an empty size, and dividing by it would fail, so the whole box
  // is used.
  if (size.x <= 0 || size.y <= 0) return box;
  // The tighter side decides: a 50 by 50 sprite in a box of 200 by 100 gets min(4, 2) = 2, so it
  // is 100 by 100 and starts 50 from the left.
  const float scale = std::min(box.width / size.x, box.height / size.y);
  const Vec2 fitted = size * scale;
  return {box.x + (box.width - fitted.x) / 2, box.y + (box.height - fitted.y) / 2, fitted.x, fitted.y};
}

// A filled shape round its middle; `outline` in the box's shares from the lower left.
class Fan {
 public:
  // The middle becomes vertex 0, which the wedges of both shapes share.
  Fan(const Box& box, const Box& part) : box_(box), part_(part) { Add({0.5f, 0.5f}); }
  // Works out place and texture point from the same share. Texture rows count from the top, hence
  // 1 - share.y. `beyond` moves the place in units but not the texture point, so a soft edge
  // repeats the colour of the rim.
  void Add(Vec2 share, float alpha = 1, Vec2 beyond = Vec2(0)) {
    const Vec2 place = Vec2(box_.x, box_.y) + share * Vec2(box_.width, box_.height) + beyond;
    const Vec2 uv(part_.x + share.x * part_.width, part_.y + (1 - share.y) * part_.height);
    vertices_.push_back({Vec3(place, 0), uv, Color{1, 1, 1, alpha}});
  }
  void Triangle(size_t a, size_t b, size_t c) {
    for (size_t index : {a, b, c}) indices_.push_back(static_cast<uint16_t>(index));
  }
  size_t Count() const { return vertices_.size(); }
  void Draw(Painter& painter, const Sprite& sprite, const Paint& paint) const {
    painter.Triangles(sprite, vertices_, indices_, paint);
  }

 private:
  Box box_, part_;
  std::vector<Vertex> vertices_;
  std::vector<uint16_t> indices_;
};

// On the edge of a unit square, clockwise from the middle of its upper side; `turn` 0 to 1.
Vec2 OnSquare(float turn) {
  const float angle = turn * 2 * std::numbers::pi_v<float>;
  const Vec2 way(std::sin(angle), std::cos(angle));
  // Stretches the direction until its longer part is 0.5. At turn 0.125 both parts are equal,
  // which gives the corner 1, 1.
  return Vec2(0.5f) + way * (0.5f / std::max(std::abs(way.x), std::abs(way.y)));
}

// With a soft edge of one unit around it; `corner`: share of the width.
void DrawRounded(Painter& painter, const Sprite& sprite, const Box& box, const Box& part, float corner,
                 const Paint& paint) {
  constexpr int kSteps = 8;
  // The corners may not overlap: a box of 200 by 40 with corner 0.14 would get 28 but is held to
  // 20, half its height.
  const float radius = std::min({corner * box.width, box.width / 2, box.height / 2});
  Fan fan(box, part);
  // Nine points for each corner, from the upper right counterclockwise. Both ends of each arc are
  // included, so the straight sides arise between the last point of one corner and the first of
  // the next.
  for (int i = 0; i < 4 * (kSteps + 1); ++i) {
    const int quarter = i / (kSteps + 1), step = i % (kSteps + 1);
    const float angle =
        (static_cast<float>(quarter) + static_cast<float>(step) / kSteps) * std::numbers::pi_v<float> / 2;
    const Vec2 way(std::cos(angle), std::sin(angle));
    const Vec2 middle(quarter == 0 || quarter == 3 ? box.width - radius : radius,
                      quarter < 2 ? box.height - radius : radius);
    const Vec2 share = (middle + way * radius) / Vec2(box.width, box.height);
    // Points come in pairs: an opaque one at an odd index, then a transparent one a unit further
    // out.
    fan.Add(share);
    fan.Add(share, 0, way);
  }
  const size_t rim = fan.Count() - 1;
  for (size_t i = 0; i < rim; i += 2) {
    // With 72 rim vertices the last pair starts at 71, and its next is 1 + 72 % 72 = 1, which
    // closes the ring.
    const size_t here = 1 + i, next = 1 + (i + 2) % rim;
    // One wedge to the middle, then two triangles for the soft strip outside it.
    fan.Triangle(0, here, next);
    fan.Triangle(here, here + 1, next + 1);
    fan.Triangle(here, next + 1, next);
  }
  fan.Draw(painter, sprite, paint);
}

}  // namespace

void Image::SetNativeSize() {
  if (sprite && Object()->Rect()) Object()->Rect()->SetSize(sprite->size);
}

void Image::Load(const Attributes& attributes) {
  Graphic::Load(attributes);
  if (attributes.Has("sprite")) sprite = Sprites::Get(attributes.Text("sprite"));
  fill = attributes.Number("fill", fill);
  // A word that is none of these five leaves the direction as it was.
  const std::string from = attributes.Text("fillFrom");
  if (from == "left") fillFrom = FillFrom::Left;
  if (from == "right") fillFrom = FillFrom::Right;
  if (from == "top") fillFrom = FillFrom::Top;
  if (from == "bottom") fillFrom = FillFrom::Bottom;
  if (from == "round") fillFrom = FillFrom::Round;
  keepRatio = attributes.Flag("keepRatio", keepRatio);
  tiled = attributes.Flag("tiled", tiled);
  corner = attributes.Number("corner", corner);
}

// Needs a rectangle; Draw checks for one before it calls this.
Box Image::DrawnBox() const {
  const Box box = Object()->Rect()->LocalBox();
  return keepRatio && sprite ? FitInside(box, sprite->size) : box;
}

void Image::Draw(Painter& painter) {
  if (fill <= 0 || !Object()->Rect()) return;
  const Box box = DrawnBox();
  const Sprite& shown = sprite ? *sprite : *Sprites::White();
  if (tiled) return DrawTiles(painter, box);
  // Leaves out 3 % of the sprite on each side.
  constexpr Box kWithoutRim{0.03f, 0.03f, 0.94f, 0.94f};
  if (corner > 0) return DrawRounded(painter, shown, box, kWithoutRim, corner, paint);
  if (fill >= 1) return painter.Image(shown, box, paint);
  const float rest = 1 - fill;
  switch (fillFrom) {
    case FillFrom::Left:
      // A bar is narrowed as a whole sprite instead of being cut, and never below its height, so
      // that its end stays round: at 200 by 20, a fill of 0.05 draws 20 units, not 10.
      if (shown.border.x > 0)
        return painter.Image(shown, {box.x, box.y, std::max(box.width * fill, box.height), box.height},
                             paint);
      // Box and texture part shrink by the same share, so the picture is uncovered, not squeezed.
      // The cases below do likewise: from the right, a fill of 0.25 on a width of 200 starts at
      // 150 and at 0.75 of the texture.
      return painter.Image(shown, {box.x, box.y, box.width * fill, box.height}, paint, {0, 0, fill, 1});
    case FillFrom::Right:
      return painter.Image(shown, {box.x + box.width * rest, box.y, box.width * fill, box.height}, paint,
                           {rest, 0, fill, 1});
    case FillFrom::Bottom:
      // Texture parts are measured from the top, so the lower part begins at `rest`.
      return painter.Image(shown, {box.x, box.y, box.width, box.height * fill}, paint, {0, rest, 1, fill});
    case FillFrom::Top:
      return painter.Image(shown, {box.x, box.y + box.height * rest, box.width, box.height * fill}, paint,
                           {0, 0, 1, fill});
    case FillFrom::Round:
      return DrawRound(painter, box);
  }
}

void Image::DrawTiles(Painter& painter, const Box& box) {
  const Sprite& shown = sprite ? *sprite : *Sprites::White();
  const Vec2 tile = shown.size;
  // A step of zero would never end the loops below, and a tiny one would draw a flood of tiles.
  if (tile.x < 1 || tile.y < 1) return painter.Image(shown, box, paint);
  // Tiles start at the upper left, and the last ones are cut. In a box of 100 by 50 with tiles of
  // 40, the third column is 20 wide and shows half the tile; the second row is 10 high and shows a
  // quarter.
  for (float top = box.Top(); top > box.y; top -= tile.y)
    for (float x = box.x; x < box.Right(); x += tile.x) {
      const Vec2 size(std::min(tile.x, box.Right() - x), std::min(tile.y, top - box.y));
      painter.Image(shown, {x, top - size.y, size.x, size.y}, paint,
                    {0, 0, size.x / tile.x, size.y / tile.y});
    }
}

void Image::DrawRound(Painter& painter, const Box& box) {
  Fan fan(box, {0, 0, 1, 1});
  fan.Add(OnSquare(0));
  // The corners lie at odd eighths of the way round.
  for (float corner : {0.125f, 0.375f, 0.625f, 0.875f, 1.f}) {
    // Goes from corner to corner and stops at the fill. For 0.3 the points are 0.125 and then
    // min(0.375, 0.3) = 0.3, which makes two triangles.
    fan.Add(OnSquare(std::min(corner, fill)));
    fan.Triangle(0, fan.Count() - 2, fan.Count() - 1);
    if (corner >= fill) break;
  }
  fan.Draw(painter, sprite ? *sprite : *Sprites::White(), paint);
}

void RawImage::Load(const Attributes& attributes) {
  Graphic::Load(attributes);
  const auto numbers = attributes.Numbers("cut");
  // Any other count of numbers leaves the part as it was.
  if (numbers.size() == 4) part = {numbers[0], numbers[1], numbers[2], numbers[3]};
  corner = attributes.Number("corner", corner);
}

void RawImage::Draw(Painter& painter) {
  if (!texture || !Object()->Rect()) return;
  // The sprite is kept between draws and made anew once another texture has been set.
  if (!sprite_ || sprite_->texture != texture) sprite_ = Sprites::Whole(texture);
  const Box box = Object()->Rect()->LocalBox();
  if (corner <= 0) return painter.Image(*sprite_, box, paint, part);

  DrawRounded(painter, *sprite_, box, part, corner, paint);
}

}  // namespace engine
