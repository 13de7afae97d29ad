#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "Pelmora.Core.Application/Navigation/PurchaseConfirmation.h"
#include "Pelmora.Presentation/Canvas/Popup.h"
#include "Pelmora.Presentation/Pages/PlayerWalletView.h"

namespace Pelmora::Presentation {

// The title, the price button and the background of an unlock popup.
struct UnlockOffer {
    std::string Title;
    TruckWalletCurrency Currency = TruckWalletCurrency::Coin;
    std::string ButtonText;
    float ButtonOpacity = 1;
    bool CanPurchase = true;
    bool HasTapSound = true;  // whether the price button makes the tap sound
    bool CanClose = true;
    Color Dimmer = PlayerColors::Dimmer;
};

// The popup in which the player buys a truck or a location. It closes one second after the purchase.
class UnlockPopup {
public:
    static constexpr float Width = 1675;

    // The ids of all controls in the popup begin with `id`.
    explicit UnlockPopup(
        std::string id, const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : id(std::move(id)), confirmation(clock), opening(clock) {}

    bool IsOpen() const { return !subject.empty(); }
    // The id of the truck or location that is for sale; empty while the popup is closed.
    const std::string& Subject() const { return subject; }
    void Open(std::string subjectId);
    void Close();
    void ShowPurchased();
    // Shows why the purchase failed. An empty message hides the last one.
    void ShowRefused(std::string message);

    // Call this before drawing the page: it closes the popup one second after ShowPurchased().
    void Update();
    // `drawBody` draws the content below the title. Returns true when the player presses the price button.
    bool Draw(const Canvas& page, const UnlockOffer& offer, const std::function<void(const Canvas& inside)>& drawBody);

private:
    const std::string id;
    std::string subject, feedback;
    Core::Application::PurchaseConfirmation confirmation;
    PopupOpeningAnimation opening;
};

}  // namespace Pelmora::Presentation
