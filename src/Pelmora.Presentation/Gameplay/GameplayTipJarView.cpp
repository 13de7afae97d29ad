/*
 * Draws the tip jar with its coins and derives its bounce and wobble from the current time. Draw
 * passes the start times in the state to BounceY and ReminderRotation, which share Phase. Both
 * return 0 outside their duration, so nothing has to be reset when an animation ends.
 */
#include "Pelmora.Presentation/Gameplay/GameplayTipJarView.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Pelmora::Presentation {

namespace {

constexpr std::string_view Coins[] = {"Truck0/gameplay/tipjar/tipjar-coin0", "Truck0/gameplay/tipjar/tipjar-coin1",
    "Truck0/gameplay/tipjar/tipjar-coin2", "Truck0/gameplay/tipjar/tipjar-coin3"};

constexpr int Full = std::size(Coins);  // number of coins in a jar that looks full

constexpr float Pi = std::numbers::pi_v<float>;

// The progress of an animation, from 0 to 1. Returns 0 if it is not running.
float Phase(std::int64_t now, std::int64_t start, std::int64_t duration) {
    // A start of -1 means never, so it must not count as a time.
    const bool isRunning = start >= 0 && now >= start && now < start + duration;
    return isRunning ? static_cast<float>(now - start) / duration : 0;
}

}  // namespace

bool GameplayTipJarView::Draw(const Canvas& screen, Vec2 position, const GameplayTipJarState& state,
    std::int64_t nowMilliseconds, std::string_view cover) {
    const Rect jar{position.X, position.Y + BounceY(nowMilliseconds, state.BouncedAt), 241, 264};
    const float angle = state.Coins >= Full ? ReminderRotation(nowMilliseconds, state.RemindedAt) : 0;
    {
        const Gui::TransformScope wobble(Platform::Matrix::Rotation(angle, screen.Map(jar).Center()));
        // One coin shows the first picture; four or more show the last.
        if (state.Coins > 0) screen.Art(Coins[std::min(state.Coins, Full) - 1], jar);
        screen.Art(cover, jar);
    }
    // The button uses the resting position, so the area to press neither bounces nor wobbles.
    return screen.Button("tip-jar", {position.X, position.Y, jar.Width, jar.Height});
}

float GameplayTipJarView::BounceY(std::int64_t now, std::int64_t bouncedAt) {
    // Half a sine wave: the jar is highest, 18 units up, after 160 ms.
    return -18 * std::sin(Pi * Phase(now, bouncedAt, 320));
}

float GameplayTipJarView::ReminderRotation(std::int64_t now, std::int64_t remindedAt) {
    // Three full swings of 300 ms each, up to 6 degrees to either side.
    return 6 * std::sin(6 * Pi * Phase(now, remindedAt, 900));
}

}  // namespace Pelmora::Presentation
