#pragma once

#include <string>

#include "engine/base/math.h"

namespace engine {
class SceneObject;
}

namespace app {

class Words;

// "SCREEN.PART[2].PART/0", active ones only; none when there is no such thing.
engine::SceneObject* FindPart(const std::string& path);
bool IsVisible(const engine::SceneObject* part);
// What hears a press on the object; none when nothing does.
const engine::SceneObject* NearestControl(const engine::SceneObject* object);
// Where the words from there on point to: the middle of a visible part, or X and Y in pixels from the upper
// left. When something else lies over that middle, it is a point where the part can be pressed, if there is
// one.
engine::Vec2 PointAt(const Words& words, size_t at);

}  // namespace app
