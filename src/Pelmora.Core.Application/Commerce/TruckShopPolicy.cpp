/*
 * Contains the shop's rules as functions without stored state: whether an item can be bought, how
 * many stars a truck has, how fast arrivals follow each other and which thanks the seller gives.
 */
#include "Pelmora.Core.Application/Commerce/TruckShopPolicy.h"

#include <array>

#include "Platform.Base/Checked.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application::TruckShopPolicy {

TruckShopItemState GetItemState(const TruckShopPurchaseDefinition& item, std::int64_t truckLevel,
    const std::function<bool(std::string_view itemId)>& isOwned) {
    if (truckLevel < 1 || truckLevel > 99) throw Platform::ArgumentOutOfRangeException("truckLevel");
    // The order matters: an owned item stays Purchased whatever the level, and a missing
    // prerequisite hides an item before its level is considered.
    if (isOwned(item.ItemId)) return TruckShopItemState::Purchased;
    if (!item.PrerequisiteItemId.empty() && !isOwned(item.PrerequisiteItemId))
        return TruckShopItemState::HiddenByPrerequisite;
    return truckLevel < item.AvailableAtLevel ? TruckShopItemState::LockedByLevel : TruckShopItemState::Available;
}

std::int64_t GetTruckStarRating(std::int64_t purchasedCount, std::int64_t totalItemCount) {
    if (purchasedCount < 0 || purchasedCount > totalItemCount)
        throw Platform::ArgumentOutOfRangeException("purchasedCount");
    if (totalItemCount < 20)
        throw Platform::ArgumentOutOfRangeException("totalItemCount", "A truck's shop needs at least 20 items.");
    // The fifth star needs every item. With 30 items, 14 purchases give 2 stars, 29 give 4 because
    // of the cap, and 30 give 5.
    return purchasedCount == totalItemCount ? 5 : std::min<std::int64_t>(purchasedCount / 5, 4);
}

std::int64_t ApplyArrivalRate(std::int64_t intervalMilliseconds, std::int64_t addedPercent) {
    if (intervalMilliseconds <= 0) throw Platform::ArgumentOutOfRangeException("intervalMilliseconds");
    if (addedPercent < 0) throw Platform::ArgumentOutOfRangeException("addedPercent");
    const std::int64_t rate = Platform::CheckedAdd(addedPercent, 100);
    // Adding rate - 1 rounds the division up, so the interval never becomes 0. For 1000 ms and 30
    // percent: (100000 + 129) / 130 = 770.
    return Platform::CheckedAdd(Platform::CheckedMultiply(intervalMilliseconds, 100), rate - 1) / rate;
}

std::string_view DeterministicThankKey(std::string_view itemId) {
    constexpr std::array<std::string_view, 4> keys{"shop.seller.thanks.thank-you",
        "shop.seller.thanks.hope-you-like-it", "shop.seller.thanks.good-choice", "shop.seller.thanks.enjoy"};
    std::uint32_t hash = 17;
    // Unsigned arithmetic wraps on overflow, so an id gives the same key each time. For "e1": 17 *
    // 31 + 101 = 628, then 628 * 31 + 49 = 19517, and the remainder 1 selects the second key.
    for (const char16_t unit : Platform::ToUtf16(itemId)) hash = hash * 31 + unit;
    return keys[(hash & 0x7FFFFFFF) % keys.size()];
}

}  // namespace Pelmora::Core::Application::TruckShopPolicy
