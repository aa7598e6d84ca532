/*
 * Turns sprites and triangles into clip-space vertices, gathers them into draw calls and hands the
 * frame to the device. Image collects quads in scratch_ and AddQuads passes them to Add, while
 * Triangles calls Add directly; Add drops or cuts a shape, lets CallFor choose its call and
 * appends vertices and indices. A frame runs from Begin, through SetCamera and then SetMatrix, to
 * Finish or FinishIfChanged. There JoinCalls strings the calls together into batches, and
 * comparing picture_ with last_ tells HandOver whether the part below a veil can come from a kept
 * picture.
 */
#include "engine/render/batch_painter.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace engine {
namespace {

// Rounds to the nearest step, so 0.5 gives 127.5 + 0.5 = 128. The clamp comes first because a
// value outside 0 to 255 must not reach the cast.
uint8_t Byte(float value) {
  return static_cast<uint8_t>(std::clamp(value, 0.f, 1.f) * 255 + 0.5f);
}

// Distance from a clip plane: the plane goes through the eye, so x, y and w decide.
float Side(const Vec3& plane, const Vec4& point) {
  return plane.x * point.x + plane.y * point.y + plane.z * point.w;
}

// Position is mixed in clip space, w included and before any division, so that uv stays right
// under perspective. What isn't mixed, such as grey and bright, is taken from a; the vertices of
// one shape share these.
DeviceVertex Between(const DeviceVertex& a, const DeviceVertex& b, float t) {
  DeviceVertex out = a;
  out.position = a.position + (b.position - a.position) * t;
  out.uv = a.uv + (b.uv - a.uv) * t;
  for (int i = 0; i < 4; ++i)
    out.color[i] = static_cast<uint8_t>(a.color[i] + (b.color[i] - a.color[i]) * t + 0.5f);
  return out;
}

// A piece of one side of a picture: from where to where in its box, and in the picture (0 to 1).
struct Strip {
  float from, to, pictureFrom, pictureTo;
  bool isMiddle = false;
};

// The side of a picture: one piece, or border, stretched middle, border.
class Strips {
 public:
  // With length 100, over 0, borders 10 and 10, scale 1 and a picture of size 50 and 50 texels,
  // the pieces are 0 to 10 showing 0 to 0.2, 10 to 90 showing 0.22 to 0.78, and 90 to 100 showing
  // 0.8 to 1.
  Strips(float length, float over, Vec2 borders, float scale, float pictureSize, float texels) {
    if (borders.x + borders.y <= 0 || pictureSize <= 0) {
      Push({-over, length + over, 0, 1});
      return;
    }
    const float a = -over + borders.x * scale, z = length + over - borders.y * scale;
    const float u = borders.x / pictureSize, v = 1 - borders.y / pictureSize;
    // The middle keeps a texel away from the borders, which would smear into it.
    const float inset = std::min(1 / std::max(texels, 1.f), (v - u) / 2);
    Push({-over, a, 0, u});
    Push({a, z, u + inset, v - inset, true});
    Push({z, length + over, v, 1});
  }
  // Only what lies between the two places remains.
  void Keep(float from, float to) {
    // Push writes into strips_ from the start, so the loop has to read from a copy. A piece from 0
    // to 100 that shows 0 to 1 becomes, after Keep(25, 100), one from 25 to 100 that shows 0.25 to
    // 1.
    const Strips old = *this;
    count_ = 0;
    for (Strip s : old.All()) {
      const float perUnit = (s.pictureTo - s.pictureFrom) / (s.to - s.from);
      if (s.from < from) s.pictureFrom += (from - s.from) * perUnit, s.from = from;
      if (s.to > to) s.pictureTo -= (s.to - to) * perUnit, s.to = to;
      Push(s);
    }
  }
  std::span<const Strip> All() const { return {strips_, count_}; }

 private:
  void Push(const Strip& strip) {
    // Drops empty pieces and those that Keep has turned inside out because they lay outside its
    // range. It also keeps the division by a piece's length in Keep away from zero.
    if (strip.to - strip.from > 1e-4f) strips_[count_++] = strip;
  }
  Strip strips_[3];
  size_t count_ = 0;
};

}  // namespace

// Colour is multiplied by alpha here: white at alpha 0.5 becomes 128, 128, 128, 128. Additive
// paint keeps the colour but gets alpha 0, which also makes LetsThrough count it as see-through.
DeviceVertex BatchPainter::Look(const Color& color, const Paint& paint) const {
  const float alpha = std::clamp(color.a * groupAlpha_, 0.f, 1.f);
  DeviceVertex look;
  look.color = {Byte(color.r * alpha), Byte(color.g * alpha), Byte(color.b * alpha),
                paint.additive ? uint8_t{0} : Byte(alpha)};
  look.grey = Byte(paint.grey);
  look.bright = Byte(paint.bright);
  return look;
}

void BatchPainter::Begin(Vec2 size) {
  // The frame before becomes last_ for the comparisons, and the older one gives its vectors'
  // memory to the new frame. Indices and textures are still old at this point; JoinCalls clears
  // them.
  std::swap(picture_, last_);
  picture_.size = glm::max(size, Vec2(1));
  picture_.background = {0, 0, 0, 1};
  picture_.vertices.clear();
  picture_.veiled = {};
  callCount_ = 0;
  clips_.clear();
  groupAlpha_ = 1;
  SetCamera(Mat4(1));
}

void BatchPainter::SetCamera(const Mat4& viewProjection) {
  camera_ = viewProjection;
  // matrix_ holds camera and world already multiplied, so a new camera drops the world matrix set
  // before; SetMatrix has to follow SetCamera.
  SetMatrix(Mat4(1));
}

void BatchPainter::SetMatrix(const Mat4& world) {
  matrix_ = camera_ * world;
}

void BatchPainter::JoinCalls() {
  auto& [size, background, vertices, indices, batches, textures, textureWrites, veiled] = picture_;
  indices.clear();
  textures.clear();
  for (size_t i = 0; i < callCount_; ++i) {
    Call& call = calls_[i];
    const auto first = static_cast<uint32_t>(indices.size());
    indices.insert(indices.end(), call.indices.begin(), call.indices.end());
    // The plain pointer is noted before the next statement moves the texture out of the call. It
    // serves for comparing frames, while the batch does the owning.
    textures.push_back(call.texture.get());
    batches.push_back({std::move(call.texture), call.effects, call.solid, first,
                       static_cast<uint32_t>(call.indices.size())});
    // Add knows how many calls and vertices lie up to the veil, but indices are spread over the
    // calls until now, so their count can be taken only here.
    if (i + 1 == veiled.calls) veiled.indices = indices.size();
  }
  textureWrites = Texture::Writes();
}

// The rest of the calls follows from their vertices.
bool BatchPainter::Picture::LooksLike(const Picture& other) const {
  return size == other.size && background == other.background && textureWrites == other.textureWrites &&
         textures == other.textures && indices == other.indices && vertices.size() == other.vertices.size() &&
         std::memcmp(vertices.data(), other.vertices.data(), vertices.size() * sizeof(DeviceVertex)) == 0;
}

bool BatchPainter::Picture::IsVeiledLike(const Picture& other) const {
  // Equal veiled counts come first: they guarantee that the other picture has as many textures,
  // indices and vertices as the comparisons below read from it.
  return veiled.calls > 0 && veiled == other.veiled && size == other.size && background == other.background &&
         textureWrites == other.textureWrites &&
         std::equal(textures.begin(), textures.begin() + veiled.calls, other.textures.begin()) &&
         std::equal(indices.begin(), indices.begin() + veiled.indices, other.indices.begin()) &&
         std::memcmp(vertices.data(), other.vertices.data(), veiled.vertices * sizeof(DeviceVertex)) == 0;
}

void BatchPainter::HandOver() {
  constexpr int kWorthKeeping = 3;
  const auto& [calls, vertices, indices] = picture_.veiled;
  Device& device = Device::Get();
  // Counts handed-over frames in a row whose veiled part is the same. The third repeat draws that
  // part alone and keeps it; later repeats reuse kept_, and the first difference sets the count to
  // 0 and lets the kept picture go.
  stillFor_ = picture_.IsVeiledLike(last_) ? stillFor_ + 1 : 0;
  if (stillFor_ < kWorthKeeping) kept_ = nullptr;
  device.Begin(picture_.background);
  if (stillFor_ == kWorthKeeping) {
    device.Draw(std::span(picture_.vertices).first(vertices), std::span(picture_.indices).first(indices),
                std::span(picture_.batches).first(calls));
    kept_ = device.Keep(static_cast<int>(picture_.size.x), static_cast<int>(picture_.size.y));
    // Read again so that writes counted while the part was being kept don't make the next frame
    // look changed.
    picture_.textureWrites = Texture::Writes();
  }
  kept_ ? DrawOnKept() : device.Draw(picture_.vertices, picture_.indices, picture_.batches);
}

void BatchPainter::DrawOnKept() {
  const Veiled& veiled = picture_.veiled;
  std::vector<DeviceVertex> vertices;
  vertices.reserve(4 + picture_.vertices.size() - veiled.vertices);
  // A quad over the whole of clip space, from -1 to 1. Its v grows upwards, unlike in AddQuad,
  // where the top edge has the smaller v.
  for (const Vec2 at : {Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(0, 1)})
    vertices.push_back({Vec4(at * 2.f - 1.f, 0, 1), at, {255, 255, 255, 255}});
  vertices.insert(vertices.end(), picture_.vertices.begin() + veiled.vertices, picture_.vertices.end());

  std::vector<uint32_t> indices{0, 1, 2, 0, 2, 3};
  std::vector<DeviceBatch> batches{{kept_, false, true, 0, 6}};
  // Vertices up to the veil are left out and the four of the kept quad stand in front, so indices
  // move: with 100 veiled vertices, 103 becomes 103 - 100 + 4 = 7. This works because CallFor
  // doesn't add to calls at or below the veil, so later calls refer to later vertices alone.
  for (size_t i = 0; i < picture_.batches.size(); ++i) {
    DeviceBatch batch = picture_.batches[i];
    const auto from = picture_.indices.begin() + batch.firstIndex;
    batch.firstIndex = static_cast<uint32_t>(indices.size());
    if (i < veiled.calls)
      batch.indexCount = 0;  // its texture is still in use
    else
      std::transform(from, from + batch.indexCount, std::back_inserter(indices),
                     [&](uint32_t index) { return static_cast<uint32_t>(index - veiled.vertices + 4); });
    batches.push_back(std::move(batch));
  }
  Device::Get().Draw(vertices, indices, batches);
}

void BatchPainter::Finish() {
  JoinCalls();
  HandOver();
  picture_.batches.clear();
}

// An unchanged frame isn't handed over and so doesn't advance stillFor_ either. The batches are
// emptied in both cases, which releases their textures.
bool BatchPainter::FinishIfChanged() {
  JoinCalls();
  const bool hasChanged = !picture_.LooksLike(last_);
  if (hasChanged) HandOver();
  picture_.batches.clear();
  return hasChanged;
}

// The box is fixed in clip space with the matrix of this moment; a later SetMatrix doesn't move
// it. Nested clips simply add their planes, and a shape has to pass them all.
void BatchPainter::PushClip(const Box& box) {
  const Vec2 corners[] = {{box.x, box.y}, {box.Right(), box.y}, {box.Right(), box.Top()}, {box.x, box.Top()}};
  Vec3 rays[4], middle{0};
  for (int i = 0; i < 4; ++i) {
    const Vec4 p = matrix_ * Vec4(corners[i], 0, 1);
    rays[i] = {p.x, p.y, p.w};
    middle += rays[i];
  }
  for (int i = 0; i < 4; ++i) {
    // Two neighbouring corners and the eye span a plane. For the box from 0 to 1 under a unit
    // matrix the first is (0, 1, 0), which keeps y >= 0. The sum of the corners tells which side
    // is inside, so mirrored boxes work too.
    Vec3 plane = glm::cross(rays[i], rays[(i + 1) % 4]);
    const float inside = glm::dot(plane, middle);
    // Side then gives -w, which is negative for whatever is in front of the eye. Four planes are
    // pushed even so, because PopClip removes four.
    if (std::abs(inside) < 1e-12f) plane = {0, 0, -1};  // nothing lies within an empty box
    clips_.push_back(inside < 0 ? -plane : plane);
  }
}

void BatchPainter::PopClip() {
  clips_.resize(clips_.size() - std::min<size_t>(clips_.size(), 4));
}

bool BatchPainter::Cover::Meets(const Area& area) const {
  uint64_t common = 0;
  for (int y = area.bottom; y <= area.top; ++y) common |= rows[y] & area.columns;
  return common != 0;
}

void BatchPainter::Cover::Add(const Area& area) {
  for (int y = area.bottom; y <= area.top; ++y) rows[y] |= area.columns;
}

BatchPainter::Area BatchPainter::AreaOf(std::span<const DeviceVertex> shape) {
  Vec2 low(1), high(-1);
  for (const DeviceVertex& v : shape) {
    const Vec4& p = v.position;
    if (p.w < 1e-4f) {  // reaches behind the eye: may be anywhere
      low = Vec2(-1), high = Vec2(1);
      break;
    }
    low = glm::min(low, Vec2(p) / p.w);
    high = glm::max(high, Vec2(p) / p.w);
  }
  const auto cell = [](float place) {
    // Place -1 falls into cell 0, 0 into cell 32, and 1 would give 64 and is clamped to 63, like
    // anything further out.
    return std::clamp(static_cast<int>((place + 1) / 2 * kCells), 0, kCells - 1);
  };
  // Sets the bits of the columns from left to right, both included: for cells 1 to 3 it is 1111
  // and 1110 in binary, so 1110.
  const uint64_t upToRight = ~uint64_t{0} >> (kCells - 1 - cell(high.x));
  return {upToRight & ~uint64_t{0} << cell(low.x), cell(low.y), cell(high.y)};
}

bool BatchPainter::LetsThrough(const Texture& texture, std::span<const DeviceVertex> shape) {
  return !texture.IsOpaque() ||
         std::any_of(shape.begin(), shape.end(), [](const DeviceVertex& v) { return v.color[3] != 255; });
}

// True if the four corners lie in four different quarters, which sets bits 1, 2, 4 and 8, together
// 15, and each reaches the frame's edges. kAlmost forgives rounding: on 1920 pixels an edge may
// fall short by about 0.1 pixel.
bool BatchPainter::FillsFrame(std::span<const DeviceVertex> shape) {
  if (shape.size() != 4) return false;
  Vec2 least(2);  // how far the corners reach to the left, down, right and up
  int corners = 0;
  for (const DeviceVertex& v : shape) {
    const Vec4& p = v.position;
    if (p.w <= 0) return false;
    least = glm::min(least, glm::abs(Vec2(p)) / p.w);
    corners |= 1 << ((p.x > 0) + 2 * (p.y > 0));
  }
  constexpr float kAlmost = 0.9999f;
  return corners == 15 && least.x >= kAlmost && least.y >= kAlmost;
}

BatchPainter::Call& BatchPainter::CallFor(const std::shared_ptr<Texture>& texture,
                                          std::span<const DeviceVertex> shape, const Area& area) {
  // One vertex speaks for the shape, as all of them come from the same paint; the shape must not
  // be empty.
  const bool effects = shape[0].grey || shape[0].bright;
  const bool solid = !LetsThrough(*texture, shape);
  // The earliest that nothing drawn since would cover: so rows of a list build the same few layers together.
  Call* joined = nullptr;
  // Goes from the newest call back and stops at the first one that the shape overlaps. The match
  // is tested before the overlap, since within one call the shape is still drawn later. With calls
  // card and text, a second card elsewhere passes the text and joins the first card; its text then
  // joins the first text.
  for (size_t i = callCount_; i-- > picture_.veiled.calls;) {
    Call& call = calls_[i];
    if (call.texture == texture && call.effects == effects && call.solid == solid) joined = &call;
    if (call.cover.Meets(area)) break;
  }
  if (joined) return *joined;
  if (callCount_ == calls_.size()) calls_.emplace_back();
  Call& call = calls_[callCount_++];
  call.texture = texture;
  call.effects = effects;
  call.solid = solid;
  // A reused call still has the cover and indices of an earlier use; clearing the indices keeps
  // their memory.
  call.cover = {};
  call.indices.clear();
  return call;
}

void BatchPainter::Add(const std::shared_ptr<Texture>& texture, std::span<DeviceVertex> shape,
                       std::span<const uint16_t> order) {
  // Bits: beyond an edge of the picture. Common to all corners: out of sight.
  unsigned outside = 15;
  for (const DeviceVertex& v : shape) {
    const Vec4& p = v.position;
    outside &= (p.x < -p.w) | (p.x > p.w) << 1 | (p.y < -p.w) << 2 | (p.y > p.w) << 3;
  }
  if (outside) return;
  bool cut = false;
  for (const Vec3& plane : clips_) {
    // A shape wholly beyond one plane is gone; one partly beyond has to be cut. Shapes inside all
    // planes take the cheaper way below and keep their shared vertices.
    size_t beyond = 0;
    for (const DeviceVertex& v : shape) beyond += Side(plane, v.position) < 0;
    if (beyond == shape.size()) return;
    cut |= beyond > 0;
  }
  const bool fillsFrame = !cut && FillsFrame(shape), isVeil = fillsFrame && LetsThrough(*texture, shape);
  // A solid shape over the whole frame hides all that came before, so calls, vertices and veil
  // start anew. Textures are let go by hand because the calls themselves stay in calls_ for reuse.
  if (fillsFrame && !isVeil) {
    for (size_t i = 0; i < callCount_; ++i) calls_[i].texture = nullptr;
    callCount_ = 0;
    picture_.vertices.clear();
    picture_.veiled = {};
  }
  const Area area = AreaOf(shape);
  Call& call = CallFor(texture, shape, area);
  call.cover.Add(area);
  if (cut) {
    for (size_t i = 0; i + 2 < order.size(); i += 3)
      AddCut(call.indices, shape[order[i]], shape[order[i + 1]], shape[order[i + 2]]);
  } else {
    const auto first = static_cast<uint32_t>(picture_.vertices.size());
    picture_.vertices.insert(picture_.vertices.end(), shape.begin(), shape.end());
    for (const uint16_t i : order) call.indices.push_back(first + i);
  }
  // Set after the vertices are in, so that the veil itself belongs to the veiled part.
  if (isVeil) picture_.veiled = {callCount_, picture_.vertices.size()};
}

// Cuts the triangle by one plane after another, with polygon_ as input and rest_ as output. The
// result stays convex, so a fan from its first corner fills it: five corners give 0 1 2, 0 2 3 and
// 0 3 4.
void BatchPainter::AddCut(std::vector<uint32_t>& indices, const DeviceVertex& a, const DeviceVertex& b,
                          const DeviceVertex& c) {
  polygon_.assign({a, b, c});
  for (const Vec3& plane : clips_) {
    rest_.clear();
    for (size_t i = 0; i < polygon_.size(); ++i) {
      const DeviceVertex &from = polygon_[i], &to = polygon_[(i + 1) % polygon_.size()];
      const float here = Side(plane, from.position), there = Side(plane, to.position);
      if (here >= 0) rest_.push_back(from);
      // With here = 3 and there = -1 the cut lies at 3 / 4 of the way. The two differ in sign, so
      // the divisor isn't zero.
      if ((here >= 0) != (there >= 0)) rest_.push_back(Between(from, to, here / (here - there)));
    }
    std::swap(polygon_, rest_);
    if (polygon_.size() < 3) return;
  }
  const auto first = static_cast<uint32_t>(picture_.vertices.size());
  picture_.vertices.insert(picture_.vertices.end(), polygon_.begin(), polygon_.end());
  for (uint32_t i = 2; i < polygon_.size(); ++i)
    indices.insert(indices.end(), {first, first + i - 1, first + i});
}

void BatchPainter::Triangles(const Sprite& sprite, std::span<const Vertex> vertices,
                             std::span<const uint16_t> indices, const Paint& paint) {
  if (vertices.empty() || indices.empty() || paint.tint.a * groupAlpha_ <= 0) return;
  scratch_.resize(vertices.size());
  for (size_t i = 0; i < vertices.size(); ++i) {
    const Vertex& v = vertices[i];
    scratch_[i] = Look(v.color * paint.tint, paint);
    scratch_[i].position = matrix_ * Vec4(v.position, 1);
    // A vertex's uv runs over the sprite, not the texture: 0.5 in a sprite that starts at 0.5 and
    // is 0.25 wide becomes 0.625.
    scratch_[i].uv = {sprite.uv.x + v.uv.x * sprite.uv.width, sprite.uv.y + v.uv.y * sprite.uv.height};
  }
  Add(sprite.texture, scratch_, indices);
}

void BatchPainter::Image(const Sprite& sprite, const Box& box, const Paint& paint, const Box& part) {
  if (paint.tint.a * groupAlpha_ <= 0 || part.width <= 0 || part.height <= 0 || !sprite.texture) return;
  // The whole picture's place, of which the part is shown.
  const float width = box.width / part.width, height = box.height / part.height;
  // A box 50 wide that shows part x 0.25, width 0.5 belongs to a picture 100 wide that starts 25
  // further left. The part's y counts down from the top.
  const float x = box.x - part.x * width, top = box.Top() + part.y * height;
  float scale = sprite.scaleHeight > 0 ? height / sprite.scaleHeight : 1;
  const float over = sprite.over * scale;
  const Vec4& border = sprite.border;  // left, top, right, bottom
  // Shrinks the borders until both fit: 30 and 30 on a width of 40 get scale 2 / 3, so 20 each,
  // and Push drops the empty middle.
  if (border.x + border.z > 0) scale = std::min(scale, (width + 2 * over) / (border.x + border.z));
  if (border.y + border.w > 0) scale = std::min(scale, (height + 2 * over) / (border.y + border.w));

  const Vec2 texels =
      Vec2(sprite.texture->Width(), sprite.texture->Height()) * Vec2(sprite.uv.width, sprite.uv.height);
  Strips across(width, over, Vec2(border.x, border.z), scale, sprite.size.x, texels.x);
  Strips down(height, over, Vec2(border.y, border.w), scale, sprite.size.y, texels.y);
  // Strips count from the whole picture's left and top edges, hence the differences.
  if (part.width < 1) across.Keep(box.x - x, box.Right() - x);
  if (part.height < 1) down.Keep(top - box.Top(), top - box.y);

  const DeviceVertex look = Look(paint.tint, paint);
  // Triangles leaves its vertices in scratch_, so it has to be emptied before quads are gathered.
  scratch_.clear();
  if (sprite.shape.corner > 0 && border == Vec4(0) && part == Box{0, 0, 1, 1}) {
    AddShape(sprite.shape, {x - over, top - height - over, width + 2 * over, height + 2 * over}, sprite.uv,
             look);
    return AddQuads(sprite.texture);
  }
  for (const Strip& row : down.All())
    for (const Strip& column : across.All()) {
      if (sprite.shape.hollow && row.isMiddle && column.isMiddle) continue;
      AddQuad({x + column.from, top - row.to, column.to - column.from, row.to - row.from},
              {sprite.uv.x + column.pictureFrom * sprite.uv.width,
               sprite.uv.y + row.pictureFrom * sprite.uv.height,
               (column.pictureTo - column.pictureFrom) * sprite.uv.width,
               (row.pictureTo - row.pictureFrom) * sprite.uv.height},
              look, look);
    }
  AddQuads(sprite.texture);
}

void BatchPainter::AddQuad(const Box& place, const Box& uv, const DeviceVertex& top,
                           const DeviceVertex& bottom) {
  // The matrix's columns are added up instead of transforming four corners; z is 0, so matrix_[2]
  // drops out. Corners go round from the lower left, as the index order in AddQuads expects.
  const Vec4 corner = matrix_[0] * place.x + matrix_[1] * place.y + matrix_[3];
  const Vec4 right = matrix_[0] * place.width, up = matrix_[1] * place.height;
  const auto add = [&](DeviceVertex look, const Vec4& position, float u, float v) {
    look.position = position;
    look.uv = {u, v};
    scratch_.push_back(look);
  };
  add(bottom, corner, uv.x, uv.Top());
  add(bottom, corner + right, uv.Right(), uv.Top());
  add(top, corner + right + up, uv.Right(), uv.y);
  add(top, corner + up, uv.x, uv.y);
}

// Three pieces, one above the other.
void BatchPainter::AddShape(const SpriteShape& shape, const Box& place, const Box& uv,
                            const DeviceVertex& look) {
  const Box& box = shape.box;
  const float inX = shape.corner * box.width, inY = shape.corner * box.height;
  // Adds the two ends of a horizontal edge. The lower edge runs to the right and the upper one
  // back, so each piece goes round like a quad of AddQuad.
  const auto row = [&](float y, float in, bool toTheRight) {
    for (const bool right : {!toTheRight, toTheRight}) {
      const float u = right ? box.Right() - in : box.x + in;
      DeviceVertex corner = look;
      corner.position = matrix_ * Vec4(place.x + u * place.width, place.Top() - y * place.height, 0, 1);
      corner.uv = {uv.x + u * uv.width, uv.y + y * uv.height};
      scratch_.push_back(corner);
    }
  };
  // Height, counted down from the top, and how far the edge is drawn in there. A full box with
  // corner 0.1 gives heights 0, 0.1, 0.9 and 1, drawn in by 0.1, 0, 0 and 0.1.
  const float ends[][2] = {{box.y, inX}, {box.y + inY, 0}, {box.Top() - inY, 0}, {box.Top(), inX}};
  for (int i = 0; i < 3; ++i) {
    row(ends[i + 1][0], ends[i + 1][1], true);
    row(ends[i][0], ends[i][1], false);
  }
}

void BatchPainter::AddQuads(const std::shared_ptr<Texture>& texture) {
  // Built once for kMostQuads quads, so scratch_ may hold at most 256 vertices here. Nine quads
  // are 36 vertices and use the first 54 indices.
  static const std::vector<uint16_t> order = [] {
    std::vector<uint16_t> all;
    for (int i = 0; i < kMostQuads * 4; i += 4)
      for (const int corner : {0, 1, 2, 0, 2, 3}) all.push_back(static_cast<uint16_t>(i + corner));
    return all;
  }();
  if (!scratch_.empty()) Add(texture, scratch_, std::span(order).first(scratch_.size() / 4 * 6));
  scratch_.clear();
}

}  // namespace engine
