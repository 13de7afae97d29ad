#pragma once

#include "Pelmora.Core.Application/Navigation/CelebrationTimeline.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// Two party poppers in the lower corners, whose confetti flies over the whole screen.
namespace CelebrationOverlayView {

void Draw(const Canvas& screen, const Core::Application::CelebrationSnapshot& celebration);
// The area of the left or right party popper, in design units.
Rect PopperRect(const Canvas& screen, bool left);
// The point from which the popper's confetti flies, in design units.
Vec2 EmitterPoint(const Canvas& screen, bool left);

}  // namespace CelebrationOverlayView

}  // namespace Pelmora::Presentation
