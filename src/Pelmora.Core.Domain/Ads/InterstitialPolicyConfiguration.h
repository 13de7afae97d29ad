#pragma once

#include <string>
#include <string_view>

namespace Pelmora::Core::Domain {

// The settings of the interstitial policy. Saves hold their numbers.
enum class FirstInterstitialOpportunity { Immediate, AfterThreeCountedRounds };
enum class FailedRoundCounting { Ignore, Count };
enum class InterstitialRoundCountingScope { EligibleRoundsOnly, AllCompletedRounds };
enum class RewardedCounterResetPoint { Click, VerifiedCompletion };
enum class InterstitialCounterDisposition { Keep, Reset };
enum class InterstitialMilestoneScope { FirstTruckOnly, AllTrucks };

struct InterstitialPolicyConfiguration {
    std::string ConfigurationId;
    FirstInterstitialOpportunity FirstOpportunity;
    FailedRoundCounting FailedRounds;
    InterstitialRoundCountingScope RoundCountingScope;
    RewardedCounterResetPoint RewardedResetPoint;
    // Whether an ad that was not shown uses up its rounds all the same.
    InterstitialCounterDisposition UnavailableCounter;
    InterstitialCounterDisposition FailedCounter;
    InterstitialCounterDisposition CancelledCounter;
    InterstitialMilestoneScope MilestoneScope;  // the trucks that wait for the first truck's milestone
};

// The one configuration that the game is played with.
namespace ConfirmedInterstitialConfiguration {

inline constexpr std::string_view Id = "interstitial.op5.confirmed.v1";

inline InterstitialPolicyConfiguration Create() {
    using enum InterstitialCounterDisposition;
    return {
        .ConfigurationId = std::string(Id),
        .FirstOpportunity = FirstInterstitialOpportunity::Immediate,
        .FailedRounds = FailedRoundCounting::Count,
        .RoundCountingScope = InterstitialRoundCountingScope::EligibleRoundsOnly,
        .RewardedResetPoint = RewardedCounterResetPoint::VerifiedCompletion,
        .UnavailableCounter = Keep,
        .FailedCounter = Keep,
        .CancelledCounter = Keep,
        .MilestoneScope = InterstitialMilestoneScope::AllTrucks,
    };
}

}  // namespace ConfirmedInterstitialConfiguration

}  // namespace Pelmora::Core::Domain
