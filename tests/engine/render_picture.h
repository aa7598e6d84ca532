/*
 * Gives tests a hidden window, a way to paint into it, and colour checks on the result. Draw runs
 * the test's painting, then reads the picture back into picture_, which At and Looks examine; so
 * Draw has to come first. Tiles and Tint build sprites and paints from hex colours.
 */
#pragma once
#include <gtest/gtest.h>

#include <array>
#include <functional>
#include <string>

#include "engine/app/frame.h"
#include "engine/app/window.h"
#include "engine/render/device.h"
#include "engine/render/painter.h"

// Draws into memory and looks at single pixels. Units are pixels, from the lower left corner.
class PictureTest : public testing::Test {
 protected:
  static constexpr int kSize = 200;

  PictureTest() {
    std::string error;
    engine::WindowOptions options;
    options.width = options.height = kSize;
    options.hidden = true;
    // EXPECT and not ASSERT, because ASSERT returns a value-less failure that a constructor can't
    // use.
    EXPECT_TRUE(engine::Window::Open(options, error)) << error;
  }
  ~PictureTest() override { engine::Window::Close(); }

  void Draw(const std::function<void(engine::Painter&)>& paint) {
    engine::Frame::Draw(engine::Vec2(kSize), [&](engine::Painter& painter) {
      engine::Mat4 corner(1);
      // The frame has its origin in the middle; the shift by -100 puts 0, 0 into the lower left
      // corner.
      corner[3] = {-kSize / 2.f, -kSize / 2.f, 0, 1};
      painter.SetMatrix(corner);
      paint(painter);
    });
    picture_ = engine::Device::Get().Read();
  }
  std::array<int, 3> At(int x, int y) const {
    // Rows are stored from the top, so y = 30 is row 169. x and y must be from 0 to 199.
    const uint8_t* pixel = &picture_.rgba[((kSize - 1 - y) * static_cast<size_t>(kSize) + x) * 4];
    return {pixel[0], pixel[1], pixel[2]};
  }
  // Each channel may differ by the tolerance, as blending rounds; alpha is not compared.
  testing::AssertionResult Looks(int x, int y, std::array<int, 3> wanted, int tolerance = 2) const {
    const auto seen = At(x, y);
    for (int i = 0; i < 3; ++i)
      if (std::abs(seen[i] - wanted[i]) > tolerance)
        return testing::AssertionFailure()
               << "at " << x << " " << y << " stands " << seen[0] << " " << seen[1] << " " << seen[2]
               << ", not " << wanted[0] << " " << wanted[1] << " " << wanted[2];
    return testing::AssertionSuccess();
  }

  // Columns and rows of a picture by their colours, one texel each, enlarged so that filters don't matter.
  static engine::Sprite Tiles(const std::vector<std::vector<std::string>>& rows, int texels = 16) {
    engine::Pixels pixels;
    // The width comes from the first row, so the other rows need at least as many colours.
    pixels.width = static_cast<int>(rows[0].size()) * texels,
    pixels.height = static_cast<int>(rows.size()) * texels;
    for (int y = 0; y < pixels.height; ++y)
      for (int x = 0; x < pixels.width; ++x) {
        const auto color = engine::Color::Hex(rows[y / texels][x / texels]);
        // Adding a half rounds to the nearest, so that "80" comes out as 128 again even if the
        // float lies slightly below.
        for (const float part : {color.r, color.g, color.b, color.a})
          pixels.rgba.push_back(static_cast<uint8_t>(part * 255 + 0.5f));
      }
    engine::Sprite sprite;
    sprite.texture = engine::Texture::Make(pixels);
    // Size in texels, the measure in which the tests give borders.
    sprite.size = {pixels.width, pixels.height};
    return sprite;
  }
  static engine::Paint Tint(const std::string& hex, bool additive = false) {
    engine::Paint paint;
    paint.tint = engine::Color::Hex(hex);
    paint.additive = additive;
    return paint;
  }

  engine::Pixels picture_;
};
