#pragma once

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// The back button of the pages, in the upper left corner: where it lies on this screen, and drawing it; true when it
// was pressed.
Rect BackButtonArea(const Canvas& page, Vec2 inset = {26, 15});
bool BackButton(const Canvas& page, std::string_view id, Vec2 inset = {26, 15}, bool enabled = true);
// The screen below it, in pixels, without so many design units at the bottom.
Rect AreaBelowBackButton(const Canvas& page, float margin);

}  // namespace Pelmora::Presentation
