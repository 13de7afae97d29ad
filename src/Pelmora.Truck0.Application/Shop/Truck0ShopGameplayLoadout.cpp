/*
 * Works out what a truck can do from the items its player owns. The constructor starts from the
 * basic truck and applies the effects of the owned items one by one, tracking the tier of each
 * unlocked part in a map. It then looks up the sale prices for the final tiers and builds the
 * recipes from them. The fingerprint comes last because it hashes the finished values. The other
 * methods only read this result, for instance to set up the random orders of a run.
 */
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

void Require(bool isKept, const std::string& rule) {
    if (!isKept) throw Platform::InvalidOperationException(rule);
}

}  // namespace

std::int64_t Truck0ShopGameplayModifiers::ApplyToPatienceMilliseconds(std::int64_t basePatienceMilliseconds) const {
    return CustomerPatiencePolicy::CalculateMilliseconds(basePatienceMilliseconds, CustomerPatienceMillisecondsDelta);
}

// The bonus is a percentage on the arrival rate, whereas the value here is an interval, so the
// conversion is left to TruckShopPolicy.
std::int64_t Truck0ShopGameplayModifiers::ApplyToArrivalIntervalMilliseconds(
    std::int64_t baseIntervalMilliseconds) const {
    return Core::Application::TruckShopPolicy::ApplyArrivalRate(
        baseIntervalMilliseconds, CustomerArrivalRatePercentDelta);
}

Truck0ShopGameplayLoadout::Truck0ShopGameplayLoadout(
    const Truck0ShopCatalog& catalog, std::span<const std::string> purchasedItemIds)
    : CatalogFingerprint(catalog.Fingerprint()) {
    // bowl0 is there from the start, so it can be upgraded without an unlock. The map is sorted by
    // id, which gives the recipe lists below a fixed order.
    std::map<std::string, std::int32_t> tiers{{"bowl0", 0}};  // the upgrade tier of each unlocked part
    std::vector<std::string> decorations;
    // These names bind to the fields by position, so swapping the two fields in the struct would
    // silently swap the effects.
    auto& [patience, arrivalRate] = GameplayModifiers;
    // Amounts add up over all owned items: two decorations with 5000 and 3000 ms give 8000. The
    // addition is checked because the counts are 32-bit.
    const auto add = [](std::int32_t& count, std::int32_t amount) { count = Platform::CheckedAdd(count, amount); };
    const auto apply = [&](const Truck0ShopEffect& effect) {
        using enum Truck0ShopEffectKind;
        const auto& [kind, target, amount] = effect;
        // The part is looked up before the switch, so each case sees the state that the earlier
        // effects left behind.
        const auto part = tiers.find(target);
        const bool isUnlocked = part != tiers.end();
        const auto unlock = [&](const std::string& refusal) {
            Require(!isUnlocked, refusal + target);
            // A new part starts at tier 0 whatever the amount of the effect, which is not used
            // here.
            tiers.emplace(target, 0);
        };
        switch (kind) {
            case UnlockBowlStyle: return unlock("Bowl style is unlocked more than once: ");
            case UnlockSide:
            case UnlockAddon: return unlock(Platform::EnumName(kind) + " unlocks an item more than once: ");
            case SetBowlTier:
                Require(isUnlocked, "SetBowlTier targets a locked item: " + target);
                // Tiers cannot be skipped or repeated. bowl1 goes from 0 to 1 with e0-1 and to 2
                // with e0-2; e0-2 straight after the unlock would be refused, since 2 is not 0 +
                // 1.
                Require(amount == part->second + 1 && amount <= 2,
                    "Bowl tier effects must advance monotonically to tier 1 or 2.");
                part->second = amount;
                return;
            // Effects on sale prices are only checked here, because catalog.Prices() already contains them.
            case FoodSalePriceDelta: return Require(isUnlocked, "Food price effect targets a locked item: " + target);
            case NoodleStationDelta: return add(NoodleStationCount, amount);
            case TeaCupDelta: return add(TeaCupCount, amount);
            case SetTeaSetTier:
                // The tea set has a single upgrade, so a second effect of this kind is refused.
                Require(target == "tea" && amount == 1 && TeaSetTier == 0,
                    "Tea set tier effects must target tea and advance to tier 1.");
                TeaSetTier = amount;
                return;
            case TeaSalePriceDelta: return Require(target == "tea", "Tea sale price effects must target tea.");
            case CustomerPatienceMillisecondsDelta: return add(patience, amount);
            case CustomerArrivalRatePercentDelta: return add(arrivalRate, amount);
        }
    };
    for (const Truck0ShopItem* item : catalog.RequireOwned(purchasedItemIds)) {
        PurchasedItemIds.push_back(item->ItemId);
        // Only decorations have a layer. The text, such as "d5@0", goes into the fingerprint, so a
        // changed layer changes the fingerprint.
        if (const auto layer = item->DecorationZIndex)
            decorations.push_back(item->ItemId + "@" + Platform::ToText(*layer));
        // The effects must be applied in shop order, since an unlock has to come before the tiers
        // and prices that build on it.
        for (const auto& effect : item->Effects) apply(effect);
    }
    // The truck has one station by default, and e4-0 to e4-2 add one each, which makes 4.
    Require(NoodleStationCount >= 1 && NoodleStationCount <= 4,
        "Ownership resolves outside the supported noodle-station range.");
    Require(TeaCupCount >= 1 && TeaCupCount <= 3, "Ownership resolves outside the supported tea-cup range.");

    const auto& prices = catalog.Prices();
    // Collects the unlocked parts whose id starts with the family name, each priced at its final
    // tier: "bowl" finds bowl0 and, if unlocked, bowl1. This must run after all effects are
    // applied.
    const auto unlocked = [&](std::string_view family) {
        std::vector<Domain::Truck0PricedItemFixture> parts;
        for (const auto& [part, tier] : tiers)
            if (part.starts_with(family)) parts.emplace_back(part, prices.Price(part, tier));
        return parts;
    };
    Bowl0Tier = tiers.at("bowl0");
    // Bowl1Tier stays empty while the bowl is locked, because 0 already means unlocked without an
    // upgrade.
    if (const auto second = tiers.find("bowl1"); second != tiers.end()) Bowl1Tier = second->second;
    TeaRevenueCoins = prices.Price("tea", TeaSetTier);
    // main0 and main1 are priced at tier 0 whatever the player owns.
    RecipeLoadout = std::make_shared<const Domain::Truck0RecipeLoadoutFixture>(
        prices.Price("main0", 0), prices.Price("main1", 0), unlocked("bowl"), unlocked("side"), unlocked("addon"));

    // Recorded runs are identified by the hash of this text: never change its names or order.
    Fingerprint = Platform::Sha256Hex(Core::Domain::EventData("schema", "truck0-shop-gameplay-loadout.v1", "catalog",
        CatalogFingerprint, "owned", Platform::Join(PurchasedItemIds, ","), "decorations",
        Platform::Join(decorations, ","), "stations", NoodleStationCount, "tea-cups", TeaCupCount, "bowl0-tier",
        Bowl0Tier, "bowl1-tier", Bowl1Tier ? Platform::ToText(*Bowl1Tier) : "locked", "tea-tier", TeaSetTier,
        "tea-revenue", TeaRevenueCoins, "tea-permille", TeaOrderPermille(), "patience-delta-ms",
        GameplayModifiers.CustomerPatienceMillisecondsDelta, "arrival-rate-delta-percent",
        GameplayModifiers.CustomerArrivalRatePercentDelta, "recipe", RecipeLoadout->Canonical())
            .Text());
}

// The letter is tested first, so owned equipment also gives false.
bool Truck0ShopGameplayLoadout::IsDecorationOwned(std::string_view itemId) const {
    return itemId.starts_with('d') && std::ranges::find(PurchasedItemIds, itemId) != PurchasedItemIds.end();
}

std::int32_t Truck0ShopGameplayLoadout::TeaOrderPermille() const {
    // The first tier is 1 because the truck has at least one cup. The constructor keeps the count
    // between 1 and 3, which matches the three chances.
    static const Core::Domain::TieredOrderProbability chanceByCupCount(1, {300, 500, 700});
    return chanceByCupCount.ForTier(TeaCupCount);
}

Domain::BaseRamenDynamicOrderFixture Truck0ShopGameplayLoadout::CreateDynamicOrderFixture(
    std::int64_t recipeComponentPatienceBonusMilliseconds, std::int64_t teaPatienceBonusMilliseconds) const {
    constexpr std::int32_t Bowl1Permille = 500;
    std::vector<std::string> sides, addons;
    // The ids are listed by hand here and in the parser's equipment table, so a new side or addon
    // needs an entry in both places. The fixed order keeps the lists the same for the same
    // purchases.
    for (const std::string id : {"side0", "side1", "side2"})
        if (RecipeLoadout->IsSideUnlocked(id)) sides.push_back(id);
    for (const std::string id : {"addon0", "addon1", "addon2", "addon3"})
        if (RecipeLoadout->IsAddonUnlocked(id)) addons.push_back(id);
    // While bowl1 is locked its chance is 0.
    return {TeaOrderPermille(), TeaRevenueCoins, Bowl1Tier ? Bowl1Permille : 0, std::move(sides), std::move(addons),
        recipeComponentPatienceBonusMilliseconds, teaPatienceBonusMilliseconds};
}

}  // namespace Pelmora::Truck0::Application
