/*
 * Builds a new registry on each call, as common test data with one free truck and one that has had
 * two prices.
 */
#pragma once

#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"

namespace Pelmora::Core::Domain {

// truck0 belongs to every player. truck1 costs gems today; its earlier price was in coins.
inline TruckRegistry TwoTrucks() {
    using enum TruckContentReleaseState;
    using enum TruckWalletCurrency;
    // The price list runs from the oldest to the present price, so the last entry, 40 gems, is the
    // one a player pays now.
    return TruckRegistry({{.TruckId = "truck0",
                              .DisplayName = "Soup",
                              .InitiallyOwned = true,
                              .ReleaseState = EntryApproved,
                              .EntryApprovalReference = "test",
                              .CatalogItemCount = 30},
        {.TruckId = "truck1",
            .DisplayName = "Ices",
            .UnlockDescription = "Serve ices",
            .UnlockPrices = {{Coin, 20'000}, {Gem, 40}},
            .ReleaseState = EntryApproved,
            .EntryApprovalReference = "test",
            .CatalogItemCount = 33}});
}

}  // namespace Pelmora::Core::Domain
