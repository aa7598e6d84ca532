#pragma once

#include <vector>

#include "pack/import/shape.h"

namespace pack {

// Puts what lies on a pane into the pane, so that it moves with it.
void NestInPanes(std::vector<Shape>& shapes);

// Lists place the copies of their item by themselves, scroll views get their content.
void MakeLists(Shape& shape);

// What the outermost elements keep to when the window is wider or higher: left things left, right things
// right, pop-ups the middle.
void AnchorToWindow(std::vector<Shape>& shapes);

}  // namespace pack
