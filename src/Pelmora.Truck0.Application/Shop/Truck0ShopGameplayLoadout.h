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

// What the truck's decorations do to its customers.
struct Truck0ShopGameplayModifiers {
    std::int32_t CustomerPatienceMillisecondsDelta = 0;
    std::int32_t CustomerArrivalRatePercentDelta = 0;

    std::int64_t ApplyToPatienceMilliseconds(std::int64_t basePatienceMilliseconds) const;
    std::int64_t ApplyToArrivalIntervalMilliseconds(std::int64_t baseIntervalMilliseconds) const;
};

// The ramen truck as the player's purchases have made it: what it can cook, what that sells for, and how its customers
// behave.
struct Truck0ShopGameplayLoadout {
    std::string CatalogFingerprint;
    std::vector<std::string> PurchasedItemIds;  // in shelf order
    std::int32_t NoodleStationCount = 1;
    std::int32_t TeaCupCount = 1;
    std::int32_t Bowl0Tier = 0;
    std::optional<std::int32_t> Bowl1Tier;  // none while the second bowl is locked
    std::int32_t TeaSetTier = 0;
    std::int32_t TeaRevenueCoins = 1;
    Truck0ShopGameplayModifiers GameplayModifiers;
    std::shared_ptr<const Domain::Truck0RecipeLoadoutFixture> RecipeLoadout;
    std::string Fingerprint;

    // The ids may come in any order and more than once. An unknown one or one without its prerequisite fails.
    Truck0ShopGameplayLoadout(const Truck0ShopCatalog& catalog, std::span<const std::string> purchasedItemIds);

    bool IsDecorationOwned(std::string_view itemId) const;
    // How many in a thousand customers also want tea.
    std::int32_t TeaOrderPermille() const;
    Domain::BaseRamenDynamicOrderFixture CreateDynamicOrderFixture(
        std::int64_t recipeComponentPatienceBonusMilliseconds, std::int64_t teaPatienceBonusMilliseconds) const;
};

}  // namespace Pelmora::Truck0::Application
