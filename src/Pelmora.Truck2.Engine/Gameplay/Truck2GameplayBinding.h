/*
 * Declares the screen that shows a run of the burger truck and passes the player's presses on to
 * it. The overrides fill in what KitchenScreen leaves to each truck, and DrawEquipment() hands the
 * kitchen over to the smaller drawing functions. Positions are fixed at construction, while
 * everything that changes during a run is read from the rules.
 */
#pragma once

#include "Pelmora.Presentation/Truck/KitchenScreen.h"
#include "Pelmora.Truck2.Engine/Gameplay/Truck2DishView.h"

namespace Pelmora::Truck2::Engine {

// The screen of the burger truck.
class Truck2GameplayBinding final : public Presentation::KitchenScreen {
public:
    // Public because the description of the truck lists these sounds too.
    static constexpr Presentation::PelmoraSfxCue Sizzle{"Truck2/Audio/beefpatty"}, Melt{"Truck2/Audio/cheese"},
        Frying{"Truck2/Audio/frenchfries"};

    Truck2GameplayBinding(Presentation::TruckScreenHooks hooks, Presentation::IPelmoraSfxPlayer& player);

private:
    using Canvas = Presentation::Canvas;
    using Vec2 = Platform::Vec2;

    void ListCustomers(Customers& list) const override { ListQueue(Rules(), list); }
    void DrawOrder(const Order& bubble, std::size_t customerIndex) const override;
    std::int32_t PendingTips() const override { return Rules().Tips().PendingCount(); }
    void DrawEquipment(const Canvas& screen) override;
    void OnKitchenEvent(const Core::Domain::RunEvent& event) override;
    void Discard() override;

    void DrawSuppliers(const Canvas& screen);
    void DrawGrill(const Canvas& screen);
    void DrawPatty(const Canvas& screen, std::size_t slot) const;
    void DrawBuns(const Canvas& screen);
    void DrawBoard(const Canvas& screen);
    void DrawFries(const Canvas& screen);

    // The cast is unchecked. It relies on the truck's description, which pairs this screen with a
    // CreateRun() that makes a BurgerRun.
    const Domain::Truck2GameplayRules& Rules() const { return static_cast<const Domain::BurgerRun&>(Run()).Rules(); }
    const Domain::BurgerLoadout& Truck() const { return Rules().Loadout(); }
    std::string_view FriesArt() const { return Truck().UpgradedFries ? "smalldish/sidedish1" : "smalldish/sidedish0"; }

    // Keeps a reference to the artwork, which therefore has to outlive it.
    const Truck2DishView dish;
    const std::vector<Vec2> grill;
    const Vec2 steam;  // offset from its patty
    const Vec2 board;  // top left corner of the burger on the board
    const std::vector<std::vector<Vec2>> friesRows;  // positions of the portions, for each tier of the shelf
};

}  // namespace Pelmora::Truck2::Engine
