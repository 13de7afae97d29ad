#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Pelmora::Core::Application {

// The player's wallet and what the player owns of one truck's shop.
struct TruckLedgerSnapshot {
    std::string TruckId;
    std::int64_t Revision;
    std::int64_t CoinBalance;
    std::int64_t GemBalance;
    std::vector<std::string> PurchasedItemIds;  // items of this truck, sorted by id
    std::vector<std::string> OwnedTruckIds;
    std::int64_t SaveRevision;

    TruckLedgerSnapshot(std::string truckId, std::int64_t revision, std::int64_t coins, std::int64_t gems,
        std::vector<std::string> purchasedItems, std::vector<std::string> ownedTrucks, std::int64_t saveRevision);

    bool IsOwned() const;
};

}  // namespace Pelmora::Core::Application
