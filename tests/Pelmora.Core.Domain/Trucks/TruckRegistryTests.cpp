/*
 * Checks which truck IDs, prices and entry conditions the registry accepts. Most tests start from
 * the two trucks of TwoTrucks and look one up or ask a question by ID; one copies the list and
 * changes it to build new registries. The constructor refuses a contradictory list as a whole, so
 * lookups work only on lists that passed its checks.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Pelmora.Core.Domain/Trucks/TwoTrucks.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Domain {

using enum TruckWalletCurrency;

// An ID has 1 to 32 characters. The samples allow lower-case letters, digits and hyphens, even a
// hyphen alone.
TEST(TruckRegistry, AcceptsOnlyWellFormedTruckIds) {
    for (const auto& id : {std::string("-"), std::string("truck-1"), std::string(32, 'a')})
        EXPECT_TRUE(TruckRegistry::IsValidTruckId(id)) << id;
    for (const auto& id : {std::string(), std::string("Truck0"), std::string("truck_0"), std::string("truck.0"),
             std::string("é"), std::string(33, 'a')})
        EXPECT_FALSE(TruckRegistry::IsValidTruckId(id)) << id;
}

TEST(TruckRegistry, AcceptsUnlocksAtPresentAndEarlierPrices) {
    const auto registry = TwoTrucks();
    const auto& iceCream = registry.Require("truck1");
    // Only the present currency counts: a million coins do not help when one of the 40 gems is
    // missing.
    EXPECT_FALSE(iceCream.CanAffordUnlock(1'000'000, 39));
    EXPECT_TRUE(iceCream.CanAffordUnlock(0, 40));
    EXPECT_TRUE(iceCream.AcceptsRecordedUnlock(Gem, 40));
    EXPECT_TRUE(iceCream.AcceptsRecordedUnlock(Coin, 20000));
    // Amount and currency must match as a pair, so 20,000 gems or 40 coins fit no price that the
    // truck ever had.
    EXPECT_FALSE(iceCream.AcceptsRecordedUnlock(Gem, 20000));
    EXPECT_FALSE(iceCream.AcceptsRecordedUnlock(Coin, 40));
    EXPECT_THROW(iceCream.UnlockPriceCoins(), Platform::InvalidOperationException);
    EXPECT_EQ(registry.Require("truck0").UnlockPriceCoins(), 0);
    EXPECT_EQ(registry.InitiallyOwnedTruckIds(), std::vector<std::string>{"truck0"});
}

TEST(TruckRegistry, PlayersEnterOnlyOwnedAndReleasedTrucks) {
    auto trucks = TwoTrucks().Trucks();
    // No release state is set, so the truck stays closed even to a player who owns it.
    trucks.push_back(
        {.TruckId = "truck9", .DisplayName = "Waffles", .UnlockPrices = {{Coin, 500}}, .CatalogItemCount = 1});
    const TruckRegistry registry(trucks);
    EXPECT_TRUE(registry.CanEnter("truck0", true, TruckContentModule::Gameplay));
    EXPECT_FALSE(registry.CanEnter("truck0", false, TruckContentModule::Gameplay));
    EXPECT_FALSE(registry.CanEnter("truck9", true, TruckContentModule::Shop));
    EXPECT_FALSE(registry.CanEnter("unknown", true, TruckContentModule::Shop));
    EXPECT_EQ(registry.TryGet("unknown"), nullptr);
    EXPECT_THROW(registry.Require("unknown"), Platform::KeyNotFoundException);

    trucks.push_back(trucks.front());
    EXPECT_THROW(TruckRegistry{trucks}, Platform::ArgumentException) << "one truck twice";
    // truck1 alone is not enough, because no truck in that list is owned from the start.
    EXPECT_THROW(TruckRegistry({trucks[1]}), Platform::ArgumentException) << "no truck to begin with";
    trucks = {trucks[0]};
    trucks[0].EntryApprovalReference = "";
    EXPECT_THROW(TruckRegistry{trucks}, Platform::ArgumentException) << "let in by nobody";
}

TEST(TruckRegistry, TheErrorForADamagedSaveNamesTheUnknownTruck) {
    try {
        TwoTrucks().RequireStored("truck9", "The save is damaged.");
        // Reached only if no exception came, which would otherwise pass unnoticed.
        ADD_FAILURE();
    } catch (const Platform::InvalidDataException& failure) {
        EXPECT_EQ(Platform::MessageOf(failure), "The save is damaged.");
        EXPECT_EQ(Platform::Describe(failure.Cause()), "KeyNotFoundException: Unknown truck ID: truck9");
    }
}

}  // namespace Pelmora::Core::Domain
