/*
 * Paints small scenes into a picture of 200 by 200 pixels and compares single pixels, counts of
 * draw calls and vertices, or whole pictures. Sprites are mostly made of flat coloured tiles, so
 * the expected colours can be worked out by hand. The later tests check shortcuts of the drawing,
 * such as joined calls, hidden images left out and layers kept between frames, by comparing with
 * the result that plain drawing gives. The last test has no fixture and opens a window without
 * drawing.
 */
#include <random>

#include "engine/render/text_layout.h"
#include "engine/render/texture_levels.h"
#include "render_picture.h"

using engine::Box;
using engine::Paint;
using engine::Painter;
using engine::Sprite;

TEST_F(PictureTest, ColoursMixAsTheirPaintSays) {
  const Sprite white = Tiles({{"FFFFFF"}}), red = Tiles({{"FF0000"}}), half = Tiles({{"FFFFFF80"}});
  Draw([&](Painter& painter) {
    // The ground is 64 in each channel and covers the lower half; above it the picture stays
    // black.
    painter.Image(white, {0, 0, 200, 100}, Tint("404040"));
    const auto box = [](int i) { return Box{i * 20.f, 20, 20, 20}; };
    painter.Image(white, box(0), Tint("FF000080"));
    painter.Image(white, box(1), Tint("FF000080", true));
    painter.Image(half, box(2), Tint("00FF00"));
    Paint grey, bright;
    grey.grey = 1;
    painter.Image(red, box(3), grey);
    bright.bright = 0.5f;
    painter.Image(red, box(4), bright);
    painter.SetGroupAlpha(0.5f);
    painter.Image(white, box(5), Tint("0000FF80"));
    // Otherwise the last square would add half its red.
    painter.SetGroupAlpha(1);
    painter.Image(white, box(6), Tint("FF0000", true));
  });
  // With half alpha, 255 and 64 mix to 160, while adding gives 64 + 128 = 192. Square 5 has half
  // of a half: 64 * 0.75 = 48, and blue 48 + 64 = 112. The last one, 64 + 255, stops at 255.
  const std::array<int, 3> wanted[] = {{160, 32, 32},   {192, 64, 64}, {32, 160, 32}, {76, 76, 76},
                                       {255, 128, 128}, {48, 48, 112}, {255, 64, 64}};
  for (int i = 0; i < 7; ++i) EXPECT_TRUE(Looks(i * 20 + 10, 30, wanted[i])) << "square " << i;
  EXPECT_TRUE(Looks(10, 150, {0, 0, 0}));
}

TEST_F(PictureTest, NineSlicesKeepTheirBordersAndScaleThemWithTheirHeight) {
  Sprite frame =
      Tiles({{"FF0000", "00FF00", "FF0000"}, {"0000FF", "FFFFFF", "0000FF"}, {"FF0000", "00FF00", "FF0000"}});
  // The borders are one tile wide, so each of the nine slices has one colour.
  frame.border = {16, 16, 16, 16};
  Sprite pill = frame;
  pill.scaleHeight = 48;
  pill.over = 4;
  Draw([&](Painter& painter) {
    painter.Image(frame, {0, 100, 200, 100}, Paint{});
    painter.Image(pill, {10, 10, 100, 24}, Paint{});  // half its height: borders of 8, reaches 2 beyond
    painter.Image(frame, {120, 0, 60, 16}, Paint{});  // lower than its borders: they shrink
  });
  EXPECT_TRUE(Looks(8, 108, {255, 0, 0}));
  // The corner ends at 16 from the left and 184 from below, so this is just inside; 18 across is
  // already the edge.
  EXPECT_TRUE(Looks(14, 186, {255, 0, 0}));
  EXPECT_TRUE(Looks(18, 192, {0, 255, 0}));
  EXPECT_TRUE(Looks(182, 192, {0, 255, 0}));
  EXPECT_TRUE(Looks(8, 150, {0, 0, 255}));
  EXPECT_TRUE(Looks(20, 150, {255, 255, 255}));
  // One pixel outside the pill's box but within its reach of 2; 6, 6 lies beyond it.
  EXPECT_TRUE(Looks(9, 9, {255, 0, 0}));
  EXPECT_TRUE(Looks(6, 6, {0, 0, 0}));
  EXPECT_TRUE(Looks(18, 9, {0, 255, 0}));
  EXPECT_TRUE(Looks(60, 22, {255, 255, 255}));
  // Two borders of 16 don't fit into 16, so each shrinks to 8.
  EXPECT_TRUE(Looks(124, 12, {255, 0, 0}));
  EXPECT_TRUE(Looks(150, 12, {0, 255, 0}));
}

TEST_F(PictureTest, PartsOfAPictureStandWhereTheWholeWouldShowThem) {
  Sprite halves = Tiles({{"FF0000", "00FF00"}, {"0000FF", "FFFFFF"}});
  Sprite bar = Tiles({{"FF0000", "00FF00", "0000FF"}});
  bar.border = {16, 0, 16, 0};
  Draw([&](Painter& painter) {
    // The right half of the tiles: green above white.
    painter.Image(halves, {0, 100, 50, 100}, Paint{}, {0.5f, 0, 0.5f, 1});
    painter.Image(bar, {0, 0, 100, 16}, Paint{}, {0, 0, 0.5f, 1});  // the left half of a bar of 200
  });
  EXPECT_TRUE(Looks(25, 180, {0, 255, 0}));
  EXPECT_TRUE(Looks(25, 120, {255, 255, 255}));
  EXPECT_TRUE(Looks(8, 8, {255, 0, 0}));
  EXPECT_TRUE(Looks(24, 8, {0, 255, 0}));
  // Had the bar been fitted into 100, its blue end would begin at 84. As half of 200 it is still
  // in the middle slice here.
  EXPECT_TRUE(Looks(97, 8, {0, 255, 0}));
  EXPECT_TRUE(Looks(103, 8, {0, 0, 0}));
}

TEST_F(PictureTest, ClipsCutEachOtherAndEndWithTheirPop) {
  const Sprite white = Tiles({{"FFFFFF"}});
  const Box all{0, 0, 200, 200};
  Draw([&](Painter& painter) {
    painter.PushClip({20, 20, 100, 100});
    // The two clips share 80 to 120 in both directions.
    painter.PushClip({80, 80, 100, 100});
    painter.Image(white, all, Tint("FF0000"));
    painter.PopClip();
    painter.Image(white, {0, 30, 200, 10}, Tint("00FF00"));
    // An empty clip hides what is drawn in it; otherwise the red at 100, 100 would turn white.
    painter.PushClip({50, 50, 0, 0});
    painter.Image(white, all, Tint("FFFFFF"));
    painter.PopClip();
    painter.PopClip();
    painter.Image(white, {0, 150, 10, 10}, Tint("0000FF"));
  });
  EXPECT_TRUE(Looks(100, 100, {255, 0, 0}));
  EXPECT_TRUE(Looks(70, 100, {0, 0, 0}));
  EXPECT_TRUE(Looks(130, 100, {0, 0, 0}));
  EXPECT_TRUE(Looks(25, 35, {0, 255, 0}));
  EXPECT_TRUE(Looks(15, 35, {0, 0, 0}));
  EXPECT_TRUE(Looks(5, 155, {0, 0, 255}));
}

// Draw calls are joined out of order; what lies on top must not change by it.
TEST_F(PictureTest, LaterThingsLieOnTopWhateverTheirTexture) {
  // Four textures, so neighbours in the list can't simply share a call. The third is not quite
  // opaque and must not count as covering.
  const Sprite sprites[] = {Tiles({{"FFFFFF"}}), Tiles({{"FFFFFF"}}), Tiles({{"FFFFFFFE"}}),
                            Tiles({{"FFFFFF"}})};
  // A fixed seed gives the same scene on each run.
  std::mt19937 random(7);
  const auto pick = [&](int most) { return static_cast<int>(random() % most); };
  std::vector<std::array<int, 3>> wanted(kSize * kSize);
  Draw([&](Painter& painter) {
    for (int i = 0; i < 400; ++i) {
      const int x = pick(190), y = pick(190), width = 2 + pick(40), height = 2 + pick(40);
      const std::array<int, 3> color{pick(256), pick(256), pick(256)};
      Paint paint;
      paint.tint = {color[0] / 255.f, color[1] / 255.f, color[2] / 255.f, 1};
      painter.Image(sprites[pick(4)], {float(x), float(y), float(width), float(height)}, paint);
      // The same box is filled in by hand, later over earlier, and cut where it leaves the
      // picture.
      for (int v = y; v < std::min(y + height, kSize); ++v)
        for (int u = x; u < std::min(x + width, kSize); ++u) wanted[v * kSize + u] = color;
    }
  });
  int wrong = 0;
  for (int y = 0; y < kSize; ++y)
    for (int x = 0; x < kSize; ++x) wrong += !Looks(x, y, wanted[y * kSize + x], 3);
  EXPECT_EQ(wrong, 0);
}

TEST_F(PictureTest, AListOfCardsWithTextsTakesFewDrawCalls) {
  const Sprite card = Tiles({{"203080"}});
  const engine::TextLayout title("Title", {.size = 10}, {});
  Draw([&](Painter& painter) {
    for (int i = 0; i < 5; ++i) {
      // Cards are 30 high and 40 apart, so none touches another or another's title; the cards can
      // go into one call and the titles into a second.
      painter.Image(card, {0, i * 40.f, 200, 30}, Paint{});
      painter.Text(title, {4, i * 40.f + 15}, Paint{});
    }
  });
  EXPECT_LE(engine::Frame::LastCounts().drawCalls, 2);
}

TEST_F(PictureTest, WhatAFullPictureHidesIsNotDrawn) {
  const Sprite solid = Tiles({{"203080"}}), clear = Tiles({{"FF0000FE"}}), small = Tiles({{"00FF00"}});
  const Box all{0, 0, 200, 200}, part{50, 50, 20, 20};
  const auto drawn = [&](const Sprite& cover, const Paint& paint, const Box& box) {
    Draw([&](Painter& painter) {
      for (int i = 0; i < 10; ++i) painter.Image(small, part, Paint{});
      painter.Image(cover, box, paint);
      painter.Image(small, {0, 0, 20, 20}, Paint{});
    });
    // An image here takes four vertices, so this is the number of images drawn.
    return engine::Frame::LastCounts().vertices / 4;
  };
  // The cover hides the ten before it; it and the one on top remain.
  EXPECT_EQ(drawn(solid, {}, all), 2);
  EXPECT_TRUE(Looks(60, 60, {32, 48, 128}));
  EXPECT_TRUE(Looks(10, 10, {0, 255, 0}));
  // Ten, the cover and one on top are 12. Nothing may be left out when the texture or the tint
  // lets something through, or when the cover misses a single column.
  EXPECT_EQ(drawn(clear, {}, all), 12);
  EXPECT_EQ(drawn(solid, Tint("FFFFFF80"), all), 12);
  EXPECT_EQ(drawn(solid, {}, {1, 0, 199, 200}), 12);
}

// A light takes an octagon instead of a square, and a frame none of its empty middle; both look as before.
TEST_F(PictureTest, ClearPartsOfASpriteAreNotDrawn) {
  engine::Pixels light{96, 96, {}}, frame{96, 96, {}};
  for (int i = 0; i < 96 * 96; ++i) {
    // Measured from the middle, which lies between texels 47 and 48.
    const float x = i % 96 - 47.5f, y = i / 96 - 47.5f;
    const float far = std::hypot(x, y) / 46, edge = std::max(std::abs(x), std::abs(y));
    for (const int part : {255, 200, 80, static_cast<int>(255 * std::max(1 - far, 0.f))})
      light.rgba.push_back(static_cast<uint8_t>(part));
    // Opaque beyond 30 from the middle, a rim of 18 texels; the borders of 20 hold it, so the
    // middle slice is wholly clear.
    for (const int part : {255, 255, 255, edge > 30 ? 255 : 0})
      frame.rgba.push_back(static_cast<uint8_t>(part));
  }
  Sprite glow, rim;
  glow.texture = engine::Texture::Make(light), rim.texture = engine::Texture::Make(frame);
  glow.size = rim.size = {96, 96};
  rim.border = {20, 20, 20, 20};
  const auto draw = [&] {
    Draw([&](Painter& painter) {
      painter.Image(glow, {0, 0, 150, 120}, Paint{});
      painter.Image(rim, {20, 20, 180, 180}, Paint{});
    });
    return picture_.rgba;
  };
  // Drawn without shapes first, as the measure for the second picture.
  const auto whole = draw();
  glow.shape = engine::SpriteShape::Of(light, 0, 0, 96, 96, {0, 0, 0, 0});
  rim.shape = engine::SpriteShape::Of(frame, 0, 0, 96, 96, {20, 20, 20, 20});
  // A regular octagon cuts 1 / (2 + √2), about 0.29 of the side, off each corner of its square.
  EXPECT_NEAR(glow.shape.corner, 0.29f, 0.02f);
  EXPECT_TRUE(rim.shape.hollow);
  const auto cut = draw();
  int worst = 0;
  for (size_t i = 0; i < cut.size(); ++i) worst = std::max(worst, std::abs(cut[i] - whole[i]));
  EXPECT_LE(worst, 4);
}

// A dialog over a level: what it darkens is drawn once and kept, and nobody sees a difference.
TEST_F(PictureTest, WhatStandsStillUnderAVeilLooksAsIfItWereDrawnAnew) {
  Sprite card = Tiles({{"2030FF", "FF8020"}, {"10FF40", "FFFFFF"}});
  const Sprite white = Tiles({{"FFFFFF"}});
  // below moves what lies under the veil, above moves what lies over it.
  const auto draw = [&](int below, int above) {
    Draw([&](Painter& painter) {
      painter.Image(card, {10.f + below, 20, 150, 130}, Paint{});
      painter.Image(white, {30, 40, 100, 100}, Tint("40202080", true));
      painter.Image(white, {0, 0, 200, 200}, Tint("102040A0"));
      painter.Image(white, {50.f + above, 60, 40, 40}, Tint("FFFFFF80"));
    });
    return picture_.rgba;
  };
  const auto unkept = [&](int below, int above) {
    draw(below + 50, 0);  // something else: nothing is kept
    return draw(below, above);
  };
  const auto still = unkept(0, 9), moved = unkept(7, 9);
  // Ten frames with the lower part unchanged give it the chance to be kept; the pictures must
  // still equal the fresh ones, also once the card has moved.
  for (int above = 0; above < 10; ++above) draw(0, above);
  EXPECT_EQ(draw(0, 9), still);
  EXPECT_EQ(draw(7, 9), moved);
  for (int i = 0; i < 9; ++i) draw(0, i);
  // Turns the whole card of 32 by 32 white. No position changes, so the write itself must end the
  // keeping.
  card.texture->Write(0, 0, {32, 32, std::vector<uint8_t>(32 * 32 * 4, 255)});
  EXPECT_NE(draw(0, 9), still);
}

// What nobody draws is given away, and comes back when somebody does.
TEST_F(PictureTest, UnusedTexturesAreReadAgain) {
  int read = 0;
  const auto picture = [&read] {
    ++read;
    return engine::TextureLevels({1, 1, {0, 255, 0, 255}}, false);
  };
  Sprite sprite;
  // The first call fills the texture, which makes read 1; the function is handed over as well, to
  // be called again when the content is gone.
  sprite.texture = engine::Texture::Make(picture(), picture);
  sprite.size = {1, 1};
  const auto draw = [&] {
    Draw([&](Painter& painter) { painter.Image(sprite, {0, 0, 200, 200}, Paint{}); });
    return At(100, 100);
  };
  const std::array<int, 3> green{0, 255, 0};
  EXPECT_EQ(draw(), green);
  // 5 must not give the texture away, 60 must.
  engine::Device::Get().Tidy(5);
  EXPECT_EQ(draw(), green);
  EXPECT_EQ(read, 1);
  engine::Device::Get().Tidy(60);
  EXPECT_EQ(draw(), green);
  EXPECT_EQ(read, 2);
}

TEST_F(PictureTest, TexturesOfAClosedWindowAreEmptyButHarmless) {
  const Sprite old = Tiles({{"FFFFFF"}});
  engine::Window::Close();
  std::string error;
  ASSERT_TRUE(engine::Window::Open({.width = kSize, .height = kSize, .hidden = true}, error)) << error;
  const Sprite fresh = Tiles({{"00FF00"}});
  // old belongs to the closed window; writing to it and drawing it must not disturb fresh.
  old.texture->Write(0, 0, {1, 1, {1, 2, 3, 4}});
  Draw([&](Painter& painter) {
    painter.Image(fresh, {0, 0, 50, 50}, Paint{});
    painter.Image(old, {100, 0, 50, 50}, Paint{});
  });
  EXPECT_TRUE(Looks(25, 25, {0, 255, 0}));
}

TEST(NoDrawing, EverythingButPixelsWorks) {
  std::string error;
  ASSERT_TRUE(engine::Window::Open({.width = 640, .height = 360, .drawing = false}, error)) << error;
  EXPECT_EQ(engine::Window::Size(), engine::Vec2(640, 360));
  // 2 by 3 pixels of four bytes are 24.
  EXPECT_EQ(engine::Texture::Make({2, 3, std::vector<uint8_t>(24)})->Height(), 3);
  int resized = 0;
  engine::Window::onResize = [&] { ++resized; };
  engine::Window::Resize(800, 600);
  EXPECT_EQ(resized, 1);
  engine::Frame::Draw();
  EXPECT_TRUE(engine::Window::Screenshot().rgba.empty());
  // The callback refers to a local variable, so it has to go before the test ends.
  engine::Window::onResize = nullptr;
  engine::Window::Close();
}
