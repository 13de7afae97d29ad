#pragma once

#include "Pelmora.Core.Application/Navigation/CelebrationTimeline.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// Two party poppers in the lower corners and the confetti they throw over everything.
namespace CelebrationOverlayView {

void Draw(const Canvas& screen, const Core::Application::CelebrationSnapshot& celebration);
// The poppers and where their confetti starts, in design units of the screen.
Rect PopperRect(const Canvas& screen, bool left);
Vec2 EmitterPoint(const Canvas& screen, bool left);

}  // namespace CelebrationOverlayView

}  // namespace Pelmora::Presentation
