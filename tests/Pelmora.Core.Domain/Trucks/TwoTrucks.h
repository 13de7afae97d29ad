#pragma once

#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"

namespace Pelmora::Core::Domain {

// A truck that everybody has, and one that costs gems and once cost coins.
inline TruckRegistry TwoTrucks() {
    using enum TruckContentReleaseState;
    return TruckRegistry({{"truck0", "Soup", "", 0, true, true, true, 30, EntryApproved, "test"},
        {"truck1", "Ices", "Serve ices", TruckUnlockPrice(TruckWalletCurrency::Gem, 40), false, true, true, 33,
            EntryApproved, "test", {TruckUnlockPrice(TruckWalletCurrency::Coin, 20000)}}});
}

}  // namespace Pelmora::Core::Domain
