/*
 * Builds the pages about input as tables of labels and functions. Nothing is read from Input while
 * the pages are built: each function runs when its row needs an answer, so it reports the state of
 * that moment. The helpers above the tables turn points, touches and keys into a single line of
 * text.
 */
#include "debugger/information_window.h"
#include "engine/app/window.h"
#include "engine/input/input.h"

namespace debugger {

using engine::Input;
using GameFrame::Utility::Text;

namespace {

// The phase serves as an index, so the names must stand in the order of the enum's values, 0 to 4.
const char* PhaseName(engine::TouchPhase phase) {
  static constexpr const char* kNames[] = {"Began", "Moved", "Stationary", "Ended", "Canceled"};
  return kNames[static_cast<int>(phase)];
}

std::string Point(engine::Vec2 point) {
  return Text::Format("({0:F1}, {1:F1})", point.x, point.y);
}

// The separator goes before every touch but the first, so two touches give one "; " between them
// and none at the end.
std::string Touches() {
  std::string all;
  for (const engine::Touch& touch : Input::Touches())
    all +=
        (all.empty() ? "" : "; ") + Text::Format("{0}, {1}, {2}, {3}, {4}", touch.id, Point(touch.position),
                                                 Point(touch.delta), touch.pressure, PhaseName(touch.phase));
  return all.empty() ? "none" : all;
}

// Pressing A and letting go of B gives "A down, B up".
std::string Keys() {
  std::string all;
  for (const engine::KeyEvent& key : Input::Keys())
    all += (all.empty() ? "" : ", ") + key.key + (key.down ? " down" : " up");
  return all.empty() ? "none" : all;
}

}  // namespace

InformationPages InputPages() {
  // The lambdas capture nothing, since a row holds a plain function pointer.
  const InformationSection summary{"Input Summary Information",
                                   {{"Mouse Present", [] { return Show(Input::HasMouse()); }},
                                    {"Mouse Position", [] { return Point(Input::Pointer()); }},
                                    {"Mouse Scroll Delta", [] { return Show(Input::Wheel()); }},
                                    {"Keys", Keys},
                                    {"Input String", [] { return Input::Typed(); }}}};
  const InformationSection touch{
      "Input Touch Information",
      {{"Touch Pressure Supported", [] { return Show(Input::PressureSupported()); }},
       {"Touches At Most", [] { return Show(int{Input::kMostTouches}); }},
       {"Touch Count", [] { return Show(Input::Touches().size()); }},
       {"Touches", Touches}}};
  return {{"Information/Input/Summary", {summary}},
          {"Information/Input/Touch", {touch}},
          {"Information/Input/Location", {{"Input Location Information", {{"Status"}}}}},
          {"Information/Input/Acceleration", {{"Input Acceleration Information", {{"Acceleration"}}}}},
          {"Information/Input/Gyroscope", {{"Input Gyroscope Information", {{"Enabled"}}}}},
          {"Information/Input/Compass", {{"Input Compass Information", {{"Enabled"}}}}}};
}

}  // namespace debugger
