#pragma once

#include <cstdint>

#include "Pelmora.Core.Domain/Trucks/TruckWalletCurrency.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

using Core::Domain::TruckWalletCurrency;

// The player's coins and gems in the upper right corner of every page.
namespace PlayerWalletView {

Rect Area(const Canvas& page, TruckWalletCurrency currency);
// The coins carry a plus where more of them can be had.
void Draw(const Canvas& page, std::int64_t coins, std::int64_t gems, bool hasExchange);
// The box as a button; a page makes only those buttons that do something.
bool Button(const Canvas& page, TruckWalletCurrency currency, bool enabled = true);

}  // namespace PlayerWalletView

}  // namespace Pelmora::Presentation
