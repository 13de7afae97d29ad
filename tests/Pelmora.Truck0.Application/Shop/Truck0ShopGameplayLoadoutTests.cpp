#include <gtest/gtest.h>

#include "Pelmora.Truck0.Application/Shop/Truck0ShopGameplayLoadout.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Truck0::Application {

namespace {

// The table with which these figures were worked out.
const Truck0ShopCatalog& Catalog() {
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

TEST(Truck0ShopGameplayLoadout, GrowsWithEverythingThatIsBought) {
    const auto loadout = Own(Catalog().ItemIds());
    EXPECT_EQ(loadout.Fingerprint, "ded3364ace3a6915131cee943d2570fa9c8e9793920f2147413ee7116022b652");
    EXPECT_EQ(loadout.NoodleStationCount, 4);
    EXPECT_EQ(loadout.TeaOrderPermille(), 700);
    EXPECT_EQ(loadout.GameplayModifiers.ApplyToPatienceMilliseconds(30000), 46000);
    EXPECT_EQ(loadout.GameplayModifiers.ApplyToArrivalIntervalMilliseconds(6500), 5417);
    const auto orders = loadout.CreateDynamicOrderFixture(0, 0);
    EXPECT_EQ(orders.UnlockedSideIds.size() + orders.UnlockedAddonIds.size(), 7u);
    EXPECT_TRUE(loadout.IsDecorationOwned("d11"));
    EXPECT_FALSE(loadout.IsDecorationOwned("e0-0"));
}

TEST(Truck0ShopGameplayLoadout, DoesNotCareAboutTheOrderOfPurchases) {
    EXPECT_EQ(Own({"e0-1", "d3", "e0-0", "d3"}).Fingerprint, Own({"e0-0", "e0-1", "d3"}).Fingerprint);
    EXPECT_EQ(Own({"e0-0"}).Bowl1Tier, 0);
    EXPECT_THROW(Own({"e0-1"}), Platform::InvalidOperationException);
    EXPECT_THROW(Own({"e12"}), Platform::KeyNotFoundException);
}

TEST(Truck0ShopGameplayLoadout, KeepsThePricesOfOlderTables) {
    const auto older = Truck0ShopCatalog::CreateForEvidenceFingerprint(
        "f6c4779a8351debf255d7b0d1547e6e604082951449291ffc149dac30ced060a");
    const std::vector<std::string> owned{"e6"};
    const Domain::Truck0RamenRecipeFixture withChashu("bowl0", "side1");
    EXPECT_EQ(Truck0ShopGameplayLoadout(*older, owned).RecipeLoadout->CalculateRevenue(withChashu), 5);
    EXPECT_EQ(Own(owned).RecipeLoadout->CalculateRevenue(withChashu), 4);
}

}  // namespace Pelmora::Truck0::Application
