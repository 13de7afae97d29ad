#pragma once

#include <cstdint>
#include <optional>

#include "Pelmora.Presentation/Canvas/Canvas.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Tutorial.h"

namespace Pelmora::Truck0::Engine {

// The hand that shows a new player what to press next.
class Truck0TutorialHandView {
public:
    static void Draw(const Presentation::Canvas& screen, Domain::Truck0TutorialStep step, std::int64_t nowMilliseconds);
    // Where the fingertip points; none while there is nothing to press.
    static std::optional<Platform::Vec2> Target(Domain::Truck0TutorialStep step);
};

}  // namespace Pelmora::Truck0::Engine
