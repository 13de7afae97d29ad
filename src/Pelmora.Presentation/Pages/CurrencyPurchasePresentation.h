#pragma once

#include <cstdint>
#include <string_view>

#include "Pelmora.Presentation/Pages/PlayerWalletView.h"

// How a price looks that the player cannot pay, and what is said about it.
namespace Pelmora::Presentation::CurrencyPurchasePresentation {

constexpr float InsufficientFundsOpacity = 0.3f;

constexpr float Alpha(std::int64_t balance, std::int64_t price) {
    return balance < price ? InsufficientFundsOpacity : 1;
}

// The button that a price stands on. Only the button fades: the price can be read, whatever it is.
void DrawButton(const Canvas& canvas, TruckWalletCurrency currency, const Rect& area, float opacity);

std::string_view TextKey(TruckWalletCurrency currency);

// Whether a failure's message, as a key or in English, says that coins or gems are missing.
// So far only tests use it.
bool IsFundsMessage(std::string_view message);

}  // namespace Pelmora::Presentation::CurrencyPurchasePresentation
