#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/QueuedKitchenRules.h"
#include "Pelmora.Presentation/Truck/TruckArtwork.h"
#include "Pelmora.Presentation/Truck/TruckCustomerLine.h"
#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"

namespace Pelmora::Presentation {

// The screen of a truck with a queued kitchen: customers with their orders, the truck with its decorations, the tip jar.
// A truck adds its equipment, its dishes and its sounds.
class QueuedKitchenScreen : public TruckGameplayScreen {
protected:
    using Customer = Core::Domain::QueuedCustomer;
    // How large something is in its picture, and how much smaller in the bubble of a customer.
    struct OrderPart {
        Vec2 Size;
        float Zoom;
    };

    QueuedKitchenScreen(const TruckDescription& truck, TruckScreenHooks hooks, IPelmoraSfxPlayer& player,
        OrderPart dish, OrderPart side);

    virtual void DrawEquipment(const Canvas& screen) = 0;
    // What a customer ordered, with its upper left corner there.
    virtual void DrawDish(const Canvas& canvas, Vec2 corner, float zoom, const Customer& customer) const = 0;
    virtual void DrawSide(const Canvas& canvas, Vec2 corner, float zoom, const Customer& customer) const = 0;
    virtual void OnKitchenEvent(const Core::Domain::RunEvent& event) = 0;

    const Core::Domain::QueuedKitchenRules& Kitchen() const;
    const TruckArtwork& Art() const { return art; }
    std::int64_t Now() const { return run->NowMilliseconds(); }
    // The player did something. Most deeds sound alike; `silently` is for those with a sound of their own.
    void Press(const char* kind, std::string target = {}, bool silently = false);

private:
    void ShowRun(const Core::Domain::TruckRun& next, const std::vector<std::string>& purchasedItemIds) final;
    void DrawKitchen(const Canvas& screen) final;
    void OnRunEvent(const Core::Domain::RunEvent& event) final;

    void DrawCustomers(const Canvas& screen);

    const std::string truckId;
    const TruckArtwork art;
    const std::string scene, decoration;  // names of pictures; a decoration's ends with its item
    const std::string tipJarCover;
    const OrderPart dishPart, sidePart;

    const Core::Domain::TruckRun* run = nullptr;  // the screen's
    TruckCustomerLine line;
    std::vector<TruckCustomer> customers;  // of the run so far
    std::vector<std::string> decorations;  // names of pictures
    std::int64_t tipsTakenAt = -1, tipsRemindedAt = -1;
};

}  // namespace Pelmora::Presentation
