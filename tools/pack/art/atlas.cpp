/*
 * Builds an atlas from a plan: entries with the same raster key are drawn once, the pictures are
 * packed sheet by sheet, and every entry then gets a sprite that points to its place. Indexes tie
 * the steps together, as a picture, its place and the id of its rectangle share one number.
 * AtlasKey condenses the inputs into a hash without drawing anything.
 */
#include "pack/art/atlas.h"

#include <algorithm>
#include <cstring>

#include "pack/art/raster.h"
#include "pack/parallel.h"
#include "pack/problems.h"
#include "pack/program.h"
#include "resources/bundles/atlas_file.h"

#define STB_RECT_PACK_IMPLEMENTATION
#define STBRP_STATIC
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <imgui/imstb_rectpack.h>
#pragma GCC diagnostic pop

namespace pack {
namespace {

using engine::Pixels;

constexpr int kMargin = 4;  // pixels round every sprite that repeat its edge: enough for its smaller versions
constexpr int kLargest = 4096;
constexpr int kStep = 16;  // sides are multiples of it, so that smaller versions lie on whole pixels
// Part of every atlas key. Raise it when the layout code changes, since the drawings alone would
// leave the keys as they were.
constexpr int kLayoutVersion = 3;

// Places the rectangles below a width and answers the height that they take; 0 when they don't fit.
int Place(std::vector<stbrp_rect>& rects, int width) {
  // With at least as many nodes as the width has pixels, the packer never has to coarsen its
  // positions.
  std::vector<stbrp_node> nodes(width);
  stbrp_context context;
  stbrp_init_target(&context, width, kLargest, nodes.data(), width);
  if (!stbrp_pack_rects(&context, rects.data(), static_cast<int>(rects.size()))) return 0;
  int height = 0;
  for (const stbrp_rect& rect : rects) height = std::max(height, rect.y + rect.h);
  // Rounds up to the next step: 37 becomes 48. The largest side is itself a multiple of 16, so
  // rounding can't exceed it.
  return (height + kStep - 1) / kStep * kStep;
}

// Places the rectangles on a picture as small as possible and answers its size; 0 when none is large enough.
std::pair<int, int> LayOut(std::vector<stbrp_rect>& rects) {
  std::pair<int, int> best{0, 0};
  for (int width = kStep; width <= kLargest; width += kStep) {
    const int height = Place(rects, width);
    const bool isSmaller = best.first == 0 || width * height < best.first * best.second;
    // Neither side may be more than twice the other: 512 x 1024 is allowed, 512 x 1040 is not. Of
    // two equal areas the narrower, found first, stays.
    if (height > 0 && height <= 2 * width && width <= 2 * height && isSmaller) best = {width, height};
  }
  // Each attempt overwrote the positions, so the best width is packed once more to get its own
  // back.
  if (best.first > 0) Place(rects, best.first);
  return best;
}

void CopyWithMargin(const Pixels& from, Pixels& to, int left, int top) {
  // Runs four pixels past each side and clamps the source position, which repeats the edge and the
  // corners. The picture needs at least one pixel, and left and top must leave room for the
  // margin.
  for (int y = -kMargin; y < from.height + kMargin; ++y) {
    for (int x = -kMargin; x < from.width + kMargin; ++x) {
      const int sx = std::clamp(x, 0, from.width - 1), sy = std::clamp(y, 0, from.height - 1);
      std::memcpy(&to.rgba[(static_cast<size_t>(top + y) * to.width + left + x) * 4],
                  &from.rgba[(static_cast<size_t>(sy) * from.width + sx) * 4], 4);
    }
  }
}

// Puts the members onto one picture and notes their places.
Pixels Arrange(std::vector<Pixels>& pictures, const std::vector<int>& members,
               std::vector<bundles::AtlasSprite>& places, const std::string& atlas) {
  // A sprite alone on its sheet has no neighbours whose colours could bleed in, so it needs no
  // margin.
  const int margin = members.size() > 1 ? kMargin : 0;
  const auto side = [margin](int pixels) { return static_cast<stbrp_coord>(pixels + 2 * margin); };
  std::vector<stbrp_rect> rects;
  for (const int i : members) {
    // Noted before a single picture is moved out below, which leaves its element empty.
    places[i].width = pictures[i].width, places[i].height = pictures[i].height;
    rects.push_back({i, side(pictures[i].width), side(pictures[i].height), 0, 0, 0});
  }
  if (members.size() == 1) return std::move(pictures[members[0]]);
  const auto [width, height] = LayOut(rects);
  if (width == 0) throw ContentError("atlas " + atlas + ": more than fits on 4096 x 4096 pixels");
  // Starts as zeros, so the gaps between the sprites are transparent.
  Pixels sheet{width, height, std::vector<uint8_t>(static_cast<size_t>(width) * height * 4)};
  for (const stbrp_rect& rect : rects) {
    bundles::AtlasSprite& place = places[rect.id];
    // The place is that of the sprite itself, inside its margin: a rectangle at 0, 0 gives 4, 4.
    place.x = rect.x + margin, place.y = rect.y + margin;
    CopyWithMargin(pictures[rect.id], sheet, place.x, place.y);
  }
  return sheet;
}

// The place is passed by value, as several entries may share it while name, border and the rest
// are their own. The size is the drawing's; width and height remain those of the raster.
bundles::AtlasSprite Describe(const Drawing& drawing, const AtlasEntry& entry, bundles::AtlasSprite sprite) {
  sprite.name = entry.name;
  sprite.size = {drawing.width, drawing.height};
  sprite.border = {drawing.border[0], drawing.border[1], drawing.border[2], drawing.border[3]};
  sprite.over = drawing.over;
  sprite.scaleHeight = drawing.scaleHeight;
  return sprite;
}

}  // namespace

// Whatever this file writes into the atlas beyond the pixels must enter the text, or a change of
// it would keep the old key. The order of the entries counts too.
std::string AtlasKey(const Kit& kit, const AtlasPlan& plan) {
  std::string text = plan.name + " " + std::to_string(kLayoutVersion);
  for (const AtlasEntry& entry : plan.entries) {
    const Drawing& drawing = kit.Drawings().at(entry.drawing);
    text += "\n" + entry.name + " " + RasterKey(kit, entry) + " " + std::to_string(drawing.over) + " " +
            std::to_string(drawing.scaleHeight);
    for (float border : drawing.border) text += " " + std::to_string(border);
    if (entry.sheet != 0) text += " on " + std::to_string(entry.sheet);
  }
  return ContentHash(text);
}

std::string BuildAtlas(const Kit& kit, const AtlasPlan& plan, const std::filesystem::path& cache) {
  // Sprites of the same pixels share their place.
  std::vector<Pixels> pictures;
  std::vector<size_t> pictureOf(plan.entries.size());
  std::map<std::string, size_t> known;
  std::vector<const AtlasEntry*> sources;
  for (size_t i = 0; i < plan.entries.size(); ++i) {
    // The number offered is the one that a new picture would get; for a known key the earlier
    // number is returned. Keys A, B, A give pictureOf 0, 1, 0 and two sources. The first entry of
    // a key also decides on which sheet the shared picture lies.
    auto [place, fresh] = known.emplace(RasterKey(kit, plan.entries[i]), sources.size());
    if (fresh) sources.push_back(&plan.entries[i]);
    pictureOf[i] = place->second;
  }
  pictures.resize(sources.size());
  // The vector has its full size beforehand, so each task writes only its own element and nothing
  // moves meanwhile.
  InParallel(sources.size(), [&](size_t i) { pictures[i] = Rasterise(kit, *sources[i], cache); });

  // Sorted by sheet number, and gaps close up: sheets 0 and 5 become pictures 0 and 1.
  std::map<int, std::vector<int>> sheets;
  for (size_t i = 0; i < sources.size(); ++i) sheets[sources[i]->sheet].push_back(static_cast<int>(i));
  bundles::AtlasContent atlas;
  std::vector<bundles::AtlasSprite> places(pictures.size());
  for (const auto& [number, members] : sheets) {
    atlas.pictures.push_back(Arrange(pictures, members, places, plan.name));
    for (const int i : members) places[i].picture = static_cast<int>(atlas.pictures.size()) - 1;
  }
  for (size_t i = 0; i < plan.entries.size(); ++i) {
    const AtlasEntry& entry = plan.entries[i];
    atlas.sprites.push_back(Describe(kit.Drawings().at(entry.drawing), entry, places[pictureOf[i]]));
  }
  return bundles::WriteAtlas(atlas);
}

}  // namespace pack
