/*
 * Simulates small pictures on the CPU and draws them as one batch of quads. Play empties the list,
 * emits the first burst and may run ahead; after that OnFrame calls Advance, which moves and ages
 * the particles, drops the dead ones and asks Emit for those now due. Draw turns the same list
 * into vertices, with size, colour and alpha worked out from age ÷ life, so nothing that can be
 * derived is stored in a particle.
 */
#include "engine/render/particles.h"

#include <algorithm>
#include <cmath>
#include <random>

#include <glm/trigonometric.hpp>

#include "engine/scene/attributes.h"
#include "engine/scene/scene_object.h"

namespace engine {
namespace {

float Random(float low, float high) {
  // One source with a fixed seed serves all systems, so the numbers come in the same order in each
  // run.
  static std::minstd_rand source{20};
  return low + (high - low) * static_cast<float>(source() - source.min()) / (source.max() - source.min());
}
float Random(const ParticleSystem::Range& range) {
  return Random(range.low, range.high);
}

ParticleSystem::Range ReadRange(const Attributes& attributes, std::string_view name,
                                ParticleSystem::Range fallback) {
  const std::vector<float> values = attributes.Numbers(name);
  if (values.empty()) return fallback;
  // A single number gives a range without width: "3" is 3 to 3, "2 5" is 2 to 5.
  return {values.front(), values.back()};
}

// The value of a line through evenly spaced points.
float Along(const std::vector<float>& points, float t) {
  if (points.size() < 2) return points.empty() ? 1 : points[0];
  // With points 0, 1, 0 and t = 0.75, `at` is 1.5, `i` is 1 and the result 0.5. At t = 1 `i` is
  // held at the last but one, so that `i + 1` still exists.
  const float at = std::clamp(t, 0.f, 1.f) * (points.size() - 1);
  const size_t i = std::min(static_cast<size_t>(at), points.size() - 2);
  return points[i] + (points[i + 1] - points[i]) * (at - i);
}

}  // namespace

void ParticleSystem::Load(const Attributes& attributes) {
  Drawable::Load(attributes);
  if (attributes.Has("sprite")) sprite = Sprites::Get(attributes.Text("sprite"));
  life = ReadRange(attributes, "life", life);
  speed = ReadRange(attributes, "speed", speed);
  size = ReadRange(attributes, "size", size);
  spin = ReadRange(attributes, "spin", spin);
  turn = ReadRange(attributes, "turn", turn);
  rate = attributes.Number("rate", rate);
  duration = attributes.Number("duration", duration);
  grow = attributes.Number("grow", grow);
  const Vec2 direction = attributes.Pair("direction", {directionDegrees, spreadDegrees});
  directionDegrees = direction.x, spreadDegrees = direction.y;
  stretch = attributes.Number("stretch", stretch);
  burst = attributes.Whole("burst", burst);
  // Each particle takes four vertices and the indices have 16 bits: 16000 × 4 = 64000 stays below
  // 65536.
  most = std::clamp(attributes.Whole("most", most), 0, 16000);
  area = attributes.Pair("area", area);
  gravity = attributes.Pair("gravity", gravity);
  // The colour goes into the vertices in Draw, which also hands over `paint`; the tint is
  // therefore reset here. `color` must be set before it serves as the fallback for `colorEnd`.
  color = paint.tint;
  paint.tint = Color{};
  colorEnd = attributes.Colour("colorEnd", color);
  if (attributes.Has("alpha")) alpha = attributes.Numbers("alpha");
  loop = attributes.Flag("loop", loop);
  prewarm = attributes.Flag("prewarm", prewarm);
  floor = attributes.Flag("floor", floor);
  playing = attributes.Flag("playing", playing);
}

void ParticleSystem::OnEnable() {
  if (playing) Play();
}

void ParticleSystem::Play() {
  playing = true;
  time_ = owed_ = 0;
  particles_.clear();
  Emit(burst);
  if (!prewarm) return;
  constexpr float kStep = 0.1f;
  // Runs ahead by the longest life, at most 60 seconds, in coarse steps: a life of up to 2 seconds
  // takes about 20 of them.
  for (float at = 0; at < std::min(life.high, 60.f); at += kStep) Advance(kStep);
}

void ParticleSystem::Stop() {
  playing = false;
}

bool ParticleSystem::IsAlive() const {
  return playing || !particles_.empty();
}

// What goes beyond `most` is dropped, not made up for later.
void ParticleSystem::Emit(int count) {
  for (int i = 0; i < count && static_cast<int>(particles_.size()) < most; ++i) {
    Particle particle;
    particle.position = {Random(-area.x, area.x) / 2, Random(-area.y, area.y) / 2, 0};
    // Direction 90 with spread 30 gives angles from 75 to 105 degrees.
    const float angle = glm::radians(directionDegrees + Random(-spreadDegrees, spreadDegrees) / 2);
    particle.velocity = Vec2(std::cos(angle), std::sin(angle)) * Random(speed);
    // Draw divides by the life, so it must not be 0.
    particle.life = std::max(Random(life), 0.01f);
    particle.size = Random(size);
    particle.turn = Random(turn);
    particle.spin = Random(spin);
    particles_.push_back(particle);
  }
}

void ParticleSystem::OnFrame(float seconds) {
  if (Object()->Rect() || !Veil::Lies()) Advance(seconds);
}

void ParticleSystem::Advance(float seconds) {
  for (Particle& particle : particles_) {
    particle.age += seconds;
    particle.velocity += gravity * seconds;
    particle.position += Vec3(particle.velocity * seconds, 0);
    particle.turn += particle.spin * seconds;
  }
  // Comes before the check of `playing`, so that a stopped system still dies out, and before Emit,
  // so that the dead make room for new ones.
  std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.life; });
  if (!playing) return;
  time_ += seconds;
  // Carries fractions between frames: at 0.4 a frame, the third frame reaches 1.2, emits one and
  // keeps 0.2. The limit keeps a very long frame from piling up a debt.
  owed_ = std::min(owed_ + rate * seconds, static_cast<float>(most));
  const int due = static_cast<int>(owed_);
  owed_ -= due;
  Emit(due);
  if (time_ < duration) return;
  if (!loop) {
    playing = false;
    return;
  }
  // Keeps the overshoot: with a duration of 1, a time of 1.25 goes on from 0.25. The lower bound
  // avoids a remainder by 0.
  time_ = std::fmod(time_, std::max(duration, 0.01f));
  Emit(burst);
}

void ParticleSystem::Draw(Painter& painter) {
  if (particles_.empty() || !sprite) return;
  if (!floor) painter.SetMatrix(FacingCamera());
  const float ratio = sprite->size.x > 0 ? sprite->size.y / sprite->size.x : 1;
  vertices_.clear();
  indices_.clear();
  for (const Particle& particle : particles_) {
    const float t = particle.age / particle.life;
    const float width = particle.size * (1 + (grow - 1) * t);
    const float pace = stretch > 0 ? glm::length(particle.velocity) : 0;
    float angle = glm::radians(particle.turn);
    // A stretched particle points where it flies and ignores its turn; one that stands still keeps
    // it.
    if (pace > 0) angle = std::atan2(particle.velocity.y, particle.velocity.x);
    const Vec2 along = Vec2(std::cos(angle), std::sin(angle)) * ((width + pace * stretch) / 2);
    const Vec2 across = Vec2(-std::sin(angle), std::cos(angle)) * (width * ratio / 2);
    Color shade = Mix(color, colorEnd, t);
    shade.a *= Along(alpha, t);
    const auto first = static_cast<uint16_t>(vertices_.size());
    const auto add = [&](Vec2 offset, Vec2 uv) {
      const Vec3 place = particle.position + Vec3(offset, 0);
      // On the floor, the height within the picture becomes depth, and z becomes the height.
      vertices_.push_back({floor ? Vec3(place.x, place.z, place.y) : place, uv, shade});
    };
    add(-along - across, {0, 1});
    add(along - across, {1, 1});
    add(along + across, {1, 0});
    add(-along + across, {0, 0});
    for (const int i : {0, 1, 2, 0, 2, 3}) indices_.push_back(static_cast<uint16_t>(first + i));
  }
  painter.Triangles(*sprite, vertices_, indices_, paint);
}

}  // namespace engine
