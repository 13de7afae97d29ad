/*
 * Holds both price lists of the burger shop and turns a player's purchases into the loadout of a
 * run. Resolve starts from the runtime parameters, then applies the effect of each owned item in
 * turn. The price list and the parameters must belong to the same economy version, which is
 * checked by fingerprint before anything is applied. Ids in older saves are translated separately,
 * so that purchases from the first list still count in the second.
 */
#include "Pelmora.Truck2.Application/Shop/Truck2ShopCatalog.h"

#include "Pelmora.Core.Application/Commerce/TruckShopPolicy.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Truck2::Application {

namespace TruckShopPolicy = Core::Application::TruckShopPolicy;

namespace {

using enum TruckWalletCurrency;
using enum BurgerShopEffect;

// The current price list. An item without a required item leaves that column out. The first list
// is derived from this one, so a change here can alter it too, and each topping must stay directly
// before its upgrade.
std::vector<BurgerShopItem> ItemsV2() {
    // Columns: id, description, currency, price, required level, required item; effect and its amount.
    return {
        {{"e0-0", "Unlock an extra cooking slot for beef patties", Coin, 350, 5}, AddCookingSlot, 1},
        {{"e0-1", "Unlock an extra cooking slot for beef patties", Gem, 8, 28, "e0-0"}, AddCookingSlot, 1},
        {{"e0-2", "Unlock an extra cooking slot for beef patties", Coin, 700, 48, "e0-1"}, AddCookingSlot, 1},
        {{"e1", "Upgrade this fryer · Faster frying", Gem, 5, 22}, FastFryer, 1},
        {{"e2-0", "Unlock cheese as an add-on · Sale price +1", Coin, 500, 10}, Cheese, 0},
        {{"e2-1", "Upgrade cheese · Sale price +1", Coin, 900, 18, "e2-0"}, Cheese, 1},
        {{"e3-0", "Upgrade this rack · Fries capacity +1", Coin, 660, 8}, ShelfTier, 1},
        {{"e3-1", "Upgrade this rack · Fries capacity +1", Gem, 6, 45, "e3-0"}, ShelfTier, 2},
        {{"e4-0", "Unlock lettuce as an add-on · Sale price +1", Coin, 800, 26}, Lettuce, 0},
        {{"e4-1", "Upgrade lettuce · Sale price +1", Gem, 4, 38, "e4-0"}, Lettuce, 1},
        {{"e5-0", "Unlock tomato as an add-on · Sale price +1", Gem, 7, 42}, Tomato, 0},
        {{"e5-1", "Upgrade tomato · Sale price +1", Coin, 800, 52, "e5-0"}, Tomato, 1},
        {{"e6", "Upgrade this bun · Sale price +1", Coin, 900, 12}, UpgradeBun, 1},
        {{"e7", "Unlock a potato bun", Coin, 1400, 20}, PotatoBun, 1},
        {{"e8", "Unlock this french fries · Sale price +1", Coin, 700, 55}, UpgradeFries, 1},
        {{"d0", "[Decoration] Customer arrival rate +5%", Coin, 350, 3}, ArrivalRatePercent, 5},
        {{"d1", "[Decoration] Customer patience +2s", Coin, 550, 15}, PatienceMilliseconds, 2000},
        {{"d2", "[Decoration] Customer patience +2s", Coin, 450, 6}, PatienceMilliseconds, 2000},
        {{"d3", "[Decoration] Customer patience +1s", Coin, 320, 0}, PatienceMilliseconds, 1000},
        {{"d4", "[Decoration] Customer patience +2s", Coin, 450, 30}, PatienceMilliseconds, 2000},
        {{"d5", "[Decoration] Customer arrival rate +5%", Gem, 3, 32}, ArrivalRatePercent, 5},
        {{"d6", "[Decoration] Customer patience +2s", Coin, 480, 35}, PatienceMilliseconds, 2000},
        {{"d7", "[Decoration] Customer patience +2s", Coin, 520, 40}, PatienceMilliseconds, 2000},
        {{"d8", "[Decoration] Customer arrival rate +5%", Gem, 5, 55}, ArrivalRatePercent, 5},
        {{"d9", "[Decoration] Customer patience +2s", Coin, 600, 48}, PatienceMilliseconds, 2000},
        {{"d10", "[Decoration] Customer arrival rate +5%", Coin, 420, 24}, ArrivalRatePercent, 5},
        {{"d11", "[Decoration] Customer patience +2s", Coin, 680, 52}, PatienceMilliseconds, 2000},
    };
}

// The first price list: toppings have no upgrade.
std::vector<BurgerShopItem> ItemsV1() {
    // Only the differences are listed below: three pairs of toppings shrink to one item each, so
    // 27 items become 24.
    auto items = ItemsV2();
    // Puts one item in the place of count neighbors, starting at the given id, which must be in
    // the list. Inserting where erase left off keeps the order of the others.
    const auto replace = [&](std::string_view id, int count, const BurgerShopItem& item) {
        const auto first = std::ranges::find(items, id, &BurgerShopItem::ItemId);
        items.insert(items.erase(first, first + count), item);
    };
    // The amount of 1 in these three toppings does not reach the loadout, because Resolve sets
    // tier 0 for this list.
    replace("e2-0", 2, {{"e2", "Unlock cheese as an add-on · Sale price +1", Coin, 800, 18}, Cheese, 1});
    replace("e4-0", 2, {{"e4", "Unlock lettuce as an add-on · Sale price +1", Coin, 1200, 26}, Lettuce, 1});
    replace("e5-0", 2, {{"e5", "Unlock tomato as an add-on · Sale price +1", Gem, 7, 38}, Tomato, 1});
    // Differs from the current d9 only in the required level, 42 instead of 48.
    replace("d9", 1, {{"d9", "[Decoration] Customer patience +2s", Coin, 600, 42}, PatienceMilliseconds, 2000});
    return items;
}

}  // namespace

Truck2ShopCatalog::Truck2ShopCatalog(const Core::Application::ShopTableName& name, Shelf shelf)
    : TruckShopCatalog("truck2", "Burger", name, std::move(shelf)) {}

// The order matters: Resolve recognizes the first price list by its position 0, so a further list
// belongs at the end.
const Core::Domain::TablesOf<Truck2ShopCatalog>& Truck2ShopCatalog::Tables() {
    // Never change these texts: the catalogs' fingerprints depend on them.
    static const Core::Domain::TablesOf<Truck2ShopCatalog> tables{
        {{.Start = "truck2-shop.v1\nsource=",
             .SourceSha256 = "7ea159efd2f1b57247a0766ef85e133e4224a59a4efceb6260d3dde54bc6b53a",
             .End = "\ncorrection=D-193:e5:addon2"},
            ItemsV1()},
        {{.Start = "truck2-shop.v2\nsource=",
             .SourceSha256 = "5dee419b63c8f08af71a03c7c814c2241d705648c5155e713c42b069c1fa10ed",
             .End = "\ncorrection=e5-0:addon2;fryer=4000ms"},
            ItemsV2()},
    };
    return tables;
}

std::string_view Truck2ShopCatalog::CanonicalOwnedItemId(std::string_view itemId) const {
    // An id that this catalog sells stays as it is. This check comes first so that the first price
    // list keeps its own "e2". Ids that match nothing are also returned unchanged, so the caller
    // still has to deal with unknown ones.
    if (std::ranges::find(ItemIds(), itemId) != ItemIds().end()) return itemId;
    // Older saves contain ids from the first price list. There, cheese was "e2" instead of "e2-0".
    return itemId == "e2" ? "e2-0" : itemId == "e4" ? "e4-0" : itemId == "e5" ? "e5-0" : itemId;
}

// Throws if the catalog and the parameters come from different economies, in either direction: old
// prices with new parameters or the reverse.
Domain::BurgerLoadout Truck2ShopCatalog::Resolve(std::span<const std::string> purchasedItemIds,
    const BurgerRuntimeParameters& parameters, Domain::BurgerRunPurpose purpose) const {
    const bool isFirstPriceList = Fingerprint() == Tables()[0]->Fingerprint();
    if (parameters.LegacyEconomy != isFirstPriceList)
        throw Platform::ArgumentException(
            "Burger catalog and runtime parameters must use the same economy version.", "parameters");
    Domain::BurgerLoadoutFields truck{.ArrivalInterval = parameters.BaseArrivalMilliseconds,
        .Patience = parameters.BasePatienceMilliseconds,
        .BaseOrderScoreUnits = parameters.BaseOrderScoreUnits,
        .TimeoutDebtUnits = parameters.TimeoutDebtUnits,
        .ConfigurationIdentity = Fingerprint() + ":" + parameters.Canonical(),
        .SalePrices = parameters.SalePrices,
        .RunPurpose = purpose,
        .ArrivalMode = parameters.ArrivalMode,
        .LegacyEconomy = parameters.LegacyEconomy};
    // Makes a topping available and sets its tier. In the current list cheese has tier 0 from
    // "e2-0" and tier 1 from "e2-1". Adding the same topping again for the upgrade changes only
    // the tier.
    const auto unlock = [&](Domain::BurgerAddon addon, std::int32_t& tier, std::int32_t amount) {
        truck.AvailableAddons.Add(addon);
        tier = isFirstPriceList ? 0 : amount;  // in the first price list, toppings had no tiers
    };
    for (const auto* item : RequireOwned(purchasedItemIds)) {
        const auto amount = item->Amount;
        switch (item->Effect) {
            // Slots add up, one per item, and the amount is not read. The shelf and topping tiers
            // are overwritten instead, so an upgrade has to be visited after the item it requires.
            case AddCookingSlot: ++truck.CookingSlots; break;
            case FastFryer: truck.FastFryer = true; break;
            case Cheese: unlock(Domain::BurgerAddon::Cheese, truck.AddonTiers.Cheese, amount); break;
            case ShelfTier: truck.ShelfTier = amount; break;
            case Lettuce: unlock(Domain::BurgerAddon::Lettuce, truck.AddonTiers.Lettuce, amount); break;
            case Tomato: unlock(Domain::BurgerAddon::Tomato, truck.AddonTiers.Tomato, amount); break;
            case UpgradeBun: truck.UpgradedBun = true; break;
            case PotatoBun: truck.PotatoBunUnlocked = true; break;
            case UpgradeFries: truck.UpgradedFries = true; break;
            case ArrivalRatePercent:
                // Works on the interval that earlier items have already changed, so several
                // arrival decorations build on each other instead of having their percentages
                // added up.
                truck.ArrivalInterval = TruckShopPolicy::ApplyArrivalRate(truck.ArrivalInterval, amount);
                break;
            // Patience simply adds up: with a base of 15000, all eight patience decorations
            // together give 15000 + 15000 = 30000. The checked addition keeps a very large base
            // from wrapping around.
            case PatienceMilliseconds: truck.Patience = Platform::CheckedAdd(truck.Patience, amount); break;
        }
    }
    return truck;
}

}  // namespace Pelmora::Truck2::Application
