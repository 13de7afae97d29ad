#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "Pelmora.Core.Application/Navigation/PurchaseConfirmation.h"
#include "Pelmora.Presentation/Canvas/Popup.h"
#include "Pelmora.Presentation/Pages/PlayerWalletView.h"

namespace Pelmora::Presentation {

// The content of an unlock popup in this pass.
struct UnlockOffer {
    std::string Title;
    TruckWalletCurrency Currency = TruckWalletCurrency::Coin;
    std::string ButtonText;
    float ButtonOpacity = 1;
    bool CanPurchase = true;
    bool CanClose = true;
};

// The popup in which a page sells a truck or a location. It confirms the purchase for one second and then closes.
class UnlockPopup {
public:
    static constexpr float Width = 1675;

    // `id` is the prefix of the ids of all the popup's controls.
    explicit UnlockPopup(
        std::string id, const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : id(std::move(id)), confirmation(clock), opening(clock) {}

    bool IsOpen() const { return !subject.empty(); }
    // The id of the truck or location that is for sale; empty while the popup is closed.
    const std::string& Subject() const { return subject; }
    void Open(std::string subjectId);
    void Close();
    void ShowPurchased();
    // Shows why the purchase failed. An empty message removes the earlier one.
    void ShowRefused(std::string message);

    // Closes the popup one second after ShowPurchased(). The caller must call this before it draws the page.
    void Update();
    // `drawBody` draws the content between title and price. Returns true when the player presses the price button.
    bool Draw(const Canvas& page, const UnlockOffer& offer, const std::function<void(const Canvas& inside)>& drawBody);

private:
    const std::string id;
    std::string subject, feedback;
    Core::Application::PurchaseConfirmation confirmation;
    PopupOpeningAnimation opening;
};

}  // namespace Pelmora::Presentation
