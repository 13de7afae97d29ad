#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <functional>
#include <string_view>

#include "Pelmora.Core.Application/Commerce/TruckShopPurchaseDefinition.h"

namespace Pelmora::Core::Application {

enum class TruckShopItemState : std::int32_t { HiddenByPrerequisite, LockedByLevel, Available, Purchased };

// The rules that the shops of all trucks share.
namespace TruckShopPolicy {

TruckShopItemState GetItemState(const TruckShopPurchaseDefinition& item, std::int64_t truckLevel,
    const std::function<bool(std::string_view itemId)>& isOwned);

// Returns how the shelf shows an item. `owned` contains the ids of all items that the player owns.
template <std::ranges::input_range Owned>
TruckShopItemState GetItemState(const TruckShopPurchaseDefinition& item, std::int64_t truckLevel, const Owned& owned) {
    return GetItemState(item, truckLevel,
        [&](std::string_view itemId) { return std::ranges::find(owned, itemId) != std::ranges::end(owned); });
}

// Returns the truck's stars: one for every 5 items that the player owns, up to 4. The fifth star needs all items.
std::int64_t GetTruckStarRating(std::int64_t purchasedCount, std::int64_t totalItemCount);

// Shortens the time between two customers. With 25 percent more customers, 5000 ms become 4000 ms.
std::int64_t ApplyArrivalRate(std::int64_t intervalMilliseconds, std::int64_t addedPercent);

// Returns the text key of the seller's thanks. The same item always gets the same text.
std::string_view DeterministicThankKey(std::string_view itemId);

}  // namespace TruckShopPolicy

}  // namespace Pelmora::Core::Application
