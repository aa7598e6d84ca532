/*
 * Turns the drawing behind an atlas entry into pixels and keeps the result on disk. Rasterise
 * looks in the cache folder for a file named by RasterKey; when it finds none that unpacks, it
 * lets rsvg-convert draw the SVG, works on the pixels and writes them there for the next run.
 * RoundCorners has to come before SpreadColours, because the corners it cuts are clear pixels that
 * need a colour too.
 */
#include "pack/art/raster.h"

#include <algorithm>
#include <cmath>

#include "pack/problems.h"
#include "pack/program.h"
#include "resources/bundles/atlas_file.h"

namespace pack {
namespace {

using engine::Pixels;

// Part of RasterKey, so a raised number makes the cache files written before it unmatched.
constexpr int kRasterVersion = 1;  // grows when the same drawing is to give other pixels

// A view into the text, which has to outlive it. The temporary that Draw passes lives until Decode
// has returned.
std::span<const uint8_t> Bytes(const std::string& text) {
  return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

// The PNG lies beside target for a moment. It is removed before the size is checked, so a picture
// of the wrong size leaves no file behind.
Pixels Draw(const std::filesystem::path& svg, int width, int height, const std::filesystem::path& target) {
  std::filesystem::path png = target;
  png += ".png";
  RunProgram({"rsvg-convert", "-w", std::to_string(width), "-h", std::to_string(height), svg.string(), "-o",
              png.string()});
  Pixels pixels = Pixels::Decode(Bytes(ReadFile(png)));
  std::filesystem::remove(png);
  if (pixels.width != width || pixels.height != height) throw ContentError(svg.string() + ": can't be drawn");
  return pixels;
}

// How far the point lies outside of a rounded square's edge, in pixels; inside: below 0.
float Outside(float x, float y, float width, float height, float radius) {
  // Measured from the centre of the corner's circle. In a square of 100 with radius 20 the point
  // (100, 50) gives dx 20 and dy -30, so 20 + 0 - 20 = 0, right on the edge; the corner (100, 100)
  // gives hypot(20, 20) - 20, about 8.3 outside.
  const float dx = std::abs(x - width / 2) - width / 2 + radius,
              dy = std::abs(y - height / 2) - height / 2 + radius;
  return std::hypot(std::max(dx, 0.f), std::max(dy, 0.f)) + std::min(std::max(dx, dy), 0.f) - radius;
}

// One step of the pyramid in SpreadColours: colours weighted by alpha, at half the size.
struct Level {
  int width, height;
  std::vector<float> sums;  // r, g, b, weight
};

// Sizes round up, so that an odd last column or row keeps a cell: 5 becomes 3. Sums are added, not
// averaged, as SpreadColours divides by the weight in the end.
Level Halve(const Level& from) {
  Level to{(from.width + 1) / 2, (from.height + 1) / 2, {}};
  to.sums.assign(static_cast<size_t>(to.width) * to.height * 4, 0);
  for (int y = 0; y < from.height; ++y) {
    for (int x = 0; x < from.width; ++x) {
      const float* source = &from.sums[(static_cast<size_t>(y) * from.width + x) * 4];
      float* target = &to.sums[(static_cast<size_t>(y / 2) * to.width + x / 2) * 4];
      for (int i = 0; i < 4; ++i) target[i] += source[i];
    }
  }
  return to;
}

}  // namespace

// The entry's name and sheet stay out, so entries that show the same drawing with the same scale
// and rounding share one cache file. The drawing must exist in the kit, otherwise at() throws.
std::string RasterKey(const Kit& kit, const AtlasEntry& entry) {
  const Drawing& drawing = kit.Drawings().at(entry.drawing);
  return ContentHash(ReadFile(kit.Folder() / (drawing.file + ".svg")) + " " + std::to_string(drawing.width) +
                     " " + std::to_string(drawing.height) + " " + std::to_string(entry.scale) + " " +
                     std::to_string(entry.round) + " " + std::to_string(kRasterVersion));
}

Pixels Rasterise(const Kit& kit, const AtlasEntry& entry, const std::filesystem::path& cache) {
  const std::filesystem::path file = cache / (RasterKey(kit, entry) + ".pixels");
  if (std::filesystem::exists(file)) {
    std::string error;
    // A cached file that yields no width is no error: the drawing is made anew below.
    Pixels pixels = bundles::UnpackPicture(ReadFile(file), error);
    if (pixels.width > 0) return pixels;
  }
  const Drawing& drawing = kit.Drawings().at(entry.drawing);
  std::filesystem::path scratch = file;
  // Entries of different names may share a key and be drawn at the same time; the name keeps their
  // scratch files apart.
  scratch += "." + entry.name;
  Pixels pixels =
      Draw(kit.Folder() / (drawing.file + ".svg"), static_cast<int>(std::lround(drawing.width * entry.scale)),
           static_cast<int>(std::lround(drawing.height * entry.scale)), scratch);
  if (entry.round > 0) RoundCorners(pixels, entry.round);
  SpreadColours(pixels);
  WriteIfChanged(file, bundles::PackPicture(pixels));
  return pixels;
}

void RoundCorners(Pixels& pixels, float round) {
  const float width = pixels.width, height = pixels.height, radius = round * std::min(width, height);
  const float rim = 0.01f * std::min(width, height);
  for (int y = 0; y < pixels.height; ++y) {
    for (int x = 0; x < pixels.width; ++x) {
      // Half a pixel is added to measure from the pixel's centre.
      const float outside = Outside(x + 0.5f, y + 0.5f, width, height, radius);
      uint8_t* pixel = &pixels.rgba[(static_cast<size_t>(y) * pixels.width + x) * 4];
      // The rim is a hundredth of the shorter side and fades inwards over one pixel: with a side
      // of 200 it is full down to 1.5 pixels inside the edge and gone at 2.5. At full strength a
      // channel of 100 becomes 134.
      const float light = 0.22f * std::clamp(outside + rim + 0.5f, 0.f, 1.f);
      for (int i = 0; i < 3; ++i)
        pixel[i] = static_cast<uint8_t>(std::lround(pixel[i] + (255 - pixel[i]) * light));
      // A pixel whose centre lies on the edge keeps half of its alpha, which smooths the curve.
      pixel[3] = static_cast<uint8_t>(std::lround(pixel[3] * std::clamp(0.5f - outside, 0.f, 1.f)));
    }
  }
}

// Builds a pyramid of ever coarser sums and gives a clear pixel the mean colour of the smallest
// cell around it that holds anything visible. Alpha stays 0.
void SpreadColours(Pixels& pixels) {
  const size_t count = static_cast<size_t>(pixels.width) * pixels.height;
  bool clear = false;
  std::vector<Level> levels{{pixels.width, pixels.height, std::vector<float>(count * 4)}};
  for (size_t i = 0; i < count; ++i) {
    const uint8_t* pixel = &pixels.rgba[i * 4];
    // Weighting by alpha keeps the meaningless colour of clear pixels out of the sums.
    const float weight = pixel[3] / 255.f;
    for (int k = 0; k < 3; ++k) levels[0].sums[i * 4 + k] = pixel[k] * weight;
    levels[0].sums[i * 4 + 3] = weight;
    clear |= pixel[3] == 0;
  }
  if (!clear) return;
  while (levels.back().width > 1 || levels.back().height > 1) levels.push_back(Halve(levels.back()));
  for (int y = 0; y < pixels.height; ++y) {
    for (int x = 0; x < pixels.width; ++x) {
      uint8_t* pixel = &pixels.rgba[(static_cast<size_t>(y) * pixels.width + x) * 4];
      if (pixel[3] != 0) continue;
      // Each step halves the position: column 5 falls into cell 2, then 1, then 0. In a wholly
      // clear picture no cell has weight and the pixels stay as they are.
      for (size_t step = 1; step < levels.size(); ++step) {
        const Level& level = levels[step];
        const float* sums = &level.sums[(static_cast<size_t>(y >> step) * level.width + (x >> step)) * 4];
        if (sums[3] <= 0) continue;
        for (int k = 0; k < 3; ++k) pixel[k] = static_cast<uint8_t>(std::lround(sums[k] / sums[3]));
        break;
      }
    }
  }
}

}  // namespace pack
