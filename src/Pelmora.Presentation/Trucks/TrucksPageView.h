#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Navigation/PurchaseConfirmation.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Pelmora.Presentation/Canvas/Popup.h"
#include "Pelmora.Presentation/Canvas/Scroller.h"

namespace Pelmora::Presentation {

struct TruckCardSnapshot {
    Core::Domain::TruckRegistration Truck;
    std::string PicturePath;
    bool Owned = false;
    bool Current = false;
    // Can be chosen or unlocked. Trucks that are still being built can only be looked at.
    bool Interactive = true;
    int Stars = 0;
};

struct TrucksPageSnapshot {
    std::vector<TruckCardSnapshot> Cards;
    std::int64_t Coins = 0, Gems = 0;
    bool HasExchange = false;
    bool CanClosePopup = true;
    bool CanPurchase = true;
};

struct TrucksPageAction {
    enum { None, Back, Select, Unlock, Exchange } Kind = None;
    std::string TruckId;
};

// The row of all trucks, and the popup in which one is bought.
class TrucksPageView {
public:
    explicit TrucksPageView(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : confirmation(clock), opening(clock) {}

    TrucksPageAction Draw(const Canvas& page, const TrucksPageSnapshot& trucks);

    bool PopupOpen() const { return !popupTruckId.empty(); }
    const std::string& PopupTruckId() const { return popupTruckId; }
    void OpenUnlock(std::string truckId);
    void ClosePopup();
    // Thanks the player for a purchase, closes a moment later.
    void ShowPurchased();
    // Says in the popup why nothing was bought; empty when that was said elsewhere.
    void ShowRefused(std::string message);

private:
    TrucksPageAction DrawCards(const Canvas& page, const TrucksPageSnapshot& trucks);
    TrucksPageAction DrawUnlock(
        const Canvas& page, const TrucksPageSnapshot& trucks, const Core::Domain::TruckRegistration& truck);

    Scroller row{"trucks.row"};
    std::string popupTruckId;
    std::string feedback;
    Core::Application::PurchaseConfirmation confirmation;
    PopupOpeningAnimation opening;
};

}  // namespace Pelmora::Presentation
