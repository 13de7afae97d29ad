#pragma once

#include <cstdint>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Truck0::Engine::Truck0TutorialHandView {

// Draws the hand that shows a new player what to press next. `fingertip` is the position that it points to.
void Draw(const Presentation::Canvas& screen, Platform::Vec2 fingertip, std::int64_t nowMilliseconds);

}  // namespace Pelmora::Truck0::Engine::Truck0TutorialHandView
