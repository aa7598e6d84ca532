/*
 * Checks by numbers and by pixels how cameras turn the world into a picture. The first fixture
 * compares projected points, rays and the life of particles without drawing. The second places
 * coloured squares before orthographic cameras, takes a screenshot with Look and reads single
 * pixels back. Both work on the engine's global scene, which is reset when a test ends.
 */
#include <glm/geometric.hpp>

#include "engine/render/drawable.h"
#include "engine/render/particles.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/screen.h"
#include "render_picture.h"
#include "scene_frames.h"

using engine::Camera;
using engine::MeshRenderer;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;

class WorldTest : public SceneTest {
 protected:
  static Camera* MakeCamera(Vec3 place, Vec3 turn) {
    SceneObject* object = SceneObject::Create("camera");
    object->SetLocalPosition(place);
    object->SetLocalEuler(turn);
    return object->Add<Camera>();
  }
};

TEST_F(WorldTest, CamerasLookAlongPositiveZWithTheirFieldOfViewUpright) {
  Camera* camera = MakeCamera({1, 2, -10}, {0, 0, 0});
  // Half of a 90 degree view reaches as far up as the point is away, so 10 units ahead a point 10
  // higher lies on the upper edge, y 1080. The same 540 pixels to the right give 960 + 540 = 1500,
  // and z holds the distance.
  camera->fieldOfView = 90;
  const auto near = [](Vec3 a, Vec3 b) { return glm::length(a - b) < 0.01f; };
  EXPECT_TRUE(near(camera->WorldToScreen({1, 2, 0}), {960, 540, 10}));
  EXPECT_TRUE(near(camera->WorldToScreen({1, 12, 0}), {960, 1080, 10}));
  EXPECT_TRUE(near(camera->WorldToScreen({11, 2, 0}), {1500, 540, 10}));
  camera->Object()->SetLocalEuler({45, 0, 0});  // looks down: what lies ahead moves up
  EXPECT_TRUE(near(camera->WorldToScreen({1, -8, 0}), {960, 540, std::sqrt(200.f)}));
  camera->orthographic = true;
  camera->orthographicSize = 5;
  // The camera stands at x 1, so x 9 is 8 away, and y 7 is 2 + 5, the upper edge.
  camera->Object()->SetLocalEuler({0, 90, 0});  // looks to the right
  EXPECT_TRUE(near(camera->WorldToScreen({9, 7, -10}), {960, 1080, 8}));
  camera->fitWidth = 32;  // 18 high on this screen
  // Right is now towards negative z: -26 lies 16 from -10, half of the 32 across.
  EXPECT_TRUE(near(camera->WorldToScreen({9, 2, -26}), {1920, 540, 8}));
  EXPECT_TRUE(near(camera->WorldToScreen({9, 11, -10}), {960, 1080, 8}));
}

TEST_F(WorldTest, RaysLeadBackToWhereAPointWasSeen) {
  Camera* camera = MakeCamera({0, 6.5f, -10.5f}, {25, 0, 0});
  camera->fieldOfView = 35;
  for (const bool flat : {false, true}) {
    camera->orthographic = flat;
    for (const Vec3 point : {Vec3(-3, 0, 0), Vec3(3, 0, 20), Vec3(1, 2, 5)}) {
      const Vec3 seen = camera->WorldToScreen(point);
      const auto ray = camera->ScreenRay(Vec2(seen));
      // Counted from the ray's own origin, since flat rays share a direction and not a start. The
      // cross product bounds the angle, and the dot product rules out a ray that points backwards.
      const Vec3 way = point - ray.origin;
      EXPECT_LT(glm::length(glm::cross(way, ray.direction)), 0.001f * glm::length(way));
      EXPECT_GT(glm::dot(way, ray.direction), 0);
    }
  }
}

TEST_F(WorldTest, ParticlesAreBornLiveAndEnd) {
  auto* particles = SceneObject::Create("sparks")->Add<engine::ParticleSystem>();
  particles->burst = 5;
  particles->rate = 0;
  particles->loop = false;
  particles->duration = 0.1f;
  particles->life = {0.5f, 0.5f};
  particles->Play();
  EXPECT_TRUE(particles->IsAlive());
  // Past the duration of 0.1 but within the life of 0.5; the next frame reaches 0.6 and ends them.
  Frame(0.3);
  EXPECT_TRUE(particles->IsAlive());
  Frame(0.3);
  EXPECT_FALSE(particles->IsAlive());
  particles->Play();
  particles->Stop();
  EXPECT_TRUE(particles->IsAlive());  // those alive finish
}

// Both fixtures at once: a scene, and a window to see it in.
class WorldPictureTest : public PictureTest {
 protected:
  WorldPictureTest() { engine::Screen::SetSize(Vec2(kSize)); }
  ~WorldPictureTest() override { engine::Reset(); }
  static Camera* MakeCamera(int depth) {
    auto* camera = SceneObject::Create("camera")->Add<Camera>();
    camera->orthographic = true;
    camera->orthographicSize = 100;
    camera->depth = depth;
    return camera;
  }
  MeshRenderer* MakeSquare(float x, const std::string& color, int order = 0) {
    SceneObject* object = SceneObject::Create("square");
    // In front of a camera that stands at z 0. With 100 units to each side, world x -50 is seen at
    // pixel 50.
    object->SetLocalPosition({x, 0, 10});
    auto* mesh = object->Add<MeshRenderer>();
    const Vec3 corners[4] = {{-10, 10, 0}, {10, 10, 0}, {10, -10, 0}, {-10, -10, 0}};
    mesh->SetStrip(corners);
    mesh->paint = Tint(color);
    mesh->sortingOrder = order;
    return mesh;
  }
  void Look() { picture_ = engine::Window::Screenshot(); }
};

TEST_F(WorldPictureTest, OrderLayersAndCamerasDecideWhatIsSeen) {
  MakeCamera(0)->clear = engine::Color::Hex("101010");
  MakeSquare(-50, "FF0000", 1);
  MakeSquare(-50, "00FF00");
  // The layer is compared before the order: blue has order 0 and still covers this order 5.
  MakeSquare(0, "FF0000", 5);
  MakeSquare(0, "0000FF")->sortingLayer = "Top";
  MakeSquare(50, "FFFFFF")->Object()->SetLayer("Hidden");
  // Drawn after the first camera, and finds nothing on its layer; it must not wipe out what is
  // already there.
  Camera* other = MakeCamera(1);
  other->layers = {"Elsewhere"};
  MakeSquare(80, "FFFF00")->Object()->SetActive(false);
  Look();
  EXPECT_TRUE(Looks(50, 100, {255, 0, 0}));
  EXPECT_TRUE(Looks(100, 100, {0, 0, 255}));
  EXPECT_TRUE(Looks(150, 100, {255, 255, 255}));
  EXPECT_TRUE(Looks(180, 100, {16, 16, 16}));
  for (SceneObject* root : engine::Scenes::Roots())
    if (auto* camera = root->Get<Camera>(); camera && camera != other) camera->layers = {"Default"};
  Look();
  EXPECT_TRUE(Looks(150, 100, {16, 16, 16}));
}
