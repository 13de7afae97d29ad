#pragma once

#include <cstdint>

#include "Pelmora.Core.Domain/Trucks/TruckWalletCurrency.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

using Core::Domain::TruckWalletCurrency;

// The player's coins and gems in the upper right corner of every page.
namespace PlayerWalletView {

Rect Area(const Canvas& page, TruckWalletCurrency currency);
// `hasExchange` adds a plus sign to the coins, which leads to the exchange of gems for coins.
void Draw(const Canvas& page, std::int64_t coins, std::int64_t gems, bool hasExchange = true);
// Makes the player's coins or gems a button. Returns true when the player presses it.
bool Button(const Canvas& page, TruckWalletCurrency currency, bool enabled = true);

}  // namespace PlayerWalletView

}  // namespace Pelmora::Presentation
