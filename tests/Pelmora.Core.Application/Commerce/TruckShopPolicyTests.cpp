/*
 * Pins the rules of the truck shop: which state an item is shown in, how many stars a truck has,
 * how long customers take to arrive and which thanks the seller gives. The policy functions keep
 * no state between the calls, so each result follows from the arguments alone.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Commerce/TruckShopPolicy.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Application {

using enum TruckShopItemState;

TEST(TruckShopPolicy, ItemsNeedTheirPrerequisiteAndTheTrucksLevel) {
    const TruckShopPurchaseDefinition item("e0-1", TruckWalletCurrency::Coin, 550, 20, "e0-0");
    const auto state = [&](std::int64_t level, std::vector<std::string> owned) {
        return TruckShopPolicy::GetItemState(item, level, owned);
    };
    // Level 99 is high enough for the item, which needs 20, but the missing prerequisite "e0-0" is
    // looked at first.
    EXPECT_EQ(state(99, {}), HiddenByPrerequisite);
    EXPECT_EQ(state(19, {"e0-0"}), LockedByLevel);
    EXPECT_EQ(state(20, {"e0-0"}), Available);
    EXPECT_EQ(state(1, {"e0-1"}), Purchased) << "what is owned stays owned, whatever else is missing";
    EXPECT_THROW(state(0, {}), Platform::ArgumentOutOfRangeException);
}

TEST(TruckShopPolicy, GivesTheFifthStarForOwningAllItems) {
    // The number of items counts, not the share: 20 of 33 gives 4 stars, while 19 of 30 is a
    // larger share and gives 3. The results fit one star for 5 items up to 4.
    const std::int64_t cases[][3] = {{30, 30, 5}, {29, 30, 4}, {20, 33, 4}, {19, 30, 3}, {15, 30, 3}, {14, 30, 2},
        {9, 30, 1}, {4, 30, 0}, {20, 20, 5}};
    for (const auto& [purchased, total, stars] : cases)
        EXPECT_EQ(TruckShopPolicy::GetTruckStarRating(purchased, total), stars) << purchased << " of " << total;
    EXPECT_THROW(TruckShopPolicy::GetTruckStarRating(31, 30), Platform::ArgumentOutOfRangeException);
    EXPECT_THROW(TruckShopPolicy::GetTruckStarRating(0, 19), Platform::ArgumentOutOfRangeException);
}

TEST(TruckShopPolicy, RoundsUpTheTimeBetweenCustomers) {
    // A rate of 20 percent gives 6500 * 100 / 120 = 5416.67, rounded up to 5417. Rounding up also
    // keeps the shortest time at 1 instead of 0.
    EXPECT_EQ(TruckShopPolicy::ApplyArrivalRate(6500, 20), 5417);
    EXPECT_EQ(TruckShopPolicy::ApplyArrivalRate(1, 5), 1);
    EXPECT_EQ(TruckShopPolicy::ApplyArrivalRate(6500, 0), 6500);
    // Multiplying this time by 100 would give about twice INT64_MAX.
    EXPECT_THROW(TruckShopPolicy::ApplyArrivalRate(INT64_MAX / 50, 5), Platform::OverflowException);
}

TEST(TruckShopPolicy, ThanksWithTheSameTextForTheSameItem) {
    EXPECT_EQ(TruckShopPolicy::DeterministicThankKey("e0-0"), "shop.seller.thanks.enjoy");
    EXPECT_EQ(TruckShopPolicy::DeterministicThankKey("e0-1"), "shop.seller.thanks.thank-you");
    EXPECT_EQ(TruckShopPolicy::DeterministicThankKey("e0-2"), "shop.seller.thanks.hope-you-like-it");
    EXPECT_EQ(TruckShopPolicy::DeterministicThankKey("e2"), "shop.seller.thanks.good-choice");
}

}  // namespace Pelmora::Core::Application
