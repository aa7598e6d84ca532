/*
 * Measures the processor time that one busy picture costs when it goes through BatchPainter,
 * against nearly the same rectangles handed to the device as ready vertices. Screen holds the
 * sprites, texts and painter of the full picture, and Bare holds vertices, indices and batches
 * worked out once in its constructor. All three benchmarks time their drawing with Measure.
 * BareFrame leaves its result in bareSeconds and the other two divide by it, so it has to be
 * registered, and run, before them.
 */
#include <benchmark/benchmark.h>

#include <cstdio>
#include <cstdlib>
#include <memory>
#include <vector>

#include "engine/app/window.h"
#include "engine/render/batch_painter.h"
#include "engine/render/text_layout.h"
#include "engine/scene/screen.h"

// A menu as busy as any: three layers over the whole picture, forty cards with two texts each, two hundred
// lights. Processor time of all threads, since software draws where there is no graphics hardware.
namespace {

using engine::Box;
using engine::DeviceBatch;
using engine::DeviceVertex;
using engine::Vec2;

constexpr int kWidth = 1280, kHeight = 720, kCards = 40, kLights = 200;

// A window that can't be opened ends the whole process with status 1, so the benchmarks go on
// without checking anything.
void OpenWindow(bool drawing) {
  std::string error;
  if (engine::Window::Open({.width = kWidth, .height = kHeight, .hidden = true, .drawing = drawing}, error))
    return;
  std::fprintf(stderr, "%s\n", error.c_str());
  std::exit(1);
}

engine::Sprite Plain(int size, uint8_t alpha) {
  // All bytes start at 200, then every fourth one from index 3 becomes the alpha: a size of 2
  // gives 16 bytes with alpha at 3, 7, 11 and 15. The cast comes before the multiplication, so the
  // product is worked out in size_t.
  std::vector<uint8_t> rgba(static_cast<size_t>(size) * size * 4, 200);
  for (size_t i = 3; i < rgba.size(); i += 4) rgba[i] = alpha;
  engine::Sprite sprite;
  sprite.texture = engine::Texture::Make({size, size, std::move(rgba)});
  sprite.size = {size, size};
  return sprite;
}

struct Screen {
  engine::Sprite back = Plain(1024, 255), card = Plain(128, 220);
  std::vector<std::unique_ptr<engine::TextLayout>> texts;
  engine::BatchPainter painter;

  Screen() {
    card.border = {40, 40, 40, 40};
    // Card i owns texts 2i and 2i + 1; Paint relies on this order when it picks them.
    for (int i = 0; i < kCards; ++i) {
      texts.push_back(std::make_unique<engine::TextLayout>("Clair de Lune", engine::TextStyle{.size = 24},
                                                           engine::TextBox{}));
      texts.push_back(std::make_unique<engine::TextLayout>("每周任务 98640", engine::TextStyle{.size = 18},
                                                           engine::TextBox{}));
    }
  }
  // Five columns and eight rows around the middle of the picture. Card 7 is in column 2 of row 1,
  // at x = -620 + 500 = -120 and y = -350 + 88 = -262. The last one, 39, ends at 620 and 346,
  // still within the half size of 640 by 360.
  static Box CardBox(int i) { return {-620.f + i % 5 * 250, -350.f + i / 5 * 88, 240, 80}; }
  // The remainders scatter the lights without chance, so the picture is the same in every run.
  // Light 40 has 1480 % 1260 = 220 and 3640 % 700 = 140, which puts it at -420, -220. The moduli
  // leave room for the 16 units of its size before the right and upper edge.
  static Box LightBox(int i) { return {-640.f + i * 37 % 1260, -360.f + i * 91 % 700, 16, 16}; }

  void Paint() {
    const Box all{-kWidth / 2.f, -kHeight / 2.f, kWidth, kHeight};
    painter.Begin(engine::Window::Size());
    engine::Mat4 flat(1);
    // Boxes are measured from the middle of the picture. The scale 2 / 1280 takes x = 640 to 1,
    // and 2 / 720 takes y = 360 to 1.
    flat[0][0] = 2.f / kWidth, flat[1][1] = 2.f / kHeight;
    painter.SetCamera(flat);
    engine::Paint shade, light;
    shade.tint = {0, 0, 0.2f, 0.5f};
    light.additive = true;
    light.tint.a = 0.1f;
    painter.Image(back, all, {}, {0, 0, 1, 1});
    painter.Image(card, all, shade, {0, 0, 1, 1});
    painter.Image(back, all, light, {0, 0, 1, 1});
    for (int i = 0; i < kCards; ++i) {
      const Box box = CardBox(i);
      painter.Image(card, box, {}, {0, 0, 1, 1});
      painter.Text(*texts[i * 2], {box.x + 10, box.y + 55}, {}, -1);
      painter.Text(*texts[i * 2 + 1], {box.x + 10, box.y + 25}, {}, -1);
    }
    for (int i = 0; i < kLights; ++i) painter.Image(card, LightBox(i), light, {0, 0, 1, 1});
    painter.Finish();
  }
};

// The least that any program has to do for the same picture: ready vertices, no texts.
struct Bare {
  engine::Sprite back = Plain(1024, 255), card = Plain(128, 220);
  std::vector<DeviceVertex> vertices;
  std::vector<uint32_t> indices;
  std::vector<DeviceBatch> batches;

  // Does the painter's work by hand: corners go straight from picture units to the range of -1 to
  // 1, so x = -640 becomes -1280 / 1280 = -1.
  void Quad(const Box& box, uint8_t alpha, bool additive) {
    const auto first = static_cast<uint32_t>(vertices.size());
    for (const Vec2 corner : {Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(0, 1)}) {
      DeviceVertex v;
      v.position = {(box.x + corner.x * box.width) * 2 / kWidth,
                    (box.y + corner.y * box.height) * 2 / kHeight, 0, 1};
      v.uv = corner;
      // Colour is multiplied by alpha beforehand. With blending for such colours, an alpha of 0
      // adds the light without dimming what is below it. The 25 stands for about 0.1 of 255, as
      // the tint of the lights in Screen does.
      v.color = {alpha, alpha, alpha, additive ? uint8_t{0} : alpha};
      vertices.push_back(v);
    }
    // Two triangles share the corners 0 and 2; a quad whose first vertex is 4 gets 4, 5, 6, 4, 6,
    // 7.
    for (const int i : {0, 1, 2, 0, 2, 3}) indices.push_back(first + i);
  }
  // A batch takes all indices added since the one before it ended, so the quads have to be added
  // first. The three layers start at 0, 6 and 12 with 6 indices each, and the last batch starts at
  // 18 with 240 * 6 = 1440.
  void EndBatch(const engine::Sprite& sprite, bool solid) {
    const uint32_t first = batches.empty() ? 0 : batches.back().firstIndex + batches.back().indexCount;
    batches.push_back({sprite.texture, false, solid, first, static_cast<uint32_t>(indices.size()) - first});
  }
  Bare() {
    const Box all{-kWidth / 2.f, -kHeight / 2.f, kWidth, kHeight};
    Quad(all, 255, false), EndBatch(back, true);
    Quad(all, 128, false), EndBatch(card, false);
    Quad(all, 25, true), EndBatch(back, false);
    // Cards and lights share a texture and differ only in the colours of their vertices, so one
    // batch holds them all.
    for (int i = 0; i < kCards; ++i) Quad(Screen::CardBox(i), 255, false);
    for (int i = 0; i < kLights; ++i) Quad(Screen::LightBox(i), 25, true);
    EndBatch(card, false);
  }
};

// Seconds for one picture, 0 until BareFrame has run.
double bareSeconds = 0;

double ProcessSeconds() {
  timespec now{};
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

template <class Draw>
double Measure(benchmark::State& state, Draw draw) {
  // Drawn once before the clock is read, so that what is done only the first time isn't spread
  // over the iterations.
  draw();
  const double start = ProcessSeconds();
  for (auto _ : state) {
    engine::Device::Get().Begin({});
    draw();
    // Begin and Read are inside the measured span, so their cost is part of the seconds for one
    // picture.
    engine::Device::Get().Read();
  }
  return (ProcessSeconds() - start) / static_cast<double>(state.iterations());
}

void BareFrame(benchmark::State& state) {
  OpenWindow(true);
  Bare bare;
  bareSeconds =
      Measure(state, [&] { engine::Device::Get().Draw(bare.vertices, bare.indices, bare.batches); });
  engine::Window::Close();
}

void Frame(benchmark::State& state) {
  OpenWindow(true);
  Screen screen;
  const double seconds = Measure(state, [&] { screen.Paint(); });
  state.counters["to_bare"] = seconds / bareSeconds;
  state.counters["draw_calls"] = screen.painter.DrawCalls();
  engine::Window::Close();
}

// What the main thread spends before the graphics device begins.
void FrameWithoutDevice(benchmark::State& state) {
  OpenWindow(false);
  Screen screen;
  const double seconds = Measure(state, [&] { screen.Paint(); });
  state.counters["to_bare"] = seconds / bareSeconds;
}

BENCHMARK(BareFrame)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(60);
BENCHMARK(Frame)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(60);
BENCHMARK(FrameWithoutDevice)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(500);

}  // namespace
