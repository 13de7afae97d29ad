/*
 * Draws the cooking area of the ramen truck from the run that each call of Draw receives, and
 * reports presses through one callback that takes a Truck0Control. The view keeps no reference to
 * the run. It keeps only the callback and a few times.
 */
#pragma once

#include <array>
#include <cstdint>
#include <functional>

#include "Pelmora.Presentation/Canvas/Canvas.h"
#include "Pelmora.Truck0.Application/Gameplay/Truck0GameplayController.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0KitchenLayout.h"

namespace Pelmora::Truck0::Engine {

// What the player cooks with: pots, ingredients, bowls, the plate, tea and the tip jar.
class Truck0KitchenView {
public:
    using Press = std::function<void(const Truck0Control&)>;

    explicit Truck0KitchenView(Press press) : press(std::move(press)) {}

    void Draw(const Presentation::Canvas& screen, const Application::Truck0GameplayController& run);
    // The jar is full: it wobbles.
    void RemindOfTips(std::int64_t now) { tipsRemindedAt = now; }

private:
    using Canvas = Presentation::Canvas;
    using Run = Application::Truck0GameplayController;

    // Not const, unlike the other helpers, so this one can change the view's own times.
    void DrawNoodles(const Canvas& screen, const Run& run);
    void DrawIngredients(const Canvas& screen, const Run& run) const;
    void DrawPlate(const Canvas& screen, const Run& run) const;
    void DrawTea(const Canvas& screen, const Run& run) const;

    void TouchNoodles(const Canvas& screen, const Run& run) const;
    void TouchIngredients(const Canvas& screen, const Run& run) const;
    void TouchTea(const Canvas& screen, const Run& run) const;

    Press press;
    // Each entry starts at -1, which can't be confused with a time of 0.
    std::array<std::int64_t, 4> cookingSince{-1, -1, -1, -1};
    std::int64_t tipsTakenAt = -1, tipsRemindedAt = -1;
};

}  // namespace Pelmora::Truck0::Engine
