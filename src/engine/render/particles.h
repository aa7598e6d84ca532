#pragma once
#include <string>
#include <vector>

#include "engine/render/drawable.h"

namespace engine {

// Belongs to a dialog that darkens the world. While one is open, the world stands still: hardly anything of
// it is seen, and a picture in which nothing moves is drawn only once.
class Veil : public ComponentOf<Veil> {
 public:
  static bool Lies() { return count_ > 0; }
  void OnEnable() override { ++count_; }
  void OnDisable() override { --count_; }

 private:
  static inline int count_ = 0;
};

// Small pictures that are born, drift and fade; on a canvas (units, y up) as well as in the world.
// Attributes (a pair "a b" is a random range): sprite, rate (a second), burst (at each start), most, life,
// speed, direction="degrees spread" (0 = right, 90 = up), gravity="x y", area="w h" (where they are born),
// size, grow (size at the end ÷ at the birth), color, colorEnd, alpha="0 1 0" (over the life), spin (degrees
// a second), turn, additive, loop, duration, prewarm, stretch (length by speed), floor="true" (x and z
// instead of x and y), playing.
class ParticleSystem : public ComponentOf<ParticleSystem, Drawable> {
 public:
  struct Range {
    float low = 0, high = 0;
  };
  SpriteRef sprite;
  Range life{1, 1}, speed{0, 0}, size{10, 10}, spin{0, 0}, turn{0, 0};
  float rate = 0, duration = 1, grow = 1, directionDegrees = 90, spreadDegrees = 0, stretch = 0;
  int burst = 0, most = 200;
  Vec2 area{0}, gravity{0};
  Color color, colorEnd;
  std::vector<float> alpha{1};
  bool loop = true, prewarm = false, floor = false, playing = true;

  void Play();  // from the start
  void Stop();  // no new ones; those alive finish
  bool IsAlive() const;

  void Load(const Attributes& attributes) override;
  void OnEnable() override;
  void OnFrame(float seconds) override;
  unsigned Steps() const override { return kFrame; }
  void Draw(Painter& painter) override;

 private:
  struct Particle {
    Vec3 position{0};
    Vec2 velocity{0};
    float age = 0, life = 1, size = 1, turn = 0, spin = 0;
  };
  void Emit(int count);
  void Advance(float seconds);
  std::vector<Particle> particles_;
  std::vector<Vertex> vertices_;  // kept between frames to save their memory
  std::vector<uint16_t> indices_;
  float time_ = 0, owed_ = 0;
};

}  // namespace engine
