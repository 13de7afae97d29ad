/*
 * Draws the tutorial hand, choosing its picture from the given time alone.
 */
#include "Pelmora.Truck0.Engine/Gameplay/Truck0TutorialHandView.h"

#include "Pelmora.Truck0.Domain/Gameplay/Truck0Tutorial.h"

namespace Pelmora::Truck0::Engine {

void Truck0TutorialHandView::Draw(
    const Presentation::Canvas& screen, Platform::Vec2 fingertip, std::int64_t nowMilliseconds) {
    const bool isPressing = Domain::Truck0Tutorial::HandFrameAt(nowMilliseconds) == 1;
    // The offsets put the fingertip 31 right of and 25 below the picture's corner.
    screen.Art(isPressing ? "Shared/UI/hand1" : "Shared/UI/hand0", {fingertip.X - 31, fingertip.Y - 25, 280, 238});
}

}  // namespace Pelmora::Truck0::Engine
