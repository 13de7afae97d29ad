#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Truck0.Application/Shop/Truck0ShopCatalog.h"
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenDynamicOrderFixture.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0RecipeLoadoutFixture.h"

namespace Pelmora::Truck0::Application {

// The effect of all the truck's decorations on its customers.
struct Truck0ShopGameplayModifiers {
    std::int32_t CustomerPatienceMillisecondsDelta = 0;
    std::int32_t CustomerArrivalRatePercentDelta = 0;

    std::int64_t ApplyToPatienceMilliseconds(std::int64_t basePatienceMilliseconds) const;
    std::int64_t ApplyToArrivalIntervalMilliseconds(std::int64_t baseIntervalMilliseconds) const;
};

// The ramen truck with the player's purchases: its equipment, its recipes with their sale prices, and the effect of its
// decorations.
struct Truck0ShopGameplayLoadout {
    std::string CatalogFingerprint;
    std::vector<std::string> PurchasedItemIds;  // in the order of the shop
    std::int32_t NoodleStationCount = 1;
    std::int32_t TeaCupCount = 1;
    std::int32_t Bowl0Tier = 0;
    std::optional<std::int32_t> Bowl1Tier;  // none while the second bowl is locked
    std::int32_t TeaSetTier = 0;
    std::int32_t TeaRevenueCoins = 1;
    Truck0ShopGameplayModifiers GameplayModifiers;
    std::shared_ptr<const Domain::Truck0RecipeLoadoutFixture> RecipeLoadout;
    std::string Fingerprint;

    // The ids may be in any order and repeated. Throws if an id is unknown or its prerequisite is missing.
    Truck0ShopGameplayLoadout(const Truck0ShopCatalog& catalog, std::span<const std::string> purchasedItemIds);

    bool IsDecorationOwned(std::string_view itemId) const;
    // Returns how many of 1000 customers also order tea: 300, 500 or 700 with one, two or three cups.
    std::int32_t TeaOrderPermille() const;
    Domain::BaseRamenDynamicOrderFixture CreateDynamicOrderFixture(
        std::int64_t recipeComponentPatienceBonusMilliseconds, std::int64_t teaPatienceBonusMilliseconds) const;
};

}  // namespace Pelmora::Truck0::Application
