#pragma once

#include <array>
#include <optional>

#include "Pelmora.Presentation/Gameplay/GameplayHitRegion.h"
#include "Pelmora.Presentation/Truck/KitchenScreen.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1GameplayRules.h"
#include "Pelmora.Truck1.Engine/Gameplay/Truck1DishView.h"

namespace Pelmora::Truck1::Engine {

// The screen of the ice-cream truck.
class Truck1GameplayBinding final : public Presentation::KitchenScreen {
public:
    static constexpr Presentation::PelmoraSfxCue Scoop{"Truck1/Audio/scoop"}, SlowCone{"Truck1/Audio/conemaker-4s"},
        FastCone{"Truck1/Audio/conemaker-3s"}, Softserve{"Truck1/Audio/softserve"};

    Truck1GameplayBinding(Presentation::TruckScreenHooks hooks, Presentation::IPelmoraSfxPlayer& player);

private:
    using Canvas = Presentation::Canvas;
    using Vec2 = Platform::Vec2;

    // An ingredient or a bowl on the counter, with the command for pressing it.
    struct Ingredient {
        std::string Id, Art;
        const char* Command;
        const Presentation::GameplayHitRegion* Shape;  // the area that accepts presses; null: the whole picture
    };
    // An outlet of the soft-serve machine, which fills cones with one flavor.
    struct Outlet {
        std::string FlavorId, Lever, Cone;  // Lever and Cone are the ids of its two buttons
        Vec2 Corner;
        std::array<std::string, 13> Art;  // the cone, from empty to full
        std::string LeverArt, PulledLeverArt;
    };

    void ShowRun(const std::vector<std::string>& purchasedItemIds) override;
    void ListCustomers(Customers& list) const override;
    void DrawOrder(const Order& bubble, std::size_t customerIndex) const override;
    std::int32_t PendingTips() const override { return Rules().Tips().PendingCount(); }
    void DrawEquipment(const Canvas& screen) override;
    void Discard() override;

    void DrawCones(const Canvas& screen) const;
    void DrawSoftserve(const Canvas& screen) const;
    void TouchSoftserve(const Canvas& screen);

    const Domain::Truck1GameplayRules& Rules() const { return static_cast<const Domain::Truck1Run&>(Run()).Rules(); }
    const Domain::Truck1Loadout& Truck() const { return Rules().Loadout(); }
    // Returns the outlet's state, or null if the player does not own its flavor.
    const Domain::Truck1SoftserveOutlet* MachineOf(const Outlet& outlet) const;

    const std::vector<Vec2> coneMakerCorners;
    const Vec2 dishCorner;                     // upper left corner of the dish that the player is making
    std::array<std::string, 14> coneMakerArt;  // from empty to the finished cone
    std::vector<Outlet> outlets;

    // Created anew for each run, because purchases change the pictures and the ingredients.
    std::optional<Truck1DishView> dishes;
    std::vector<Ingredient> counter;
};

}  // namespace Pelmora::Truck1::Engine
