#pragma once
#include <vector>

#include "engine/render/device.h"
#include "engine/render/painter.h"

namespace engine {

// The Painter of the frame. Everything is moved into clip space here and clips cut the triangles themselves,
// so that textures alone divide the frame into draw calls. What nothing of a later call overlaps joins an
// earlier one: a list of cards with texts takes two calls, not two a card. What a picture hides that fills
// the whole frame is not drawn. What stands still under a veil, as a level does under a dialog, is drawn once
// and kept as a picture until anything of it changes.
class BatchPainter final : public Painter {
 public:
  void Begin(Vec2 size);                                            // pixels of what is drawn into
  void SetBackground(Color color) { picture_.background = color; }  // black at first
  void SetCamera(const Mat4& viewProjection);
  void Finish();  // hands the frame to the device
  // The same, unless it would show what the last frame has shown. Whether it has.
  bool FinishIfChanged();
  int DrawCalls() const { return static_cast<int>(callCount_); }
  int VertexCount() const { return static_cast<int>(picture_.vertices.size()); }

  void SetMatrix(const Mat4& world) override;
  void SetGroupAlpha(float alpha) override { groupAlpha_ = alpha; }
  void PushClip(const Box& box) override;
  void PopClip() override;
  void Image(const Sprite& sprite, const Box& box, const Paint& paint, const Box& part) override;
  void Triangles(const Sprite& sprite, std::span<const Vertex> vertices, std::span<const uint16_t> indices,
                 const Paint& paint) override;
  void Text(const TextLayout& layout, Vec2 offset, const Paint& paint, int shown) override;

 private:
  DeviceVertex Look(const Color& color, const Paint& paint) const;
  // Quads of one texture gather in `scratch_` until AddQuads.
  static constexpr int kMostQuads = 64;
  void AddQuad(const Box& place, const Box& uv, const DeviceVertex& top, const DeviceVertex& bottom);
  void AddShape(const SpriteShape& shape, const Box& place, const Box& uv, const DeviceVertex& look);
  void AddQuads(const std::shared_ptr<Texture>& texture);
  // Triangles of one texture; clips and the edge of the picture are applied here.
  void Add(const std::shared_ptr<Texture>& texture, std::span<DeviceVertex> shape,
           std::span<const uint16_t> order);
  void AddCut(std::vector<uint32_t>& indices, const DeviceVertex& a, const DeviceVertex& b,
              const DeviceVertex& c);
  // A grid over the picture; shapes count with their bounding box.
  static constexpr int kCells = 64;
  struct Area {
    uint64_t columns;
    int bottom, top;  // rows, both within
  };
  struct Cover {
    uint64_t rows[kCells] = {};
    bool Meets(const Area& area) const;
    void Add(const Area& area);
  };
  struct Call {
    std::shared_ptr<Texture> texture;
    bool effects = false, solid = false;
    Cover cover;
    std::vector<uint32_t> indices;
  };
  static bool FillsFrame(std::span<const DeviceVertex> shape);
  static bool LetsThrough(const Texture& texture, std::span<const DeviceVertex> shape);
  static Area AreaOf(std::span<const DeviceVertex> shape);
  Call& CallFor(const std::shared_ptr<Texture>& texture, std::span<const DeviceVertex> shape,
                const Area& area);
  enum class TextLayer { Shadow, Outline, Fill };
  struct TextRun;
  void Letters(const TextRun& run, TextLayer layer);
  void AddGradient(const Box& place, const Box& uv, float top, float bottom, const TextRun& run);

  // The last veil, which fills the whole frame and lets it through, and all below it.
  struct Veiled {
    size_t calls = 0, vertices = 0, indices = 0;
    bool operator==(const Veiled&) const = default;
  };
  struct Picture {
    Vec2 size{1};
    Color background;
    std::vector<DeviceVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<DeviceBatch> batches;  // only until the device has them: they hold textures
    std::vector<const Texture*> textures;
    int textureWrites = 0;
    Veiled veiled;
    bool LooksLike(const Picture& other) const;
    bool IsVeiledLike(const Picture& other) const;
  };
  void JoinCalls();
  void HandOver();
  void DrawOnKept();

  Picture picture_, last_;
  std::shared_ptr<Texture> kept_;  // what is veiled, once it has stood still for some pictures
  int stillFor_ = 0;
  std::vector<Call> calls_;  // the first `callCount_` of them; the rest keeps its memory
  size_t callCount_ = 0;
  std::vector<Vec3> clips_;  // planes through the eye as factors of x, y and w; four a clip
  std::vector<DeviceVertex> scratch_, polygon_, rest_;
  Mat4 camera_{1}, matrix_{1};
  float groupAlpha_ = 1;
};

}  // namespace engine
