/*
 * Checks the data of one truck and answers questions about what it costs. UnlockPriceCoins and
 * CanAffordUnlock see only today's price, while AcceptsRecordedUnlock searches the whole price
 * list. A truck with an empty list counts as costing 0 coins.
 */
#include "Pelmora.Core.Domain/Trucks/TruckRegistration.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Domain {

using namespace Platform;

TruckUnlockPrice::TruckUnlockPrice(TruckWalletCurrency currency, std::int64_t amount)
    : Currency(RequireDefined(currency, "currency")), Amount(RequireAtLeast(amount, 0, "amount")) {}

void TruckRegistration::Validate() const {
    if (!TruckRegistry::IsValidTruckId(TruckId))
        throw ArgumentException("Truck IDs must contain 1-32 lowercase ASCII ID characters.", "truckId");
    if (IsBlank(DisplayName)) throw ArgumentException("A display name is required.", "displayName");
    RequireAtLeast(CatalogItemCount, 1, "catalogItemCount");
    RequireDefined(ReleaseState, "releaseState");
    if (IsApproved() && IsBlank(EntryApprovalReference))
        throw ArgumentException("Entry approval must identify its acceptance authority.", "entryApprovalReference");
    // TruckUnlockPrice itself permits 0, but a listed price may not be 0: a free truck has no
    // entry at all.
    if (std::ranges::any_of(UnlockPrices, [](const auto& price) { return price.Amount <= 0; }))
        throw ArgumentException("Unlock prices must be positive.", "unlockPrices");
}

std::int64_t TruckRegistration::UnlockPriceCoins() const {
    if (UnlockCurrency() != TruckWalletCurrency::Coin)
        throw InvalidOperationException("This truck unlock uses gems. Read UnlockCurrency and UnlockPrice.");
    return UnlockPrice().Amount;
}

bool TruckRegistration::CanAffordUnlock(std::int64_t coinBalance, std::int64_t gemBalance) const {
    RequireAtLeast(coinBalance, 0, "coinBalance");
    RequireAtLeast(gemBalance, 0, "gemBalance");
    // Only the balance in the truck's own currency counts: 900 coins and 49 gems do not pay a
    // price of 50 gems. A free truck passes even with 0 coins.
    return (UnlockCurrency() == TruckWalletCurrency::Gem ? gemBalance : coinBalance) >= UnlockPrice().Amount;
}

// Currency and amount must both match one entry, so a free truck accepts nothing here, not even 0
// coins.
bool TruckRegistration::AcceptsRecordedUnlock(TruckWalletCurrency currency, std::int64_t amount) const {
    return std::ranges::any_of(
        UnlockPrices, [&](const auto& price) { return price.Currency == currency && price.Amount == amount; });
}

}  // namespace Pelmora::Core::Domain
