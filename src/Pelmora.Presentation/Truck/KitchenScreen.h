#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/QueuedKitchenRules.h"
#include "Pelmora.Presentation/Truck/TruckArtwork.h"
#include "Pelmora.Presentation/Truck/TruckCustomerLine.h"
#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"

namespace Pelmora::Presentation {

// The kitchen that all truck screens share: customers with their orders, the truck with its decorations, and the tip
// jar. Each truck's class lists the customers and adds equipment, dishes and sounds.
class KitchenScreen : public TruckGameplayScreen {
protected:
    using Customers = std::vector<TruckCustomer>;
    using Order = TruckCustomerLine::Order;

    // `tipJarId` is the id of the jar in the truck's rules.
    KitchenScreen(
        const TruckDescription& truck, TruckScreenHooks hooks, IPelmoraSfxPlayer& player, std::string tipJarId = {});

    // Adds all customers who have come so far to `list`, in the order of the queue.
    virtual void ListCustomers(Customers& list) const = 0;
    // Draws the ordered dishes into a customer's bubble. `customerIndex` refers to the list from ListCustomers().
    virtual void DrawOrder(const Order& bubble, std::size_t customerIndex) const = 0;
    virtual std::int32_t PendingTips() const = 0;
    virtual void DrawEquipment(const Canvas& screen) = 0;
    virtual void OnKitchenEvent(const Core::Domain::RunEvent&) {}

    // A customer's remaining patience, from 0 to 1. Both parameters are in milliseconds.
    float PatienceLeft(std::int64_t waitingSince, std::int64_t patience) const;
    // Implements ListCustomers() for a truck whose rules are QueuedKitchenRules.
    void ListQueue(const Core::Domain::QueuedKitchenRules& kitchen, Customers& list) const;

    std::int64_t Now() const { return Run().NowMilliseconds(); }
    const TruckArtwork& Art() const { return art; }
    // Sends the player's command to the run and plays the sound of a tap, unless `silently` is true. Returns false if
    // the run refuses the command.
    bool Press(std::string_view kind, std::string target = {}, bool silently = false);
    // Draws a picture and makes its whole area a button with the id `control`. Returns true when the player presses it.
    bool DrawButton(const Canvas& screen, std::string_view picture, std::string_view control) const;
    // Makes the area of the finished dish and its plate a button. Returns true when the player presses it.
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
    std::vector<std::string> outside;  // names of pictures outside the truck, behind the order bubbles
    std::vector<std::string> inside;  // names of pictures inside the truck, behind the equipment
    std::vector<std::string> front;  // names of pictures in front of the tip jar
    std::int64_t tipJarPressedAt = -1, tipsRemindedAt = -1;
};

}  // namespace Pelmora::Presentation
