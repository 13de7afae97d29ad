/*
 * Checks two rewards outside the daily tasks: a share of a run's coins, and a one-time gift that
 * becomes available after the first gameplay entry. The gift's steps each turn one state into the
 * next.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Domain/Ads/PostGameRewardPolicy.h"
#include "Pelmora.Core.Domain/Offers/FirstHomeGiftPolicy.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Domain {

TEST(PostGameReward, PaysAPercentageOfTheRunsCoinsRoundedDown) {
    const auto& full = *PostGameRewardPolicy::Tables().Find("post-game-reward.full.v1");
    const auto& half = *PostGameRewardPolicy::Tables().Find("post-game-reward.android-half.v1");
    EXPECT_EQ(full.Coins(101), 101);
    // Half of 101 is 50.5, and the fraction is dropped. A single coin therefore pays nothing.
    EXPECT_EQ(half.Coins(101), 50);
    EXPECT_EQ(half.Coins(1), 0);
    EXPECT_THROW(full.Coins(-1), Platform::ArgumentOutOfRangeException);
}

TEST(FirstHomeGift, WaitsForTheFirstRunAndIsClaimedOnce) {
    using namespace FirstHomeGiftPolicy;
    const FirstHomeGiftState nothing(false, false, false);
    EXPECT_THROW(RecordActuallyShown(nothing), Platform::InvalidOperationException);
    EXPECT_THROW(Claim(nothing), Platform::InvalidOperationException);
    // A gift cannot be stored as claimed if no run was ever entered.
    EXPECT_THROW(FirstHomeGiftState(false, false, true), Platform::ArgumentException);

    const auto entered = RecordGameplayEntry(nothing);
    EXPECT_TRUE(entered.CanClaim());
    const auto claimed = Claim(entered);
    EXPECT_FALSE(claimed.CanClaim());
    EXPECT_FALSE(claimed.ActuallyShown);
    // Showing may follow claiming, and entering another run changes nothing.
    EXPECT_EQ(RecordGameplayEntry(RecordActuallyShown(claimed)), FirstHomeGiftState(true, true, true));
}

}  // namespace Pelmora::Core::Domain
