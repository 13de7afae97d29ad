#pragma once

#include <cstdint>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

struct GameplayTipJarState {
    int Coins = 0;
    // When it was last pressed, at which it hops, and last wobbled to remind the player; -1 for never.
    std::int64_t BouncedAt = -1, RemindedAt = -1;
};

// The jar with its tips, and the button that collects them.
namespace GameplayTipJarView {

// `position` is its upper left corner in design units, `cover` the picture of the truck's own jar.
bool Draw(const Canvas& screen, Vec2 position, const GameplayTipJarState& state, std::int64_t nowMilliseconds,
    std::string_view cover = "Truck0/gameplay/tipjar/tipjar-cover");

float BounceY(std::int64_t now, std::int64_t bouncedAt);
float ReminderRotation(std::int64_t now, std::int64_t remindedAt);  // degrees

}  // namespace GameplayTipJarView

}  // namespace Pelmora::Presentation
