#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "Pelmora.Core.Application/Navigation/PurchaseConfirmation.h"
#include "Pelmora.Presentation/Canvas/Popup.h"
#include "Pelmora.Presentation/Pages/PlayerWalletView.h"

namespace Pelmora::Presentation {

// What an unlock popup offers at this moment.
struct UnlockOffer {
    std::string Title;
    TruckWalletCurrency Currency = TruckWalletCurrency::Coin;
    std::string ButtonText;
    float ButtonOpacity = 1;
    bool CanPurchase = true;
    bool CanClose = true;
};

// The popup in which a page sells one of the things it shows, such as a truck or a place. It thanks for the purchase and
// closes a moment later.
class UnlockPopup {
public:
    static constexpr float Width = 1675;

    // `id` begins the ids of its controls.
    explicit UnlockPopup(
        std::string id, const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : id(std::move(id)), confirmation(clock), opening(clock) {}

    bool IsOpen() const { return !subject.empty(); }
    // The id of what is sold; empty while the popup is closed.
    const std::string& Subject() const { return subject; }
    void Open(std::string subjectId);
    void Close();
    void ShowPurchased();
    // Says why nothing was bought; empty when that was said elsewhere.
    void ShowRefused(std::string message);

    // Before the page is drawn: closes the popup when its thanks are over.
    void Update();
    // `drawBody` fills the room between title and price. True when the player buys.
    bool Draw(const Canvas& page, const UnlockOffer& offer, const std::function<void(const Canvas& inside)>& drawBody);

private:
    const std::string id;
    std::string subject, feedback;
    Core::Application::PurchaseConfirmation confirmation;
    PopupOpeningAnimation opening;
};

}  // namespace Pelmora::Presentation
