#pragma once

#include <cstdint>
#include <string_view>

#include "Pelmora.Presentation/Pages/PlayerWalletView.h"

// Shows that the player has too few coins or gems for a price.
namespace Pelmora::Presentation::CurrencyPurchasePresentation {

constexpr float InsufficientFundsOpacity = 0.3f;

constexpr float Alpha(std::int64_t balance, std::int64_t price) {
    return balance < price ? InsufficientFundsOpacity : 1;
}

// Draws the button behind a price. `opacity` fades only the button, so that the price stays readable.
void DrawButton(const Canvas& canvas, TruckWalletCurrency currency, const Rect& area, float opacity);

std::string_view TextKey(TruckWalletCurrency currency);

// Whether this text key or English text says that the player has too few coins or gems.
// So far only tests use it.
bool IsFundsMessage(std::string_view message);

}  // namespace Pelmora::Presentation::CurrencyPurchasePresentation
