#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "Pelmora.Presentation/Gameplay/GameplayHitRegion.h"
#include "Pelmora.Presentation/Gameplay/GameplayTipJarView.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1GameplayRules.h"
#include "Pelmora.Truck1.Engine/Gameplay/Truck1DishView.h"

namespace Pelmora::Truck1::Engine {

// What the player works with during one run: tubs, toppings, bowls, cone makers, the soft-serve machine and the tip jar.
class Truck1KitchenView {
public:
    // Something was pressed that means this command.
    using Press = std::function<void(const char* command, const std::string& target)>;

    Truck1KitchenView(const Domain::Truck1Run& run, Press press);

    void Draw(const Presentation::Canvas& screen);
    void OnRunEvent(const Core::Domain::RunEvent& event);
    const Truck1DishView& Dishes() const { return dishes; }

private:
    using Canvas = Presentation::Canvas;
    using Rect = Platform::Rect;

    // What goes into a bowl, and the bowls.
    struct Ingredient {
        std::string Id, Art;
        Rect Area;
        const char* Command;
        const Presentation::GameplayHitRegion* Shape;  // null for the whole area
    };
    struct Outlet {
        std::string FlavorId;
        std::array<std::string, 13> Art;  // the cone as it fills
        std::string LeverArt, PulledLeverArt;
        std::size_t Place;
    };

    void DrawCones(const Canvas& screen) const;
    void DrawSoftserve(const Canvas& screen) const;
    void TouchSoftserve(const Canvas& screen) const;

    const Domain::Truck1Run& run;
    const Press press;
    const Truck1DishView dishes;
    std::vector<Ingredient> counter;
    std::vector<Outlet> outlets;
    std::array<std::string, 14> coneMakerArt;  // from empty to a finished cone
    Presentation::GameplayTipJarState tipJar;
};

}  // namespace Pelmora::Truck1::Engine
