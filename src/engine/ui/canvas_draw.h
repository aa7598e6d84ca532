#pragma once

namespace engine {

class Painter;

// Draws what all canvases show, by sorting layer, order and place in the tree, in canvas units from the
// window's middle. That is every Graphic, and every Drawable whose object has a rectangle; cameras draw the
// other Drawables.
void DrawCanvases(Painter& painter);

}  // namespace engine
