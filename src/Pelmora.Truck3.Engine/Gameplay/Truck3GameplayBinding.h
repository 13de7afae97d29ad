/*
 * Declares a kitchen screen that keeps no game state of its own. The base class calls the
 * overrides to list customers, draw orders and equipment, and report events; these read the
 * current run through Rules() and Truck(). The only fields are positions fixed at construction, so
 * the picture follows from the run and the clock alone.
 */
#pragma once

#include "Pelmora.Presentation/Truck/KitchenScreen.h"
#include "Pelmora.Truck3.Domain/Gameplay/Truck3GameplayRules.h"

namespace Pelmora::Truck3::Engine {

// The screen of the bundt-cake truck.
class Truck3GameplayBinding final : public Presentation::KitchenScreen {
public:
    // Truck3Description lists these same cues under Sounds, so a cue added here belongs there too.
    static constexpr Presentation::PelmoraSfxCue Mixture{"Truck3/Audio/mixture"}, Baking{"Truck3/Audio/oven"},
        CakeReady{"Truck3/Audio/oven-ready"}, Cream{"Truck3/Audio/cream-side"}, Chocolate{"Truck3/Audio/hotchocolate"};

    Truck3GameplayBinding(Presentation::TruckScreenHooks hooks, Presentation::IPelmoraSfxPlayer& player);

    // Returns how bright an oven glows after this baking time, from 0 to 1. The light pulses once a second.
    static float OvenLight(std::int64_t bakingMilliseconds);

private:
    using Canvas = Presentation::Canvas;
    using Vec2 = Platform::Vec2;

    void ListCustomers(Customers& list) const override { ListQueue(Rules(), list); }
    void DrawOrder(const Order& bubble, std::size_t customerIndex) const override;
    std::int32_t PendingTips() const override { return Rules().Tips().PendingCount(); }
    void DrawEquipment(const Canvas& screen) override;
    void OnKitchenEvent(const Core::Domain::RunEvent& event) override;
    void Discard() override;

    void DrawOvens(const Canvas& screen);
    void DrawPans(const Canvas& screen);
    void DrawSuppliers(const Canvas& screen);
    void DrawBoard(const Canvas& screen);
    void DrawChocolate(const Canvas& screen);

    void DrawCake(
        const Canvas& canvas, Vec2 corner, float zoom, std::int32_t flavor, bool isCreamed, std::int32_t addon) const;
    void DrawDrink(const Canvas& canvas, Vec2 corner, float zoom, Domain::ChocolateAddons addons) const;

    // The cast is not checked at run time. It relies on the run being a CakeRun, which is what
    // CreateRun in Truck3Description.cpp makes.
    const Domain::Truck3GameplayRules& Rules() const { return static_cast<const Domain::CakeRun&>(Run()).Rules(); }
    const Domain::CakeLoadout& Truck() const { return Rules().Loadout(); }

    // Indexed by the numbers that the rules use for pans, ovens and drink slots.
    const std::vector<Vec2> pans, ovens, cups, slotBottoms;
    const Vec2 panInOven, steam, board;
};

}  // namespace Pelmora::Truck3::Engine
