/*
 * Builds the shop catalogs from price lists held as text, and derives from each the sale prices of
 * the parts of an order. Each list is parsed into items, priced by PricesOf, and then tried out by
 * its catalog's constructor, so a bad list fails while the catalogs are being built. Tables holds
 * the finished catalogs for the whole program, and a catalog is looked up there by its
 * fingerprint.
 */
#include "Pelmora.Truck0.Application/Shop/Truck0ShopCatalog.h"

#include "Pelmora.Truck0.Application/Shop/Truck0ShopCsvCatalogParser.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopGameplayLoadout.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck0::Application {

using Core::Application::ShopTableName;

namespace {

// The header starts right after the opening bracket, so that the text has no empty first line.
// PriceListV2 is made from this text as well, so an edit here would change two lists.
constexpr std::string_view PriceListV3 = R"(name,description,price,unlock,z-index,effects
e0-0,Unlock a new bowl style,c300,0,,second bowl
e0-1,Upgrade this bowl · Sale price +1,c550,20,,second bowl
e0-2,Upgrade this bowl · Sale price +1,g3,40,,second bowl
e1-0,Upgrade this bowl · Sale price +1,c600,15,,first bowl
e1-1,Upgrade this bowl · Sale price +1,c860,35,,first bowl
e2,Unlock egg as a side · Sale price +1,c480,10,,side
e3,Unlock nori as an add-on · Sale price +1,c300,3,,add-on
e4-0,Unlock a noodle-cooking slot,c520,5,,pot
e4-1,Unlock a noodle-cooking slot,c880,24,,pot
e4-2,Unlock a noodle-cooking slot,g5,38,,pot
e5-0,Add an additional teacup,c520,18,,cup
e5-1,Add an additional teacup,c850,38,,cup
e6,Unlock chashu as a side · Sale price +1,c650,22,,side
e7,Unlock tempura as a side · Sale price +1,g8,33,,side
e8,Upgrade this tea set  · Tea sale price +1,g12,35,,tea set
e9,Unlock corn as an add-on · Sale price +1,c470,12,,add-on
e10,Unlock narutomaki as an add-on · Sale price +1,c510,26,,add-on
e11,Unlock green onion as an add-on · Sale price +1,c600,32,,add-on
d0,[Decoration] Customer patience +2s,c380,1,-1,
d1,[Decoration] Customer patience +2s,g2,2,0,
d2,[Decoration] Customer patience +2s,c320,6,0,
d3,[Decoration] Customer patience +2s,c290,9,0,
d4,[Decoration] Customer patience +2s,c450,14,0,
d5,[Decoration] Customer arrival rate +5%,g3,24,0,
d6,[Decoration] Customer patience +2s,c430,28,0,
d7,[Decoration] Customer arrival rate +5%,c680,30,0,
d8,[Decoration] Customer patience +2s,c400,36,0,
d9,[Decoration] Customer patience +2s,c620,44,0,
d10,[Decoration] Customer arrival rate +5%,g3,54,0,
d11,[Decoration] Customer arrival rate +5%,g2,66,1,
)";

// The first price list: many items cost fewer coins than today, and some decorations have no effect.
constexpr std::string_view PriceListV1 = R"(name,description,price,unlock,z-index,effects
e0-0,Unlock a new bowl style.,c100,0,,second bowl
e0-1,Upgrade this bowl · Sale price +1,c250,20,,second bowl
e0-2,Upgrade this bowl · Sale price +1,g3,40,,second bowl
e1-0,Upgrade this bowl · Sale price +1,c300,15,,first bowl
e1-1,Upgrade this bowl · Sale price +1,c660,35,,first bowl
e2,Unlock egg as a side · Sale price +1,c180,10,,side
e3,Unlock nori as an add-on · Sale price +1,c100,3,,add-on
e4-0,Unlock a noodle-cooking slot,c220,5,,pot
e4-1,Unlock a noodle-cooking slot,c380,24,,pot
e4-2,Unlock a noodle-cooking slot,g5,38,,pot
e5-0,Add an additional teacup,c320,18,,cup
e5-1,Add an additional teacup,c550,38,,cup
e6,Unlock chashu as a side · Sale price +2,c300,22,,side
e7,Unlock tempura as a side · Sale price +2,g8,33,,side
e8,Upgrade this tea set  · Tea sale price +1,g12,35,,tea set
e9,Unlock corn as an add-on · Sale price +1,c270,12,,add-on
e10,Unlock narutomaki as an add-on · Sale price +1,c410,26,,add-on
e11,Unlock green onion as an add-on · Sale price +1,c600,32,,add-on
d0,[Decoration] Customer patience +2s,c80,1,-1,
d1,[Decoration] Customer patience +2s,g2,2,0,
d2,[Decoration] ,c120,6,0,
d3,[Decoration] ,c90,9,0,
d4,[Decoration] Customer patience +2s,c250,14,0,
d5,[Decoration] Customer arrival rate +5%,g3,24,0,
d6,[Decoration] Customer patience +2s,c430,28,0,
d7,[Decoration] Customer arrival rate +5%,c680,30,0,
d8,[Decoration] ,c200,36,0,
d9,[Decoration] ,c420,44,0,
d10,[Decoration] Customer arrival rate +5%,g3,54,0,
d11,[Decoration] Customer arrival rate +5%,g2,66,1,
)";

// The second price list: like the third, but chashu and tempura add 2 coins to the sale price instead of 1.
std::string PriceListV2() {
    // Works on a copy, and swaps one character for another of the same length, so everything else
    // keeps its position.
    std::string list(PriceListV3);
    // Both phrases must stand word for word in PriceListV3, because the position found is used
    // directly. The character replaced is the last of the phrase: "+1" becomes "+2".
    for (const std::string_view text : {"chashu as a side · Sale price +1", "tempura as a side · Sale price +1"})
        list[list.find(text) + text.size() - 1] = '2';
    return list;
}

// Returns how many coins the item adds to the sale price of its target, such as a bowl or a side.
std::int32_t SaleContribution(const Truck0ShopItem& item, Truck0ShopEffectKind kind, std::string_view target) {
    const auto isContribution = [&](const auto& effect) { return effect.Kind == kind && effect.TargetId == target; };
    // None would leave the part without a price, and two would make the result depend on their
    // order, so both are refused.
    if (std::ranges::count_if(item.Effects, isContribution) != 1)
        throw Platform::InvalidOperationException(
            "Expected exactly one sale contribution for " + item.ItemId + "/" + std::string(target) + ".");
    return std::ranges::find_if(item.Effects, isContribution)->Amount;
}

// Returns the sale price of each part of an order at each upgrade tier. Ignores mistakes in the list of items, because
// Truck0ShopGameplayLoadout reports them.
Core::Domain::OrderElementSalePriceTable PricesOf(const std::vector<Truck0ShopItem>& items) {
    using enum Truck0ShopEffectKind;
    constexpr std::int32_t MaximumCoins = 99, FirstTier = 0, NoExtraCoins = 0;
    // The player has these parts from the start: noodles (main0), broth (main1), the first bowl and tea.
    std::vector<Core::Domain::OrderElementSalePriceTable::Entry> entries{
        {"main0", 0, 3}, {"main1", 0, 0}, {"bowl0", 0, 0}, {"tea", 0, 1}};
    // Gives an iterator into entries, which holds only until addPrice next appends to the vector.
    const auto find = [&](const std::string& part, std::int32_t tier) {
        return std::ranges::find_if(entries, [&](const auto& it) { return it.ElementId == part && it.Tier == tier; });
    };
    const auto addPrice = [&](const std::string& part, std::int32_t tier, std::int32_t coins) {
        // The first price for a part and tier stays; later duplicates are dropped.
        if (find(part, tier) == entries.end()) entries.emplace_back(part, tier, coins);
    };
    // For an upgraded part, customers pay the price of the previous tier plus the upgrade's extra coins.
    const auto addUpgrade = [&](const Truck0ShopItem& item, const Truck0ShopEffect& upgrade,
                                Truck0ShopEffectKind kind) {
        // For the two tier effects, Amount is the tier reached, not a number of coins. The coins
        // come from a separate sale effect of the same item.
        const auto tier = upgrade.Amount;
        const auto extraCoins = SaleContribution(item, kind, upgrade.TargetId);
        // The previous tier must already be priced, so a lower tier has to come earlier in the
        // items; otherwise the upgrade is passed over. If bowl0 starts at 0 coins and two upgrades
        // add 1 each, tier 1 costs 1 and tier 2 costs 2. The old coins are read before addPrice
        // can make the iterator invalid.
        if (const auto previous = find(upgrade.TargetId, tier - 1); previous != entries.end())
            addPrice(upgrade.TargetId, tier, Platform::CheckedAdd(previous->Coins, extraCoins));
    };
    for (const auto& item : items)
        for (const auto& effect : item.Effects) {
            // A new bowl style adds no coins, but it needs its entry at tier 0 so that later
            // upgrades of that bowl find a price to build on.
            if (effect.Kind == UnlockBowlStyle) addPrice(effect.TargetId, FirstTier, NoExtraCoins);
            // A side or add-on has no earlier price, so its contribution is the whole price at
            // tier 0.
            if (effect.Kind == UnlockSide || effect.Kind == UnlockAddon)
                addPrice(effect.TargetId, FirstTier, SaleContribution(item, FoodSalePriceDelta, effect.TargetId));
            if (effect.Kind == SetBowlTier) addUpgrade(item, effect, FoodSalePriceDelta);
            if (effect.Kind == SetTeaSetTier) addUpgrade(item, effect, TeaSalePriceDelta);
        }
    return Core::Domain::OrderElementSalePriceTable(entries, MaximumCoins);
}

// The text around the hash is the same for all the lists, so the hash is what tells their names
// apart.
ShopTableName Name(std::string sourceSha256) {
    return {"schema=truck0-shop.v1;generator=truck0-shop-generator.v1;source-csv-sha256=", std::move(sourceSha256),
        ";source-unlock-zero-normalized-to-level-one=true;z-index-applies-to-decoration=true"};
}

}  // namespace

// The base class must take the shelf first, because PricesOf reads the items back through Items().
// The prices are in place before the body hands this catalog to a loadout.
Truck0ShopCatalog::Truck0ShopCatalog(const ShopTableName& name, Shelf shelf)
    : TruckShopCatalog("truck0", "Truck 0", name, std::move(shelf)), prices(PricesOf(Items())) {
    // Tries out each item with only its prerequisites, then all items together. Throws if a combination is invalid.
    const auto tryOut = [&](std::span<const std::string> owned) { return Truck0ShopGameplayLoadout(*this, owned); };
    for (const auto& item : Items()) {
        std::vector<std::string> withPrerequisites;
        // Follows the chain from the item back to one with an empty prerequisite. For an item C
        // that needs B, which needs A, the list is C, B, A.
        for (auto id = item.ItemId; !id.empty(); id = Require(id).PrerequisiteItemId) withPrerequisites.push_back(id);
        try {
            // The loadout is thrown away at once; what counts is whether its constructor throws.
            tryOut(withPrerequisites);
        } catch (const Platform::InvalidOperationException& refusal) {
            // Passes on the same message with the item's id added, so that the failing row can be
            // found.
            throw Platform::ArgumentException(refusal.what(), item.ItemId);
        }
    }
    // Items that work alone may still clash together. A refusal here is not tied to one item, so
    // it goes out as it is.
    tryOut(ItemIds());
}

// The tables are built on the first call and shared afterwards; C++ makes this initialisation
// happen once even with several threads. If a list is refused, the exception reaches the caller,
// and the next call tries again.
const Core::Domain::TablesOf<Truck0ShopCatalog>& Truck0ShopCatalog::Tables() {
    // The SHA-256 of each price list. Never change one: the catalogs' fingerprints depend on them.
    static const Core::Domain::TablesOf<Truck0ShopCatalog> tables{
        {Name("9d7ffa9567157c3647e39d8bf0b9bb82aa95ecc42a9c44b6e87f66f690a4a895"),
            Truck0ShopCsvCatalogParser::Parse(PriceListV1)},
        {Name("1a4ca87a74562deee69e05817f50d414694f6bb16ae7065e30b424e013448edf"),
            Truck0ShopCsvCatalogParser::Parse(PriceListV2())},
        {Name("ad9afcd0d6ab39b1390764a65bc9dd634edd908a0a31e0ca252bcabe5125e064"),
            Truck0ShopCsvCatalogParser::Parse(PriceListV3)},
    };
    return tables;
}

// Does not fall back to another list: an unknown fingerprint throws, so that nothing is judged by
// prices it was not made under.
std::shared_ptr<const Truck0ShopCatalog> Truck0ShopCatalog::CreateForEvidenceFingerprint(std::string_view fingerprint) {
    if (Platform::IsBlank(fingerprint))
        throw Platform::ArgumentException("A catalog fingerprint is required.", "fingerprint");
    if (auto table = Tables().Find(fingerprint)) return table;
    throw Platform::InvalidOperationException("Unknown Truck 0 shop evidence fingerprint: " + std::string(fingerprint));
}

}  // namespace Pelmora::Truck0::Application
