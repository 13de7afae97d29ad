/*
 * Holds the price list of the bundt-cake truck and turns a player's purchases into the loadout of
 * a run. Tables() pairs the items with the texts that identify this version of the catalog.
 * Resolve() starts from the basic parameters and applies the purchased items one after another:
 * the effect of an item selects what changes, and its amount is a tier, a percentage or a time,
 * depending on that effect.
 */
#include "Pelmora.Truck3.Application/Shop/Truck3ShopCatalog.h"

#include "Pelmora.Core.Application/Commerce/TruckShopPolicy.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Truck3::Application {

namespace TruckShopPolicy = Core::Application::TruckShopPolicy;

namespace {

using enum TruckWalletCurrency;
using enum CakeShopEffect;

// After each effect come its amount and three values that the game does not use: a number, a path and a note. Never
// change them or any other text of an item: the catalog's fingerprint depends on them.
std::vector<CakeShopItem> ItemsV1() {
    // The inner braces hold the id, description, currency, price, unlock level and, where there is
    // one, the item that has to be bought first. For example, e0-1 costs 6 gems, has level 28 and
    // requires e0-0. Tiers of cake add-ons count from 0: e4-0 brings tier 0, and e4-1 raises it to
    // tier 1.
    return {
        {{"e0-0", "Upgrade this oven · Faster baking", Coin, 500, 3}, FastOven, 1, -1, "image/truck3/shop/e0-0.png",
            "oven烘烤速度从6s变成3s"},
        {{"e0-1", "Unlock an extra oven slot", Gem, 6, 28, "e0-0"}, ExtraOven, 1, -1, "image/truck3/shop/e0-1.png",
            "oven从一个slot变成2个"},
        {{"e1", "Unlock chocolate as a new cake flavor", Coin, 700, 48}, Chocolate, 1, -1, "image/truck3/shop/e1.png",
            "出现main1"},
        {{"e2-0", "Unlock an extra cake pan", Coin, 500, 12}, ExtraPan, 1, -1, "image/truck3/shop/e2-0.png",
            "多一个pot "},
        {{"e2-1", "Unlock an extra cake pan", Coin, 900, 30, "e2-0"}, ExtraPan, 1, -1, "image/truck3/shop/e2-0.png",
            "多一个pot （注意这里shop里的显示，用一样的图e2-0）"},
        {{"e3-0", "Unlock an extra slot for hot chocolate", Coin, 900, 10}, ExtraDrinkSlot, 1, -1,
            "image/truck3/shop/e3-0.png", "解锁多一个hotchocolate 的slot"},
        {{"e3-1", "Unlock an extra slot for hot chocolate", Gem, 5, 40, "e3-0"}, ExtraDrinkSlot, 1, -1,
            "image/truck3/shop/e3-0.png", "解锁多一个hotchocolate 的slot （注意这里shop里的显示，用一样的图e3-0）"},
        {{"e4-0", "Unlock a cake add-on · Sale price +1", Gem, 6, 8}, CakeAddon0, 0, -1,
            "image/truck3/gameplay/addon/addon0-0.png",
            "出现addon0-0的玩法 （注意这里shop里的显示，直接用gameplay里addon文件的图addon0-0）"},
        {{"e4-1", "Upgrade this cake add-on · Sale price +1", Coin, 800, 26, "e4-0"}, CakeAddon0, 1, -1,
            "image/truck3/gameplay/addon/addon0-1.png",
            "addon0-0变成addon0-1（注意这里shop里的显示，直接用gameplay里addon文件的图addon0-1）"},
        {{"e5-0", "Unlock a cake add-on · Sale price +1", Coin, 1200, 18}, CakeAddon1, 0, -1,
            "image/truck3/gameplay/addon/addon1-0.png",
            "出现addon1-0的玩法 （注意这里shop里的显示，直接用gameplay里addon文件的图addon1-0）"},
        {{"e5-1", "Upgrade this cake add-on · Sale price +1", Gem, 5, 42, "e5-0"}, CakeAddon1, 1, -1,
            "image/truck3/gameplay/addon/addon1-1.png",
            "addon1-0变成addon1-1（注意这里shop里的显示，直接用gameplay里addon文件的图addon1-1）"},
        {{"e6-0", "Unlock a cake add-on · Sale price +1", Coin, 750, 22}, CakeAddon2, 0, -1,
            "image/truck3/gameplay/addon/addon2-0.png",
            "出现addon2-0的玩法 （注意这里shop里的显示，直接用gameplay里addon文件的图addon2-0）"},
        {{"e6-1", "Upgrade this cake add-on · Sale price +1", Coin, 1150, 48, "e6-0"}, CakeAddon2, 1, -1,
            "image/truck3/gameplay/addon/addon2-1.png",
            "addon2-0变成addon2-1（注意这里shop里的显示，直接用gameplay里addon文件的图addon2-1）"},
        {{"e7", "Unlock a hot chocolate add-on · Sale price +1", Coin, 660, 15}, DrinkAddon0, 1, -1,
            "image/truck3/gameplay/smalldish/smalldish-addon0.png",
            "出现smalldish-addon0的玩法 （注意这里shop里的显示，直接用gameplay里smalldish文件的图smalldish-addon0）"},
        {{"e8", "Unlock a hot chocolate add-on · Sale price +1", Gem, 3, 38}, DrinkAddon1, 1, -1,
            "image/truck3/gameplay/smalldish/smalldish-addon1.png",
            "出现smalldish-addon1的玩法 （注意这里shop里的显示，直接用gameplay里smalldish文件的图smalldish-addon1）"},
        {{"d0", "[Decoration] Customer arrival rate +5%", Coin, 400, 0}, ArrivalRatePercent, 5, 0,
            "image/truck3/shop/d0.png", "顾客出现的频率加快5%"},
        {{"d1", "[Decoration] Customer patience +2s", Coin, 350, 15}, PatienceMilliseconds, 2000, 0,
            "image/truck3/shop/d1.png", "每个顾客等待时间+2s"},
        {{"d2", "[Decoration] Customer patience +2s", Coin, 450, 6}, PatienceMilliseconds, 2000, 0,
            "image/truck3/shop/d2.png", "每个顾客等待时间+2s"},
        {{"d3", "[Decoration] Customer patience +1s", Coin, 620, 4}, PatienceMilliseconds, 1000, 0,
            "image/truck3/shop/d3.png", "每个顾客等待时间+1s"},
        {{"d4", "[Decoration] Customer patience +2s", Coin, 750, 20}, PatienceMilliseconds, 2000, 0,
            "image/truck3/shop/d4.png", "每个顾客等待时间+2s"},
        {{"d5", "[Decoration] Customer arrival rate +5%", Gem, 3, 32}, ArrivalRatePercent, 5, 0,
            "image/truck3/shop/d5.png", "顾客出现的频率加快5%"},
        {{"d6", "[Decoration] Customer patience +2s", Coin, 480, 35}, PatienceMilliseconds, 2000, 0,
            "image/truck3/shop/d6.png", "每个顾客等待时间+2s"},
        {{"d7", "[Decoration] Customer patience +2s", Gem, 8, 40}, PatienceMilliseconds, 2000, 0,
            "image/truck3/shop/d7.png", "每个顾客等待时间+2s"},
        {{"d8", "[Decoration] Customer arrival rate +5%", Coin, 350, 55}, ArrivalRatePercent, 5, 0,
            "image/truck3/shop/d8.png", "顾客出现的频率加快5%"},
        {{"d9", "[Decoration] Customer patience +2s", Coin, 400, 48}, PatienceMilliseconds, 2000, 0,
            "image/truck3/shop/d9.png", "每个顾客等待时间+2s"},
        {{"d10", "[Decoration] Customer arrival rate +5%", Coin, 420, 24}, ArrivalRatePercent, 5, 1,
            "image/truck3/shop/d10.png", "顾客出现的频率加快5%"},
        {{"d11", "[Decoration] Customer patience +2s", Coin, 680, 52}, PatienceMilliseconds, 2000, 1,
            "image/truck3/shop/d11.png", "每个顾客等待时间+2s"},
    };
}

}  // namespace

// The base class takes over the shelf; this class adds only the id and the name of the truck.
Truck3ShopCatalog::Truck3ShopCatalog(const Core::Application::ShopTableName& name, Shelf shelf)
    : TruckShopCatalog("truck3", "Bundt Cake", name, std::move(shelf)) {}

const Core::Domain::TablesOf<Truck3ShopCatalog>& Truck3ShopCatalog::Tables() {
    // Built once, on the first call, and shared afterwards. The entry keeps the items together
    // with the version of the catalog, the hash of their source and the versions of three
    // policies, so these have to fit each other.
    static const Core::Domain::TablesOf<Truck3ShopCatalog> tables{
        {{.Start = "truck3-shop.v3\nsource=",
             .SourceSha256 = "a2abed04805b8256f2f774f4d827daa88935e36aa3a5ea18bf6d62212bc5f8f5",
             .End = "\ncup-upgrade=truck3-cup-tier-by-slot.confirmed.v1\nbaking=truck3-oven-6-4-seconds.confirmed.v1"
                    "\ndrink-probability=truck3-drink-by-slots-30-60-90.confirmed.v1"},
            ItemsV1()},
    };
    return tables;
}

// Without purchases, the result has the pace, patience, scoring and prices of the parameters and
// the default equipment of CakeLoadoutFields. Every purchase is a change on top of that.
Domain::CakeLoadout Truck3ShopCatalog::Resolve(std::span<const std::string> purchasedItemIds,
    const CakeRuntimeParameters& parameters, Domain::CakeRunPurpose purpose) const {
    // The identity joins the fingerprint of the catalog and the text of the parameters, so a
    // change to either can be told from the loadout. The purchased items themselves are not part
    // of it.
    Domain::CakeLoadoutFields truck{.ArrivalInterval = parameters.BaseArrivalMilliseconds,
        .Patience = parameters.BasePatienceMilliseconds,
        .BaseOrderScoreUnits = parameters.BaseOrderScoreUnits,
        .TimeoutDebtUnits = parameters.TimeoutDebtUnits,
        .ConfigurationIdentity = Fingerprint() + ":" + parameters.Canonical(),
        .SalePrices = parameters.SalePrices,
        .RunPurpose = purpose};
    // The order of the items matters for the add-on tiers below, where a later item replaces the
    // value of an earlier one. An upgrade therefore has to come after the item it requires.
    for (const auto* item : RequireOwned(purchasedItemIds)) {
        const auto amount = item->Amount;
        // Has a case for each effect and no default. An effect added to the enum without a case
        // here would leave the loadout as it is, although the player has paid for the item.
        switch (item->Effect) {
            case FastOven: truck.FastOven = true; break;
            // Ovens, pans and drink slots are counted, one more for each item, and the amount is
            // ignored. Someone who owns both e2-0 and e2-1 has two pans more than at the start.
            case ExtraOven: ++truck.OvenCount; break;
            case Chocolate: truck.ChocolateUnlocked = true; break;
            case ExtraPan: ++truck.PanCount; break;
            case ExtraDrinkSlot: ++truck.DrinkSlotCount; break;
            // The tier is set, not added up: e4-0 sets 0, then e4-1 sets 1. Tier 0 already means
            // that the add-on is unlocked.
            case CakeAddon0: truck.AddonTiers[0] = amount; break;
            case CakeAddon1: truck.AddonTiers[1] = amount; break;
            case CakeAddon2: truck.AddonTiers[2] = amount; break;
            // Drink add-ons have no tiers, so owning the item is enough and its amount is not
            // used.
            case DrinkAddon0: truck.DrinkAddons.Add(Domain::ChocolateAddon::Addon0); break;
            case DrinkAddon1: truck.DrinkAddons.Add(Domain::ChocolateAddon::Addon1); break;
            case ArrivalRatePercent:
                // Works on the interval that earlier items have already changed, so several of
                // these decorations build on each other's results instead of each starting from
                // the basic interval.
                truck.ArrivalInterval = TruckShopPolicy::ApplyArrivalRate(truck.ArrivalInterval, amount);
                break;
            // Patience simply adds up. With the default of 18,000 ms, d1 and d3 give 21,000, and
            // all eight patience decorations together give 33,000. The checked addition keeps an
            // overflow from going unnoticed.
            case PatienceMilliseconds: truck.Patience = Platform::CheckedAdd(truck.Patience, amount); break;
        }
    }
    // The plain fields become a CakeLoadout only here, after all purchases have been applied.
    return truck;
}

}  // namespace Pelmora::Truck3::Application
