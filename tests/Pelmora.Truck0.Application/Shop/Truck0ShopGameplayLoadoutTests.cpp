/*
 * Checks how a set of purchased item IDs turns into game settings, and which shop tables are
 * refused. `Own` builds a loadout from IDs and one fixed price list, so the expected numbers and
 * fingerprints hold for that list. The refusal test works on a copy of the same list: it changes
 * one item, builds a catalog from the result and compares the failure message.
 */
#include <gtest/gtest.h>

#include "Pelmora.Truck0.Application/Shop/Truck0ShopGameplayLoadout.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Truck0::Application {

namespace {

// The price list for which the expected values in these tests were calculated.
const Truck0ShopCatalog& Catalog() {
    // The index is part of the expectations: another table here would change the fingerprints and
    // prices below.
    return *Truck0ShopCatalog::Tables()[2];
}

Truck0ShopGameplayLoadout Own(const std::vector<std::string>& itemIds) {
    return {Catalog(), itemIds};
}

}  // namespace

TEST(Truck0ShopGameplayLoadout, BeginsWithOnePotAndOneCup) {
    const auto loadout = Own({});
    EXPECT_EQ(loadout.Fingerprint, "0976764cf5e05b2c2eca173585c727a3647f886e71682c9d814f7bc253809926");
    EXPECT_EQ(loadout.NoodleStationCount, 1);
    EXPECT_EQ(loadout.TeaOrderPermille(), 300);
    EXPECT_EQ(loadout.CreateDynamicOrderFixture(0, 0).Bowl1Permille, 0);
}

TEST(Truck0ShopGameplayLoadout, IncludesTheEffectsOfAllPurchases) {
    const auto loadout = Own(Catalog().ItemIds());
    EXPECT_EQ(loadout.Fingerprint, "ded3364ace3a6915131cee943d2570fa9c8e9793920f2147413ee7116022b652");
    EXPECT_EQ(loadout.NoodleStationCount, 4);
    EXPECT_EQ(loadout.TeaOrderPermille(), 700);
    EXPECT_EQ(loadout.GameplayModifiers.ApplyToPatienceMilliseconds(30000), 46000);
    EXPECT_EQ(loadout.GameplayModifiers.ApplyToArrivalIntervalMilliseconds(6500), 5417);
    const auto orders = loadout.CreateDynamicOrderFixture(0, 0);
    // Three sides and four addons make the 7.
    EXPECT_EQ(orders.UnlockedSideIds.size() + orders.UnlockedAddonIds.size(), 7u);
    EXPECT_TRUE(loadout.IsDecorationOwned("d11"));
    // "e0-0" was bought too, so false means that it is not a decoration, not that it is missing.
    EXPECT_FALSE(loadout.IsDecorationOwned("e0-0"));
}

TEST(Truck0ShopGameplayLoadout, IgnoresTheOrderOfPurchases) {
    // The first list repeats d3 and names e0-1 before e0-0, which e0-1 needs. Equal fingerprints
    // show that duplicates do not count and that a prerequisite may stand anywhere in the list.
    EXPECT_EQ(Own({"e0-1", "d3", "e0-0", "d3"}).Fingerprint, Own({"e0-0", "e0-1", "d3"}).Fingerprint);
    EXPECT_EQ(Own({"e0-0"}).Bowl1Tier, 0);
    EXPECT_THROW(Own({"e0-1"}), Platform::InvalidOperationException);
    EXPECT_THROW(Own({"e12"}), Platform::KeyNotFoundException);
}

TEST(Truck0ShopGameplayLoadout, OlderCatalogsKeepTheirSalePrices) {
    const auto older = Truck0ShopCatalog::CreateForEvidenceFingerprint(
        "f6c4779a8351debf255d7b0d1547e6e604082951449291ffc149dac30ced060a");
    const std::vector<std::string> owned{"e6"};
    const Domain::Truck0RamenRecipeFixture withChashu("bowl0", "side1");
    EXPECT_EQ(Truck0ShopGameplayLoadout(*older, owned).RecipeLoadout->CalculateRevenue(withChashu), 5);
    // The current parts add up to main0 3 + main1 0 + bowl0 0 + side1 1 = 4. The same purchase and
    // recipe bring 5 under the older catalog.
    EXPECT_EQ(Own(owned).RecipeLoadout->CalculateRevenue(withChashu), 4);
}

TEST(Truck0ShopGameplayLoadout, PricesEachPartAtEachTier) {
    const struct {
        const char* Part;
        std::vector<std::int32_t> Coins;  // at each upgrade tier
    } today[] = {{"main0", {3}}, {"main1", {0}}, {"bowl0", {0, 1, 2}}, {"bowl1", {0, 1, 2}}, {"side0", {1}},
        {"side1", {1}}, {"side2", {1}}, {"addon0", {1}}, {"addon1", {1}}, {"addon2", {1}}, {"addon3", {1}},
        {"tea", {1, 2}}};
    // The index in Coins is the tier, so bowl0 at tier 2 must cost 2 coins.
    for (const auto& [part, coins] : today)
        for (std::int32_t tier = 0; std::cmp_less(tier, coins.size()); ++tier)
            EXPECT_EQ(Catalog().Prices().Price(part, tier), coins[tier]) << part;
}

TEST(Truck0ShopGameplayLoadout, RefusesInconsistentShopTables) {
    using enum Truck0ShopEffectKind;
    // Returns the failure message for the price list with one item changed, or "none" if the
    // catalog accepts it. itemId must be in the list, because the search result is dereferenced
    // directly. A null `needed` keeps the prerequisite, while "" removes it.
    const auto refusal = [](const char* itemId, std::vector<Truck0ShopEffect> effects, const char* needed = nullptr) {
        auto items = Catalog().Items();
        auto& item = *std::ranges::find(items, itemId, &Truck0ShopItem::ItemId);
        item.Effects = std::move(effects);
        if (needed) item.PrerequisiteItemId = needed;
        return Platform::FailureOf([&] { Truck0ShopCatalog({"test"}, items); });
    };
    // The two effects belong together: a tier without a sale price for the same bowl is refused,
    // as the loop below shows.
    const auto bowl = [](std::int32_t tier, std::int32_t coins = 1) {
        return std::vector<Truck0ShopEffect>{{SetBowlTier, "bowl0", tier}, {FoodSalePriceDelta, "bowl0", coins}};
    };
    const std::string wrongTier = "Bowl tier effects must advance monotonically to tier 1 or 2.";
    // An accepted change comes first, to show that the refusals below come from the changed values
    // and not from the helper.
    EXPECT_EQ(refusal("e1-1", bowl(2)), "none");
    EXPECT_EQ(refusal("e1-1", bowl(1)), wrongTier);
    EXPECT_EQ(refusal("e1-0", bowl(2)), wrongTier);
    EXPECT_EQ(refusal("e1-1", bowl(2), ""), wrongTier) << "it can be bought before the first step";
    EXPECT_EQ(refusal("e1-1", bowl(3)), wrongTier);
    EXPECT_EQ(refusal("e1-1", bowl(2, 99)), "bowl0/2");
    // Tier 3 gets the same message as tier 2 here, although it is out of range: the missing sale
    // price is reported before the wrong tier.
    for (const std::int32_t tier : {2, 3})
        EXPECT_EQ(
            refusal("e1-1", {{SetBowlTier, "bowl0", tier}}), "Expected exactly one sale contribution for e1-1/bowl0.");
    // Without its prerequisite, e0-1 could be bought while bowl1 is still locked.
    EXPECT_EQ(refusal("e0-1", {{SetBowlTier, "bowl1", 1}, {FoodSalePriceDelta, "bowl1", 1}}, ""),
        "SetBowlTier targets a locked item: bowl1");
    EXPECT_EQ(refusal("e2", {{FoodSalePriceDelta, "side0", 1}}), "Food price effect targets a locked item: side0");
    EXPECT_EQ(refusal("e6", {{UnlockSide, "side0", 1}, {FoodSalePriceDelta, "side0", 1}}),
        "UnlockSide unlocks an item more than once: side0");
    EXPECT_EQ(refusal("e0-1", {{UnlockBowlStyle, "bowl1", 1}}), "Bowl style is unlocked more than once: bowl1");
    EXPECT_EQ(refusal("e8", {{SetTeaSetTier, "soup", 1}, {TeaSalePriceDelta, "soup", 1}}),
        "Tea set tier effects must target tea and advance to tier 1.");
    EXPECT_EQ(refusal("e4-0", {{NoodleStationDelta, "", 2}}),
        "Ownership resolves outside the supported noodle-station range.");
    EXPECT_EQ(refusal("e5-0", {{TeaCupDelta, "", 2}}), "Ownership resolves outside the supported tea-cup range.");
    // The count starts at 1, so adding INT32_MAX must be reported as an overflow and not wrap to a
    // negative count.
    EXPECT_EQ(refusal("e4-0", {{NoodleStationDelta, "", INT32_MAX}}), "Arithmetic operation resulted in an overflow.");
    EXPECT_EQ(Platform::FailureOf([] { Truck0ShopCatalog({"test", "my price list"}, Catalog().Items()); }),
        "A truck0 shop table has the SourceSha256 \"my price list\". "
        "Expected: 64 characters 0-9 and a-f, or none for a new table.");
}

}  // namespace Pelmora::Truck0::Application
