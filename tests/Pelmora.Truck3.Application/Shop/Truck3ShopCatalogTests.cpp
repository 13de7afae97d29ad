/*
 * Checks how owned shop items become the settings of a cake run, by resolving lists of item ids
 * over the development defaults.
 */
#include <gtest/gtest.h>

#include "Pelmora.Truck3.Application/Shop/Truck3ShopCatalog.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Truck3::Application {

namespace {

// The price list for which the expected values in these tests were calculated.
const Truck3ShopCatalog& Catalog() {
    return *Truck3ShopCatalog::Tables()[0];
}

Domain::CakeLoadout Resolve(std::vector<std::string> owned) {
    return Catalog().Resolve(owned, CakeRuntimeParameters::DevelopmentDefaults());
}

}  // namespace

TEST(Truck3ShopCatalog, AppliesAllPurchasesToTheTruck) {
    const auto bare = Resolve({});
    // A tier of -1 stands for an addon that has not been bought.
    EXPECT_EQ(bare.AddonTiers, (Domain::CakeAddonTiers{-1, -1, -1}));
    EXPECT_EQ(bare.Patience, 18'000);
    EXPECT_EQ(Resolve({"e4-0"}).AddonTiers[0], 0);
    // The order of the ids doesn't matter, but the second tier is refused without the first.
    EXPECT_EQ(Resolve({"e4-1", "e4-0"}).AddonTiers[0], 1);
    EXPECT_THROW(Resolve({"e4-1"}), Platform::InvalidOperationException);

    const auto full = Resolve(Catalog().ItemIds());
    EXPECT_EQ(full.PanCount + full.OvenCount + full.DrinkSlotCount, 3 + 2 + 3);
    EXPECT_EQ(full.DrinkAddons, Domain::ChocolateAddons::All());
    // All purchases together give 18,000 + 14,000 + 1,000 = 33,000.
    EXPECT_EQ(full.Patience, 18'000 + 7 * 2000 + 1000);
}

}  // namespace Pelmora::Truck3::Application
