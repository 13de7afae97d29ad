#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Pelmora.Presentation/Canvas/Scroller.h"
#include "Pelmora.Presentation/Pages/UnlockPopup.h"

namespace Pelmora::Presentation {

struct TruckCardSnapshot {
    Core::Domain::TruckRegistration Truck;
    std::string PicturePath;
    bool Owned = false;
    bool Current = false;
    // Whether the player can select or unlock the truck; false for trucks that are still in development.
    bool Interactive = true;
    int Stars = 0;
};

struct TrucksPageSnapshot {
    std::vector<TruckCardSnapshot> Cards;
    std::int64_t Coins = 0, Gems = 0;
    bool CanClose = true;  // whether the player can close the page or its popup, or select a truck
    bool CanPurchase = true;
};

struct TrucksPageAction {
    enum { None, Back, Select, Unlock, Exchange } Kind = None;
    std::string TruckId;
};

// The page with a row of all trucks, and the popup in which the player buys one.
class TrucksPageView {
public:
    explicit TrucksPageView(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : popup("trucks.unlock", clock) {}

    TrucksPageAction Draw(const Canvas& page, const TrucksPageSnapshot& trucks);

    // The popup that sells a truck. Its Subject() is the truck's id.
    UnlockPopup& Popup() { return popup; }

private:
    TrucksPageAction DrawCards(const Canvas& page, const TrucksPageSnapshot& trucks);
    TrucksPageAction DrawUnlock(
        const Canvas& page, const TrucksPageSnapshot& trucks, const Core::Domain::TruckRegistration& truck);

    Scroller row{"trucks.row"};
    UnlockPopup popup;
};

}  // namespace Pelmora::Presentation
