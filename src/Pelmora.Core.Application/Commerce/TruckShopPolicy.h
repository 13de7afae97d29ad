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

// What the shelf shows of an item, given the ids of the items that the player owns.
template <std::ranges::input_range Owned>
TruckShopItemState GetItemState(const TruckShopPurchaseDefinition& item, std::int64_t truckLevel, const Owned& owned) {
    return GetItemState(item, truckLevel,
        [&](std::string_view itemId) { return std::ranges::find(owned, itemId) != std::ranges::end(owned); });
}

// The truck's 0 to 5 stars for the number of its items that the player owns. The fifth star takes them all.
std::int64_t GetTruckStarRating(std::int64_t purchasedCount, std::int64_t totalItemCount);

// The time between customers once decorations have raised how often they come, in whole milliseconds rounded up.
std::int64_t ApplyArrivalRate(std::int64_t intervalMilliseconds, std::int64_t addedPercent);

// The text key of the seller's thanks for an item; one item always gets the same.
std::string_view DeterministicThankKey(std::string_view itemId);

}  // namespace TruckShopPolicy

}  // namespace Pelmora::Core::Application
