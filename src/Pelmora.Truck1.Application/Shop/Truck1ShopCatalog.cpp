/*
 * Holds two price lists of the ice-cream truck's shop and turns the items that a player owns into
 * the setup of a run. The older list is a copy of the newer one with some values replaced, so an
 * edit in ItemsV2 also reaches ItemsV1 unless that value is replaced there. Tables pairs each list
 * with a name that contains a hash. Resolve starts from the base pace and applies the owned items'
 * effects one after the other.
 */
#include "Pelmora.Truck1.Application/Shop/Truck1ShopCatalog.h"

#include "Pelmora.Core.Application/Commerce/TruckShopPolicy.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Truck1::Application {

namespace TruckShopPolicy = Core::Application::TruckShopPolicy;

namespace {

using enum TruckWalletCurrency;
using enum Truck1ShopEffectKind;

// Each item has an id, description, currency, price, required level and sometimes an item that must be owned first.
std::vector<Truck1ShopItem> ItemsV2() {
    // The second braces hold the effect: kind, target and amount. Items e3 and e12 have no
    // prerequisite because no item unlocks main0 or bowl0. These two must be in the menu from the
    // start, or Upgrade throws.
    return {
        {{"e0-0", "Unlock a new gelato flavor -- Vanilla", Coin, 400, 0}, {UnlockMain, "main2", 0}},
        {{"e0-1", "Upgrade to Vanilla Deluxe", Coin, 650, 22, "e0-0"}, {UpgradeMain, "main2", 1}},
        {{"e1-0", "Unlock a new gelato flavor -- Matcha", Coin, 500, 3}, {UnlockMain, "main1", 0}},
        {{"e1-1", "Upgrade to Matcha Deluxe", Coin, 550, 33, "e1-0"}, {UpgradeMain, "main1", 1}},
        {{"e2-0", "Unlock a new gelato flavor -- Chocolate", Gem, 5, 10}, {UnlockMain, "main3", 0}},
        {{"e2-1", "Upgrade to Chocolate Deluxe", Coin, 700, 55, "e2-0"}, {UpgradeMain, "main3", 1}},
        {{"e3", "Upgrade to Strawberry Deluxe", Coin, 550, 18}, {UpgradeMain, "main0", 1}},
        {{"e4-0", "Unlock a new softserve flavor -- Strawberry", Coin, 430, 8}, {UnlockSoftserve, "softserve1", 0}},
        {{"e4-1", "Unlock a new softserve flavor -- Ube", Gem, 8, 38, "e4-0"}, {UnlockSoftserve, "softserve2", 0}},
        {{"e5", "Unlock chocolate wafer roll as an addon", Coin, 420, 26}, {UnlockAddon, "addon0", 0}},
        {{"e6", "Unlock hanami dango as an addon", Gem, 5, 42}, {UnlockAddon, "addon1", 0}},
        {{"e7", "Unlock cherry as an addon", Coin, 660, 15}, {UnlockSide, "side0", 0}},
        {{"e8", "Unlock orange as an addon", Coin, 760, 28}, {UnlockSide, "side1", 0}},
        {{"e9", "Unlock cookie as an addon", Coin, 550, 48}, {UnlockSide, "side2", 0}},
        {{"e10-0", "Add an additional cone maker", Coin, 620, 20}, {AddConeMaker, "conemaker", 1}},
        {{"e10-1", "Upgrade both cone makers", Coin, 800, 52, "e10-0"}, {UpgradeConeMakers, "conemaker", 1}},
        {{"e11-0", "Unlock a bigger gelato bowl", Gem, 10, 35}, {UnlockBowl1, "bowl1", 0}},
        {{"e11-1", "Upgrade this bigger gelato bowl", Coin, 480, 58, "e11-0"}, {UpgradeBowl1, "bowl1", 1}},
        {{"e12", "Upgrade this small gelato bowl", Coin, 580, 30}, {UpgradeBowl0, "bowl0", 1}},
        {{"e13", "Upgrade this waffle cone", Gem, 6, 40}, {UpgradeCone, "cone", 1}},
        {{"d0", "[Decoration] Customer patience +1s", Coin, 500, 5}, {CustomerPatienceMillisecondsDelta, "", 1000}},
        {{"d1", "[Decoration] Customer patience +1s", Coin, 350, 12}, {CustomerPatienceMillisecondsDelta, "", 1000}},
        {{"d2", "[Decoration] Customer patience +2s", Coin, 450, 24}, {CustomerPatienceMillisecondsDelta, "", 2000}},
        {{"d3", "[Decoration] Customer patience +1s", Coin, 320, 2}, {CustomerPatienceMillisecondsDelta, "", 1000}},
        {{"d4", "[Decoration] Customer patience +2s", Coin, 450, 43}, {CustomerPatienceMillisecondsDelta, "", 2000}},
        {{"d5", "[Decoration] Customer arrival rate +5%", Gem, 3, 45}, {CustomerArrivalRatePercentDelta, "", 5}},
        {{"d6", "[Decoration] Customer patience +2s", Coin, 480, 14}, {CustomerPatienceMillisecondsDelta, "", 2000}},
        {{"d7", "[Decoration] Customer patience +2s", Coin, 520, 19}, {CustomerPatienceMillisecondsDelta, "", 2000}},
        {{"d8", "[Decoration] Customer arrival rate +5%", Coin, 500, 31}, {CustomerArrivalRatePercentDelta, "", 5}},
        {{"d9", "[Decoration] Customer patience +2s", Coin, 400, 37}, {CustomerPatienceMillisecondsDelta, "", 2000}},
        {{"d10", "[Decoration] Customer arrival rate +5%", Coin, 620, 50}, {CustomerArrivalRatePercentDelta, "", 5}},
        {{"d11", "[Decoration] Customer patience +2s", Coin, 480, 60}, {CustomerPatienceMillisecondsDelta, "", 2000}},
        {{"d12", "[Decoration] Customer arrival rate +5%", Gem, 4, 66}, {CustomerArrivalRatePercentDelta, "", 5}},
    };
}

// The first price list: many items cost fewer coins than today, and some decorations have no effect.
std::vector<Truck1ShopItem> ItemsV1() {
    auto items = ItemsV2();
    const auto item = [&](std::string_view id) -> Truck1ShopItem& {
        // The id must exist in ItemsV2, because the result of the search is used without a check.
        // The reference points into the list, so assignments through it change the list itself.
        return *std::ranges::find(items, id, &Truck1ShopItem::ItemId);
    };
    // Items that are not named here keep their price from ItemsV2: e0-0 costs 200 instead of 400,
    // but d8 stays at 500.
    const std::pair<std::string_view, std::int64_t> prices[]{{"e0-0", 200}, {"e0-1", 450}, {"e1-0", 400}, {"e3", 350},
        {"e11-1", 380}, {"e12", 380}, {"d0", 300}, {"d1", 200}, {"d2", 350}, {"d3", 200}, {"d4", 400}, {"d6", 380},
        {"d7", 420}};
    for (const auto& [id, price] : prices) item(id).Price = price;
    // The description states the amount, so the two must change together: 2000 ms here, 1000 in
    // ItemsV2.
    item("d0").Description = "[Decoration] Customer patience +2s";
    item("d0").Effect.Amount = 2000;
    // This replaces only the text and the effect. The prices stay as they are by now: 200 for d1,
    // set above, and 400 for d9, from ItemsV2.
    for (const std::string id : {"d1", "d3", "d6", "d9", "d11"}) {
        item(id).Description = "[Decoration]";
        // A cosmetic effect has the item's own id as its target and changes nothing in Resolve.
        item(id).Effect = {Cosmetic, id, 0};
    }
    return items;
}

// Returns the name of the price list whose source file has this SHA-256.
Core::Application::ShopTableName Name(std::string sourceSha256) {
    // Both lists share this prefix, including its line break, so only the hash tells their names
    // apart.
    return {"truck1-shop.v1\nsource=", std::move(sourceSha256)};
}

// Sets the upgrade tier of a flavor or bowl that the truck already has.
void Upgrade(Domain::Truck1Menu& menu, const std::string& id) {
    const auto part = menu.find(id);
    // Throws instead of adding the entry, so that an upgrade alone can never put a flavor or bowl
    // on the menu.
    if (part == menu.end()) throw Platform::InvalidOperationException("Upgrade targets locked content: " + id);
    // Sets the tier rather than raising it, so a second call would change nothing.
    part->second = 1;
}

}  // namespace

Truck1ShopCatalog::Truck1ShopCatalog(const Core::Application::ShopTableName& name, Shelf shelf)
    : TruckShopCatalog("truck1", "Truck 1", name, std::move(shelf)) {}

const Core::Domain::TablesOf<Truck1ShopCatalog>& Truck1ShopCatalog::Tables() {
    // Built at the first call and then shared, so callers may keep the returned reference.
    static const Core::Domain::TablesOf<Truck1ShopCatalog> tables{
        {Name("ec192ebc7f030083fcfaca1c81bcd4bbab641dd90f5f8c716d06eff6842bbd6f"), ItemsV1()},
        {Name("03da4518e85595631bc8ef0fddbf4699c005b6598b4fcf925f7192fa604178ac"), ItemsV2()},
    };
    return tables;
}

Domain::Truck1Loadout Truck1ShopCatalog::Resolve(
    std::span<const std::string> purchasedItemIds, const Truck1Pace& pace) const {
    // The base values are checked before any item changes them; 1 ms is the lowest that is
    // accepted.
    Platform::RequireAtLeast(pace.PatienceMilliseconds, 1, "basePatienceMilliseconds");
    Platform::RequireAtLeast(pace.ArrivalIntervalMilliseconds, 1, "baseArrivalIntervalMilliseconds");
    Domain::Truck1LoadoutFields truck{.CustomerPatienceMilliseconds = pace.PatienceMilliseconds,
        .ArrivalIntervalMilliseconds = pace.ArrivalIntervalMilliseconds,
        .ArrivalTimingMode = Domain::Truck1ArrivalTimingMode::RandomSizedWave,
        .CompletedOrderBaseScoreUnits = 10,
        .TimeoutScoreDebtUnits = 15,
        // Never change this fixed hash: it is part of the text that identifies the setup of recorded runs.
        .ProductionScoringSource = "34ff98718a6f080552c6a0a0abef30bf0bf6a9957573a771fd0cbdc7d54a6071"};
    // The order of the items matters: e0-0 adds main2 with tier 0, then e0-1 sets it to 1. The
    // other way round, Upgrade would throw. As callers may pass the ids in any order, the loop
    // relies on the order in which RequireOwned returns the items.
    for (const auto* item : RequireOwned(purchasedItemIds)) {
        // Binds by position, so these names must follow the order of the fields in
        // Truck1ShopEffect.
        const auto& [kind, target, amount] = item->Effect;
        switch (kind) {
            // emplace leaves an existing entry alone, so an unlock can't reset an upgraded flavor
            // to tier 0.
            case UnlockMain: truck.Mains.emplace(target, 0); break;
            case UpgradeMain: Upgrade(truck.Mains, target); break;
            case UnlockSoftserve: truck.Softserves.emplace(target, 0); break;
            case UnlockAddon: truck.Addons.emplace(target, 0); break;
            case UnlockSide: truck.Sides.emplace(target, 0); break;
            // Adds to the default count, so e10-0 gives one cone maker more.
            case AddConeMaker: truck.ConeMakerCount += amount; break;
            case UpgradeConeMakers: truck.ConeMakersUpgraded = true; break;
            case UnlockBowl1: truck.Bowls.emplace(target, 0); break;
            // Both kinds share one step because the target already says which bowl is meant.
            case UpgradeBowl0:
            case UpgradeBowl1: Upgrade(truck.Bowls, target); break;
            case UpgradeCone: truck.ConeUpgrade = 1; break;
            case CustomerPatienceMillisecondsDelta:
                // Patience adds up: with d0 and d2 from ItemsV2 and the default pace, it is 12,000
                // + 1000 + 2000 = 15,000 ms.
                truck.CustomerPatienceMilliseconds = Platform::CheckedAdd(truck.CustomerPatienceMilliseconds, amount);
                break;
            case CustomerArrivalRatePercentDelta:
                // Each decoration starts from the interval that the earlier ones left, not from
                // the base.
                truck.ArrivalIntervalMilliseconds =
                    TruckShopPolicy::ApplyArrivalRate(truck.ArrivalIntervalMilliseconds, amount);
                break;
            case Cosmetic: break;
        }
    }
    // The fields can change until here; the return converts them to the finished loadout.
    return truck;
}

}  // namespace Pelmora::Truck1::Application
