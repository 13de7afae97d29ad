#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/QueuedKitchenRules.h"
#include "Pelmora.Presentation/Truck/TruckArtwork.h"
#include "Pelmora.Presentation/Truck/TruckCustomerLine.h"
#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"

namespace Pelmora::Presentation {

// What the screens of all trucks have in common: customers with their orders, the truck with its decorations, the tip
// jar. A truck says who stands there, and adds its equipment, its dishes and its sounds.
class KitchenScreen : public TruckGameplayScreen {
protected:
    using Customers = std::vector<TruckCustomer>;
    using Order = TruckCustomerLine::Order;

    // `tipJarId` is what the truck's rules call the jar.
    KitchenScreen(
        const TruckDescription& truck, TruckScreenHooks hooks, IPelmoraSfxPlayer& player, std::string tipJarId = {});

    // Adds everybody who has come so far, the first in the queue first.
    virtual void ListCustomers(Customers& list) const = 0;
    // Puts what a customer ordered into their bubble; `customer` is their place in that list.
    virtual void DrawOrder(const Order& order, std::size_t customer) const = 0;
    virtual std::int32_t PendingTips() const = 0;
    virtual void DrawEquipment(const Canvas& screen) = 0;
    virtual void OnKitchenEvent(const Core::Domain::RunEvent&) {}

    // For ListCustomers: the patience that is left, from 0 to 1, and the whole list of a queued kitchen.
    float PatienceLeft(std::int64_t waitingSince, std::int64_t patience) const;
    void ListQueue(const Core::Domain::QueuedKitchenRules& kitchen, Customers& list) const;

    std::int64_t Now() const { return Run().NowMilliseconds(); }
    const TruckArtwork& Art() const { return art; }
    // The player did something; false when it was refused. Most deeds sound alike; `silently` is for those with a sound
    // of their own.
    bool Press(std::string_view kind, std::string target = {}, bool silently = false);
    // A picture that is pressed wherever it lies; true when it was.
    bool DrawButton(const Canvas& screen, std::string_view picture, std::string_view control) const;
    // The dish that is made: whoever presses its plate means it, too.
    bool ServingButton(const Canvas& screen, std::string_view control) const { return screen.Button(control, serving); }

    void ShowRun(const std::vector<std::string>& purchasedItemIds) override;

private:
    void DrawKitchen(const Canvas& screen) final;
    void OnRunEvent(const Core::Domain::RunEvent& event) final;

    void DrawScene(const Canvas& screen);
    void DrawTipJar(const Canvas& screen);
    void DrawPictures(const Canvas& screen, const std::vector<std::string>& pictures) const;

    const TruckArtwork art;
    const Rect serving;
    const std::string truckId, tipJarId, tipJarArt;

    TruckCustomerLine line;
    Customers customers;
    // Pictures from back to front: behind the orders, behind the equipment, and in front of the tip jar.
    std::vector<std::string> outside, inside, front;
    std::int64_t tipJarPressedAt = -1, tipsRemindedAt = -1;
};

}  // namespace Pelmora::Presentation
