#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Configuration/TablesOf.h"

namespace Pelmora::Core::Domain {

// The settings for ads between runs. Saves store the numbers of the values below: do not reorder them.
enum class FirstInterstitialOpportunity { Immediate, AfterThreeCountedRounds };
enum class FailedRoundCounting { Ignore, Count };
enum class InterstitialRoundCountingScope { EligibleRoundsOnly, AllCompletedRounds };
enum class RewardedCounterResetPoint { Click, VerifiedCompletion };
enum class InterstitialCounterDisposition { Keep, Reset };
enum class InterstitialMilestoneScope { FirstTruckOnly, AllTrucks };

// The rules for when ads are shown between runs. Each run is counted by the rules that are valid when it ends.
struct InterstitialPolicyConfiguration {
    std::string Id;
    std::int64_t RoundsPerInterstitial;
    std::int32_t FirstTruckMinimumLevel;
    std::int32_t OtherTruckMinimumLevel;
    FirstInterstitialOpportunity FirstOpportunity;
    FailedRoundCounting FailedRounds;
    InterstitialRoundCountingScope RoundCountingScope;
    RewardedCounterResetPoint RewardedResetPoint;
    // Whether the count of runs starts again (Reset) after an ad that could not be shown.
    InterstitialCounterDisposition UnavailableCounter;
    InterstitialCounterDisposition FailedCounter;
    InterstitialCounterDisposition CancelledCounter;
    // Which trucks show no ads until the player has won a run in truck0 at FirstTruckMinimumLevel.
    InterstitialMilestoneScope MilestoneScope;

    static const TablesOf<InterstitialPolicyConfiguration>& Tables();
    static std::shared_ptr<const InterstitialPolicyConfiguration> Newest() { return Tables().Newest(); }
};

}  // namespace Pelmora::Core::Domain
