#pragma once

#include <cstdint>
#include <string_view>

#include "Pelmora.Presentation/Pages/PlayerWalletView.h"

// How a price looks that the player cannot pay, and the message about missing coins or gems.
namespace Pelmora::Presentation::CurrencyPurchasePresentation {

constexpr float InsufficientFundsOpacity = 0.3f;

constexpr float Alpha(std::int64_t balance, std::int64_t price) {
    return balance < price ? InsufficientFundsOpacity : 1;
}

// Draws the button behind a price. `opacity` fades only the button, so that the price stays readable.
void DrawButton(const Canvas& canvas, TruckWalletCurrency currency, const Rect& area, float opacity);

std::string_view TextKey(TruckWalletCurrency currency);

// Whether a message says that coins or gems are missing. It can be a text key or an English text.
// So far only tests use it.
bool IsFundsMessage(std::string_view message);

}  // namespace Pelmora::Presentation::CurrencyPurchasePresentation
