/*
 * Holds the versions of the settings for ads between runs, so far only one. Tables builds the list
 * on its first call, and the TablesOf constructor checks the ids then. Newest returns the last
 * entry, so the order of the entries decides which settings are valid now.
 */
#include "Pelmora.Core.Domain/Ads/InterstitialPolicyConfiguration.h"

namespace Pelmora::Core::Domain {

const TablesOf<InterstitialPolicyConfiguration>& InterstitialPolicyConfiguration::Tables() {
    using enum InterstitialCounterDisposition;
    // A local static is built once and then lives until the program ends, so the returned
    // reference stays valid for callers that keep it.
    static const TablesOf<InterstitialPolicyConfiguration> tables{
        {
            .Id = "interstitial.op5.confirmed.v1",
            .RoundsPerInterstitial = 3,
            .FirstTruckMinimumLevel = 30,
            .OtherTruckMinimumLevel = 1,
            .FirstOpportunity = FirstInterstitialOpportunity::Immediate,
            .FailedRounds = FailedRoundCounting::Count,
            .RoundCountingScope = InterstitialRoundCountingScope::EligibleRoundsOnly,
            .RewardedResetPoint = RewardedCounterResetPoint::VerifiedCompletion,
            .UnavailableCounter = Keep,
            .FailedCounter = Keep,
            .CancelledCounter = Keep,
            .MilestoneScope = InterstitialMilestoneScope::AllTrucks,
        },
    };
    return tables;
}

}  // namespace Pelmora::Core::Domain
