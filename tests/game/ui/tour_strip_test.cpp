// The strip of the world tour comes to rest with a stop in the middle.
#include "../../engine/ui_frames.h"
#include "game/ui/hub/tour/world_tour_auto_grid.h"

namespace {

using Proj_Pvlo::UI::WorldTourAutoGrid;

// Ten stops of 200 in a view of 1000.
class TourStripTest : public UiTest {
 protected:
  TourStripTest() {
    std::string stops;
    for (int i = 0; i < 10; ++i) stops += R"(<Node name="stop" box="0 0 200 400"/>)";
    view_ = Make(R"(<Canvas><ScrollView name="v" box="0 0 1000 400" horizontal="true" vertical="false">
        <Row name="content" box="0 0 1000 400"><Add type="ContentFitter" width="true" height="false"/>)" +
                 stops + "</Row></ScrollView></Canvas>")
                ->Child("v");
    grid = view_->GetOrAdd<WorldTourAutoGrid>();
    grid->passed.Add([this](int index) { chosen = index; });
    grid->Init(10, 200, 4);
    Frame();
  }
  // From 500, so many units a frame for a tenth of a second.
  void Fling(float speed, int framesASecond) {
    const double frame = 1.0 / framesASecond;
    const auto touch = [&](engine::TouchPhase phase, float x) {
      engine::Input::PushTouch(0, phase, Pixels(x, 200));
      Frame(frame);
    };
    touch(engine::TouchPhase::Began, 500);
    float x = 500;
    for (double time = 0; time < 0.1; time += frame)
      touch(engine::TouchPhase::Moved, x += speed * float(frame));
    touch(engine::TouchPhase::Ended, x);
    for (double time = 0; time < 2; time += frame) Frame(frame);
  }
  // Of the middle of a stop from the middle of the view.
  float Beside(int stop) {
    const auto& object = view_->Get<engine::ScrollView>()->Content()->Children()[stop];
    const engine::Box box = object->Rect()->LocalBox();
    return engine::Canvas::ScreenToLocal(object.get(), Pixels(500, 200)).x - box.x - box.width / 2;
  }

  WorldTourAutoGrid* grid = nullptr;
  int chosen = -1;

 private:
  engine::SceneObject* view_ = nullptr;
};

TEST_F(TourStripTest, AFlingEndsOnAStop) {
  EXPECT_NEAR(Beside(4), 0, 0.5);
  for (const int framesASecond : {30, 60, 144}) {
    for (const float speed : {300.f, -700.f, 1500.f, -2500.f, 6000.f, -9000.f, 0.f}) {
      const int before = chosen;
      Fling(speed, framesASecond);
      EXPECT_NEAR(Beside(chosen), 0, 0.5) << speed << " at " << framesASecond;
      const bool isMoved = speed < 0 ? chosen > before || chosen == 9 : chosen < before || chosen == 0;
      EXPECT_EQ(isMoved, speed != 0) << speed << " at " << framesASecond;
    }
  }
}

}  // namespace
