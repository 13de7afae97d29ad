#pragma once

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// The area of a page's back button, in design units. `inset` is its distance from the upper left corner.
Rect BackButtonArea(const Canvas& page, Vec2 inset = {26, 15});
// Draws the back button. Returns true when the player presses it.
bool BackButton(const Canvas& page, std::string_view id, Vec2 inset = {26, 15}, bool enabled = true);
// The part of the screen below the back button, in pixels. `margin` stays free at the bottom, in design units.
Rect AreaBelowBackButton(const Canvas& page, float margin);

}  // namespace Pelmora::Presentation
