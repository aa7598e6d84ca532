// How many times a screen's pixels are drawn over: what its pictures cost where software draws or a phone
// must stay cool. 1 is a single picture that fills the screen.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <string>

#include "engine/app/frame.h"
#include "engine/render/device.h"
#include "engine/render/texture_levels.h"
#include "scripted_game.h"

namespace {

// Counts how often the pixels of a picture are drawn to, in place of the graphics device.
class LayerCounter : public engine::Device {
 public:
  double layers = 0;
  bool Draws() const override { return true; }
  // Only the size and the opacity of the first level are kept, since counting needs no pixels.
  std::shared_ptr<engine::Texture> MakeTexture(engine::TextureLevels picture, bool,
                                               std::function<engine::TextureLevels()>) override {
    return std::make_shared<Picture>(picture.levels[0].width, picture.levels[0].height, picture.opaque);
  }
  // Takes the indices in threes and ignores the batches. Two triangles that fill the screen hit
  // 192 * 108 = 20736 samples, which gives 1 layer. Each call replaces the number of the last one,
  // so the counter tells of the latest draw only.
  void Draw(std::span<const engine::DeviceVertex> vertices, std::span<const uint32_t> indices,
            std::span<const engine::DeviceBatch>) override {
    long hits = 0;
    for (size_t i = 0; i + 2 < indices.size(); i += 3)
      hits += Hits(vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]);
    layers = static_cast<double>(hits) / (kColumns * kRows);
  }

 private:
  static constexpr int kColumns = 192, kRows = 108;
  struct Picture : engine::Texture {
    Picture(int width, int height, bool opaque) { width_ = width, height_ = height, opaque_ = opaque; }
    void Write(int, int, const engine::Pixels&) override {}
  };
  // Samples within the triangle.
  static long Hits(const engine::DeviceVertex& a, const engine::DeviceVertex& b,
                   const engine::DeviceVertex& c) {
    engine::Vec2 p[3];
    const engine::DeviceVertex* corners[] = {&a, &b, &c};
    for (int i = 0; i < 3; ++i) {
      const engine::Vec4& at = corners[i]->position;
      // From clip space to the grid: x = 0.5 with w = 1 becomes (0.5 + 1) * 96 = 144 of 192
      // columns. The lower limit for w prevents a division by zero or by a negative number.
      p[i] = (engine::Vec2(at) / std::max(at.w, 1e-4f) + 1.f) * engine::Vec2(kColumns / 2.f, kRows / 2.f);
    }
    // Twice the signed area of the triangle of the three points; its sign tells on which side of
    // the line the point lies.
    const auto side = [](engine::Vec2 from, engine::Vec2 to, engine::Vec2 point) {
      return (to.x - from.x) * (point.y - from.y) - (to.y - from.y) * (point.x - from.x);
    };
    // Turns both windings into the same case, so triangles count whichever way they face.
    const float sign = side(p[0], p[1], p[2]) < 0 ? -1.f : 1.f;
    // First and one past the last cell to look at: corners at 10.2, 40.7 and 25 give 10 to 41.
    // Clamping keeps the loops on the grid and leaves an empty range for a triangle wholly beside
    // it.
    const auto range = [](float x, float y, float z, int most) {
      return std::pair(std::clamp(static_cast<int>(std::min({x, y, z})), 0, most),
                       std::clamp(static_cast<int>(std::max({x, y, z})) + 1, 0, most));
    };
    const auto [left, right] = range(p[0].x, p[1].x, p[2].x, kColumns);
    const auto [bottom, top] = range(p[0].y, p[1].y, p[2].y, kRows);
    long hits = 0;
    for (int y = bottom; y < top; ++y)
      for (int x = left; x < right; ++x) {
        // Samples lie in the middle of their cells.
        const engine::Vec2 at(x + 0.5f, y + 0.5f);
        // A sample exactly on one of the first two edges counts, one on the third does not.
        hits += sign * side(p[0], p[1], at) >= 0 && sign * side(p[1], p[2], at) >= 0 &&
                sign * side(p[2], p[0], at) > 0;
      }
    return hits;
  }
};

// The device owns the counter once it is set; the plain pointer remains for reading the result.
// The counter is put in place before the game starts, so the game's start already meets it.
struct Counted {
  ScriptedGame game{false};
  LayerCounter* counter = new LayerCounter;
  Counted() {
    engine::Device::Set(std::unique_ptr<engine::Device>(counter));
    game.Start();
  }
};
// Made at the first call and never deleted. All screens share this one game, which therefore
// stands where the last script has left it.
Counted& TheGame() {
  static Counted& game = *new Counted;
  return game;
}

void Layers(benchmark::State& state, const std::string& commands) {
  for (auto _ : state) {
    bool isRunning = TheGame().game.Run(commands);
    for (int i = 0; i < 10; ++i) {  // what stands still is kept as a picture
      engine::Frame::Draw();
      // After a failure no further script is run, and the error is reported once the draws are
      // done.
      isRunning = isRunning && TheGame().game.Run("wait 0.02");
    }
    if (!isRunning) return state.SkipWithError("the script has failed");
  }
  state.counters["layers"] = TheGame().counter->layers;
  state.counters["draw_calls"] = engine::Frame::LastCounts().drawCalls;
}

// One after the other, as a player sees them.
constexpr const char* kScreens[][2] = {
    {"Loading", "await open LoadingUI\nwait 0.2"},
    {"Title", "await open HomeUI\nawait closed LoadingUI\nwait 2"},
    {"Songs", "tap HomeUI.btnMode_Login\nawait open MusicInfoUI\nwait 3"},
    {"Settings", "tap Top_UserInfoUI.btnSetting\nawait open SettingUI\nwait 1"},
    {"LoadingALevel",
     "tap SettingUI.btnBack\nawait closed SettingUI\nwait 1\n"
     "tap MusicInfoUI.MusicInfoUI_LevelItem[1].btnPlay\nawait open LoadingUI\nwait 0.05"},
    {"LevelItems", "await open LevelFunItemUI\nawait closed LoadingUI\nwait 1"},
    {"Playing", "tap LevelFunItemUI.btnStart\nawait closed LevelFunItemUI\nautoplay perfect 12"},
    {"Pause", "tap MainUI.btnPause\nawait open PauseUI\nwait 1"},
    {"Result", "tap PauseUI.btnStart\nwait 4\nautoplay perfect\nawait open SettleUI\nwait 4"},
};
// Initialising this constant registers the benchmarks before main runs. They must keep the order
// of the table, because a script begins on the screen that the one before has reached, and each
// runs once, because its commands move the game on.
[[maybe_unused]] const bool registered = [] {
  for (const auto& [name, commands] : kScreens)
    benchmark::RegisterBenchmark(name, Layers, std::string(commands))->Iterations(1);
  return true;
}();

}  // namespace
