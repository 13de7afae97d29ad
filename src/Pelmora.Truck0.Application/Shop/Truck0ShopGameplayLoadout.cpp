#include "Pelmora.Truck0.Application/Shop/Truck0ShopGameplayLoadout.h"

#include <algorithm>
#include <map>

#include "Pelmora.Core.Application/Commerce/TruckShopPolicy.h"
#include "Pelmora.Core.Domain/Gameplay/CustomerPatiencePolicy.h"
#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Random/TieredOrderProbability.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck0::Application {

namespace {

namespace CustomerPatiencePolicy = Core::Domain::CustomerPatiencePolicy;

// What every bowl holds: the noodles cost 3 coins, the broth comes with them.
constexpr std::int32_t NoodleCoins = 3, BrothCoins = 0;

// The unlocked parts of a ramen with what they sell for.
class PriceTags {
public:
    void Unlock(const std::string& elementId) {
        if (!coins.emplace(elementId, 0).second)
            throw Platform::InvalidOperationException("An item is unlocked more than once: " + elementId);
    }
    void Raise(const std::string& elementId, std::int32_t delta) {
        const auto element = coins.find(elementId);
        if (element == coins.end())
            throw Platform::InvalidOperationException("Food price effect targets a locked item: " + elementId);
        element->second = Platform::CheckedAdd(element->second, delta);
    }
    std::vector<Domain::Truck0PricedItemFixture> Of(std::string_view family) const {
        std::vector<Domain::Truck0PricedItemFixture> items;
        for (const auto& [elementId, price] : coins)
            if (elementId.starts_with(family)) items.emplace_back(elementId, price);
        return items;
    }

private:
    std::map<std::string, std::int32_t> coins{{"bowl0", 0}};
};

}  // namespace

std::int64_t Truck0ShopGameplayModifiers::ApplyToPatienceMilliseconds(std::int64_t basePatienceMilliseconds) const {
    return CustomerPatiencePolicy::CalculateMilliseconds(basePatienceMilliseconds, CustomerPatienceMillisecondsDelta);
}

std::int64_t Truck0ShopGameplayModifiers::ApplyToArrivalIntervalMilliseconds(
    std::int64_t baseIntervalMilliseconds) const {
    return Core::Application::TruckShopPolicy::ApplyArrivalRate(
        baseIntervalMilliseconds, CustomerArrivalRatePercentDelta);
}

Truck0ShopGameplayLoadout::Truck0ShopGameplayLoadout(
    const Truck0ShopCatalog& catalog, std::span<const std::string> purchasedItemIds)
    : CatalogFingerprint(catalog.Fingerprint()) {
    PriceTags prices;
    std::vector<std::string> decorations;
    auto& [patience, arrivalRate] = GameplayModifiers;
    const auto apply = [&](const Truck0ShopEffect& effect) {
        using enum Truck0ShopEffectKind;
        switch (effect.Kind) {
            case UnlockBowlStyle: Bowl1Tier = 0; [[fallthrough]];
            case UnlockSide:
            case UnlockAddon: return prices.Unlock(effect.TargetId);
            case SetBowlTier:
                if (effect.TargetId == "bowl0") Bowl0Tier = effect.Amount;
                else Bowl1Tier = effect.Amount;
                return;
            case FoodSalePriceDelta: return prices.Raise(effect.TargetId, effect.Amount);
            case NoodleStationDelta: NoodleStationCount += effect.Amount; return;
            case TeaCupDelta: TeaCupCount += effect.Amount; return;
            case SetTeaSetTier: TeaSetTier = effect.Amount; return;
            case TeaSalePriceDelta: TeaRevenueCoins += effect.Amount; return;
            case CustomerPatienceMillisecondsDelta: patience += effect.Amount; return;
            case CustomerArrivalRatePercentDelta: arrivalRate += effect.Amount; return;
        }
    };
    for (const Truck0ShopItem* item : catalog.RequireOwned(purchasedItemIds)) {
        PurchasedItemIds.push_back(item->ItemId);
        if (const auto layer = item->DecorationZIndex)
            decorations.push_back(item->ItemId + "@" + Platform::ToText(*layer));
        for (const auto& effect : item->Effects) apply(effect);
    }
    RecipeLoadout = std::make_shared<const Domain::Truck0RecipeLoadoutFixture>(
        NoodleCoins, BrothCoins, prices.Of("bowl"), prices.Of("side"), prices.Of("addon"));

    // Recorded runs are matched by this text's hash: names and order must stay as they are.
    Fingerprint = Platform::Sha256Hex(Core::Domain::EventData("schema", "truck0-shop-gameplay-loadout.v1", "catalog",
        CatalogFingerprint, "owned", Platform::Join(PurchasedItemIds, ","), "decorations",
        Platform::Join(decorations, ","), "stations", NoodleStationCount, "tea-cups", TeaCupCount, "bowl0-tier",
        Bowl0Tier, "bowl1-tier", Bowl1Tier ? Platform::ToText(*Bowl1Tier) : "locked", "tea-tier", TeaSetTier,
        "tea-revenue", TeaRevenueCoins, "tea-permille", TeaOrderPermille(), "patience-delta-ms",
        GameplayModifiers.CustomerPatienceMillisecondsDelta, "arrival-rate-delta-percent",
        GameplayModifiers.CustomerArrivalRatePercentDelta, "recipe", RecipeLoadout->Canonical())
            .Text());
}

bool Truck0ShopGameplayLoadout::IsDecorationOwned(std::string_view itemId) const {
    return itemId.starts_with('d') && std::ranges::find(PurchasedItemIds, itemId) != PurchasedItemIds.end();
}

std::int32_t Truck0ShopGameplayLoadout::TeaOrderPermille() const {
    static const Core::Domain::TieredOrderProbability chanceByCupCount(1, {300, 500, 700});
    return chanceByCupCount.ForTier(TeaCupCount);
}

Domain::BaseRamenDynamicOrderFixture Truck0ShopGameplayLoadout::CreateDynamicOrderFixture(
    std::int64_t recipeComponentPatienceBonusMilliseconds, std::int64_t teaPatienceBonusMilliseconds) const {
    std::vector<std::string> sides, addons;
    for (const std::string id : {"side0", "side1", "side2"})
        if (RecipeLoadout->IsSideUnlocked(id)) sides.push_back(id);
    for (const std::string id : {"addon0", "addon1", "addon2", "addon3"})
        if (RecipeLoadout->IsAddonUnlocked(id)) addons.push_back(id);
    return {TeaOrderPermille(), TeaRevenueCoins, Bowl1Tier ? 500 : 0, std::move(sides), std::move(addons),
        recipeComponentPatienceBonusMilliseconds, teaPatienceBonusMilliseconds};
}

}  // namespace Pelmora::Truck0::Application
