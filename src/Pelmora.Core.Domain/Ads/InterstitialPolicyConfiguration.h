#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Configuration/TablesOf.h"

namespace Pelmora::Core::Domain {

// The settings of the interstitial policy. Saves hold their numbers.
enum class FirstInterstitialOpportunity { Immediate, AfterThreeCountedRounds };
enum class FailedRoundCounting { Ignore, Count };
enum class InterstitialRoundCountingScope { EligibleRoundsOnly, AllCompletedRounds };
enum class RewardedCounterResetPoint { Click, VerifiedCompletion };
enum class InterstitialCounterDisposition { Keep, Reset };
enum class InterstitialMilestoneScope { FirstTruckOnly, AllTrucks };

// When ads come between rounds. Each round is counted by the table that is today's when it ends.
struct InterstitialPolicyConfiguration {
    std::string Id;
    std::int64_t RoundsPerInterstitial;
    std::int32_t FirstTruckMinimumLevel;
    std::int32_t OtherTruckMinimumLevel;
    FirstInterstitialOpportunity FirstOpportunity;
    FailedRoundCounting FailedRounds;
    InterstitialRoundCountingScope RoundCountingScope;
    RewardedCounterResetPoint RewardedResetPoint;
    // Whether an ad that was not shown uses up its rounds all the same.
    InterstitialCounterDisposition UnavailableCounter;
    InterstitialCounterDisposition FailedCounter;
    InterstitialCounterDisposition CancelledCounter;
    InterstitialMilestoneScope MilestoneScope;  // the trucks that wait for the first truck's milestone

    static const TablesOf<InterstitialPolicyConfiguration>& Tables();
    static std::shared_ptr<const InterstitialPolicyConfiguration> Today() { return Tables().Today(); }
};

}  // namespace Pelmora::Core::Domain
