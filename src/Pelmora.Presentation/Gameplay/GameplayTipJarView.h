#pragma once

#include <cstdint>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

struct GameplayTipJarState {
    int Coins = 0;
    std::int64_t BouncedAt = -1;   // when the player last pressed the jar, in milliseconds of the run; -1 for never
    std::int64_t RemindedAt = -1;  // when the jar last wobbled because it is full; -1 for never
};

// The tip jar with its coins, which is also the button that collects them.
namespace GameplayTipJarView {

// Returns true when the player presses the jar. `position` is the jar's upper left corner in design units; `cover` is
// the picture of this truck's jar.
bool Draw(const Canvas& screen, Vec2 position, const GameplayTipJarState& state, std::int64_t nowMilliseconds,
    std::string_view cover = "Truck0/gameplay/tipjar/tipjar-cover");

float BounceY(std::int64_t now, std::int64_t bouncedAt);
float ReminderRotation(std::int64_t now, std::int64_t remindedAt);  // degrees

}  // namespace GameplayTipJarView

}  // namespace Pelmora::Presentation
