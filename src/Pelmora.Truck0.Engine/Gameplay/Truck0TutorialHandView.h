#pragma once

#include <cstdint>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Truck0::Engine::Truck0TutorialHandView {

// The hand that shows a new player what to press next, with its fingertip there.
void Draw(const Presentation::Canvas& screen, Platform::Vec2 fingertip, std::int64_t nowMilliseconds);

}  // namespace Pelmora::Truck0::Engine::Truck0TutorialHandView
