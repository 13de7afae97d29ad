/*
 * Chooses the button picture and the message key by currency, and recognizes messages about
 * missing funds by comparing them with a fixed list.
 */
#include "Pelmora.Presentation/Pages/CurrencyPurchasePresentation.h"

#include <algorithm>

namespace Pelmora::Presentation::CurrencyPurchasePresentation {

void DrawButton(const Canvas& canvas, TruckWalletCurrency currency, const Rect& area, float opacity) {
    // The tint ends with this function, so a price that the caller draws afterwards keeps its full
    // opacity.
    const Gui::TintScope tint(PlayerColors::Opacity(opacity));
    canvas.Art(currency == TruckWalletCurrency::Gem ? "Shared/UI/purchase-g" : "Shared/UI/purchase-c", area);
}

std::string_view TextKey(TruckWalletCurrency currency) {
    return currency == TruckWalletCurrency::Coin ? "purchase.notEnoughCoins" : "purchase.notEnoughDiamonds";
}

bool IsFundsMessage(std::string_view message) {
    constexpr std::string_view Messages[] = {
        "purchase.notEnoughCoins",
        "purchase.notEnoughDiamonds",
        "travel.notEnoughCoins",
        "trucks.unlock.notEnoughCoins",
        "trucks.unlock.notEnoughGems",
        "commerce.exchange.insufficientFunds",
        // A message may also be the English text itself instead of a text key.
        "Not enough coins",
        "Not enough coins.",
        "Not enough gems",
        "Not enough gems.",
        "Not enough diamonds",
        "Not enough diamonds.",
    };
    // Only an exact match counts, including capitals and the full stop. "not enough coins" and an
    // empty message both give false.
    return std::ranges::find(Messages, message) != std::end(Messages);
}

}  // namespace Pelmora::Presentation::CurrencyPurchasePresentation
