/*
 * Finds letters in font files, measures them, and draws their pictures into shared coverage
 * textures. Find picks a face and a glyph index; Advance, InkMiddle and Picture take that result,
 * while Kerning takes a face and the letters themselves. One State holds the open faces and the
 * caches, filled on first request. Measures are in parts of the font size and outlast a change of
 * device; pictures belong to its textures and are dropped with them. Nothing here locks, so calls
 * have to come from one thread at a time.
 */
#include "engine/render/glyphs.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <hb-ot.h>

#include <array>
#include <cmath>
#include <initializer_list>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/log.h"
#include "engine/render/device.h"
#include "engine/render/text_layout.h"

namespace engine {
namespace {

constexpr int kPageSize = 2048;
constexpr size_t kMostPages = 3;

// Faces 0 and 1 are the Latin ones, medium and bold; from 2 on the two weights of every CJK face.
enum : int { kLatin = 0, kCjk = 2, kFaces = 10 };
const char* const kLatinFiles[] = {"truetype/quicksand/Quicksand-Medium.ttf",
                                   "truetype/quicksand/Quicksand-Bold.ttf"};
const char* const kCjkFiles[] = {"opentype/noto/NotoSansCJK-Medium.ttc",
                                 "opentype/noto/NotoSansCJK-Bold.ttc"};

struct Measure {
  float advance, inkMiddle;
};

struct Shelf {
  int y = 0, height = 0, x = 0;
};
struct Page {
  std::shared_ptr<Texture> texture;
  std::vector<Shelf> shelves;
  int used = 0;  // height taken by shelves
};

struct State {
  FT_Library library = nullptr;
  FT_Stroker stroker = nullptr;
  std::array<FT_Face, kFaces> faces{};
  std::array<bool, kFaces> tried{};
  std::unordered_map<uint64_t, Measure> measures;
  std::unordered_map<uint64_t, float> kernings;
  std::array<hb_font_t*, kCjk> shapers{};
  std::unordered_map<uint64_t, GlyphPicture> pictures;
  std::unordered_map<char32_t, GlyphRef> found[2];
  std::vector<Page> pages;
  int device = 0;
  int language = 2;  // face within the CJK collections: 0 ja, 1 ko, 2 zh_cn, 3 zh_tw
  int version = 0;
};

State& Get() {
  static State state = [] {
    State fresh;
    if (FT_Init_FreeType(&fresh.library) == 0) FT_Stroker_New(fresh.library, &fresh.stroker);
    return fresh;
  }();
  return state;
}

std::string PathOf(int face) {
  return std::string("/usr/share/fonts/") + (face < kCjk ? kLatinFiles : kCjkFiles)[face % 2];
}

// Opened when first needed. FreeType maps the files: only the pages of letters in use take memory.
FT_Face Face(int number) {
  State& state = Get();
  if (!state.tried[number]) {
    state.tried[number] = true;
    const std::string path = PathOf(number);
    // Weights alternate and languages go in pairs: face 7 is bold by 7 % 2 and has index (7 - 2) /
    // 2 = 2 in its file.
    const int index = number < kCjk ? 0 : (number - kCjk) / 2;
    if (FT_New_Face(state.library, path.c_str(), index, &state.faces[number]) != 0) {
      state.faces[number] = nullptr;
      Log::Write(LogKind::Error, "The font " + path + " can't be read; another one stands in for it");
    }
  }
  return state.faces[number];
}

uint64_t Key(GlyphRef glyph) {
  return static_cast<uint64_t>(glyph.face) << 32 | glyph.index;
}

const Measure& MeasureOf(GlyphRef glyph) {
  // The default values are stored first, so a glyph that can't be loaded keeps them and isn't
  // tried again.
  auto [entry, isNew] = Get().measures.try_emplace(Key(glyph), Measure{0.5f, 0.25f});
  if (!isNew || glyph.face < 0) return entry->second;
  FT_Face face = Face(glyph.face);
  if (FT_Load_Glyph(face, glyph.index, FT_LOAD_NO_SCALE) != 0) return entry->second;
  const auto& metrics = face->glyph->metrics;
  // FT_LOAD_NO_SCALE gives font units: an advance of 600 in a face of 1000 units per em is stored
  // as 0.6, independent of the size drawn.
  const float em = face->units_per_EM;
  entry->second = {metrics.horiAdvance / em, (metrics.horiBearingX + metrics.width / 2.f) / em};
  return entry->second;
}

float ShapedWidth(hb_font_t* font, std::initializer_list<uint32_t> letters) {
  hb_buffer_t* buffer = hb_buffer_create();
  hb_buffer_add_utf32(buffer, letters.begin(), static_cast<int>(letters.size()), 0, -1);
  hb_buffer_guess_segment_properties(buffer);
  // A ligature would replace two letters by one glyph, and its width would pass for kerning.
  const hb_feature_t noLigatures{HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START,
                                 HB_FEATURE_GLOBAL_END};
  hb_shape(font, buffer, &noLigatures, 1);
  unsigned count = 0;
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
  float width = 0;
  for (unsigned i = 0; i < count; ++i) width += places[i].x_advance;
  hb_buffer_destroy(buffer);
  return width;
}

// A free place in the atlas; shelves hold pictures of similar height.
Page& Reserve(int width, int height, int& x, int& y) {
  auto& pages = Get().pages;
  for (Page& page : pages) {
    for (Shelf& shelf : page.shelves) {
      // A shelf may be taller by 4 and a quarter of the picture: height 20 fits shelves from 20 to
      // 29. A taller one would waste its space.
      if (shelf.height < height || shelf.height > height + 4 + height / 4 || shelf.x + width > kPageSize)
        continue;
      x = shelf.x, y = shelf.y;
      shelf.x += width;
      return page;
    }
    if (page.used + height <= kPageSize) {
      page.shelves.push_back({page.used, height, width});
      x = 0, y = page.used;
      page.used += height;
      return page;
    }
  }
  pages.push_back({Device::Get().MakeCoverage(kPageSize, kPageSize), {}});
  // The new page is empty and Store lets nothing larger than a page through, so this goes one step
  // deep. The returned reference holds until the next page is added.
  return Reserve(width, height, x, y);
}

GlyphPicture Store(const FT_BitmapGlyph glyph) {
  const FT_Bitmap& bitmap = glyph->bitmap;
  const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
  if (!width || !height || width + 2 > kPageSize || height + 2 > kPageSize) return {};
  std::vector<uint8_t> rows(static_cast<size_t>(width + 2) * (height + 2));  // one empty pixel all round
  for (int y = 0; y < height; ++y)
    std::copy_n(bitmap.buffer + y * bitmap.pitch, width, &rows[(y + 1) * static_cast<size_t>(width + 2) + 1]);
  int x = 0, y = 0;
  Page& page = Reserve(width + 2, height + 2, x, y);
  page.texture->WriteCoverage(x, y, width + 2, height + 2, rows.data());
  // Ends in the middle of the empty pixels: what lies beyond has never been written.
  constexpr float kTexel = 1.f / kPageSize;
  // For a bitmap 10 wide at x = 0, the padded one takes 12 texels and this goes from 0.5 to 11.5,
  // between the middles of the empty ones. The offsets below move out by the same half pixel.
  const Box uv{(x + 0.5f) * kTexel, (y + 0.5f) * kTexel, (width + 1) * kTexel, (height + 1) * kTexel};
  return {page.texture, uv, glyph->left - 0.5f, glyph->top + 0.5f, width + 1.f, height + 1.f};
}

GlyphPicture Rasterise(GlyphRef ref, int size64, int outline64, int shift) {
  FT_Face face = ref.face < 0 ? nullptr : Face(ref.face);
  if (!face || FT_Set_Char_Size(face, size64, size64, 72, 72) != 0) return {};
  if (FT_Load_Glyph(face, ref.index, FT_LOAD_NO_BITMAP | FT_LOAD_NO_HINTING) != 0) return {};
  FT_Glyph glyph = nullptr;
  if (FT_Get_Glyph(face->glyph, &glyph) != 0) return {};
  if (outline64 > 0) {
    FT_Stroker_Set(Get().stroker, outline64, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    // Keeps the outer border, which makes the letter wider by the outline all round, and frees the
    // glyph that it replaces.
    FT_Glyph_StrokeBorder(&glyph, Get().stroker, 0, 1);
  }
  GlyphPicture picture;
  // shift counts quarters of a pixel: 1 gives 16 of 64.
  FT_Vector origin{shift * 16, 0};
  if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &origin, 1) == 0)
    picture = Store(reinterpret_cast<FT_BitmapGlyph>(glyph));
  FT_Done_Glyph(glyph);
  return picture;
}

void Forget(State& state) {
  state.pictures.clear();
  state.pages.clear();
}

}  // namespace

GlyphRef Glyphs::Find(char32_t letter, bool bold) {
  State& state = Get();
  const auto known = state.found[bold].find(letter);
  if (known != state.found[bold].end()) return known->second;
  GlyphRef glyph;
  for (const int face : {kLatin + bold, kCjk + 2 * state.language + bold}) {
    if (!Face(face)) continue;
    // Index 0 means that the face lacks the letter. If the CJK face lacks it too, the glyph stays
    // at index 0 of the last face that could be opened, and that answer is remembered as well.
    glyph = {face, FT_Get_Char_Index(Face(face), letter)};
    if (glyph.index) break;
  }
  state.found[bold][letter] = glyph;
  return glyph;
}

float Glyphs::Advance(GlyphRef glyph) {
  return MeasureOf(glyph).advance;
}

float Glyphs::Kerning(int face, char32_t first, char32_t second) {
  if (face < 0 || face >= kCjk || !Face(face)) return 0;
  State& state = Get();
  // Unicode letters need 21 bits, which leaves the face from bit 42 on.
  const uint64_t key = static_cast<uint64_t>(face) << 42 | static_cast<uint64_t>(first) << 21 | second;
  auto [entry, isNew] = state.kernings.try_emplace(key, 0);
  if (!isNew) return entry->second;
  hb_font_t*& font = state.shapers[face];
  if (!font) {
    hb_blob_t* file = hb_blob_create_from_file(PathOf(face).c_str());
    hb_face_t* shape = hb_face_create(file, 0);
    font = hb_font_create(shape);
    hb_face_destroy(shape);
    hb_blob_destroy(file);
  }
  const float apart = ShapedWidth(font, {first}) + ShapedWidth(font, {second});
  // Kerning is how far the pair differs from its parts: 600 + 500 apart and 1050 together give
  // -50, or -0.05 at 1000 units per em.
  entry->second = (ShapedWidth(font, {first, second}) - apart) / Face(face)->units_per_EM;
  return entry->second;
}

float Glyphs::InkMiddle(GlyphRef glyph) {
  return MeasureOf(glyph).inkMiddle;
}

const GlyphPicture& Glyphs::Picture(GlyphRef glyph, float size, float outline, int shift) {
  State& state = Get();
  // Textures of an earlier device are empty, so pictures must be made anew. References handed out
  // before end here, and in Tidy when it forgets.
  if (state.device != Device::Number()) {
    state.device = Device::Number();
    Forget(state);
  }
  // Quarters of a pixel are fine enough for sizes and outlines.
  const auto size4 = static_cast<uint64_t>(std::lround(std::clamp(size, 1.f, 900.f) * 4));
  const auto outline4 = static_cast<uint64_t>(std::lround(std::clamp(outline, 0.f, 60.f) * 4));
  // shift takes bits 0 and 1 and has to be 0 to 3; the outline, up to 240, starts at bit 2, the
  // size, up to 3600, at 12, the index at 24. Much wider clamps would let them overlap.
  const uint64_t key = static_cast<uint64_t>(glyph.face + 1) << 60 |
                       static_cast<uint64_t>(glyph.index) << 24 | size4 << 12 | outline4 << 2 |
                       static_cast<uint64_t>(shift);
  auto [entry, isNew] = state.pictures.try_emplace(key);
  if (isNew)
    entry->second = Rasterise(glyph, static_cast<int>(size4) * 16, static_cast<int>(outline4) * 16, shift);
  return entry->second;
}

std::vector<std::shared_ptr<Texture>> Glyphs::Pages() {
  std::vector<std::shared_ptr<Texture>> textures;
  for (const Page& page : Get().pages) textures.push_back(page.texture);
  return textures;
}

void Glyphs::Tidy() {
  if (Get().pages.size() > kMostPages) Forget(Get());
}

void Fonts::SetLanguage(std::string_view language) {
  const int face = language == "ja" ? 0 : language == "ko" ? 1 : language == "zh_tw" ? 3 : 2;
  State& state = Get();
  if (state.language == face) return;
  state.language = face;
  // Only the choice of face depends on the language; measures and pictures are keyed by face and
  // stay right.
  state.found[0].clear();
  state.found[1].clear();
  ++state.version;
}

int Fonts::Version() {
  return Get().version;
}

}  // namespace engine
