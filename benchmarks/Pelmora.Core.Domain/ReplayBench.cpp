/*
 * Checks that replaying a long history takes time in proportion to its length. Two replays, one of
 * travel and one of ad rules, carry a state through the domain rules round by round, and
 * ReportGrowth compares 10,000 rounds with 1,000.
 */
#include "Bench.h"
#include "Pelmora.Core.Domain/Ads/InterstitialPolicy.h"
#include "Pelmora.Core.Domain/Travel/TravelTransitionRules.h"

namespace {

using namespace Pelmora::Core::Domain;

void ReplayTravel(int rounds) {
    auto state = TravelTransitionRules::Start(TravelCatalog::Newest(), true);
    state = TravelTransitionRules::UnlockLocation(std::move(state), 0).NextState;
    state = TravelTransitionRules::Visit(std::move(state), "truck0", 0).NextState;
    for (int i = 0; i < rounds; ++i) {
        // Reads the state before the next line moves it away, so these two steps cannot change
        // places. The index makes each settlement id unique.
        const auto context = TravelTransitionRules::CaptureRun(*state, "truck0", "settlement-" + std::to_string(i));
        state = TravelTransitionRules::CompleteRound(std::move(state), context).NextState;
    }
}

// Applies the ad rules to this many runs in a row. Whenever an ad is due, records that it was shown.
void ReplayInterstitials(int rounds) {
    const InterstitialEligibility eligibility("truck0", 30, true, true);
    auto state = InterstitialPolicy::Start(*InterstitialPolicyConfiguration::Newest());
    for (int i = 0; i < rounds; ++i) {
        const std::string id = std::to_string(i);
        state = InterstitialPolicy::RecordRound(std::move(state), {"settlement-" + id, true, eligibility}).NextState;
        // The same ad id must be used in Resolve below, as it names the reservation that the
        // outcome belongs to.
        auto due = InterstitialPolicy::TryReserve(std::move(state), "ad-" + id, eligibility, true);
        state = std::move(due.NextState);
        if (due.ShouldRequestInterstitial())
            state =
                InterstitialPolicy::Resolve(std::move(state), {"proof-" + id, "ad-" + id, InterstitialOutcome::Shown})
                    .NextState;
    }
}

void ReportGrowth(std::string_view name, void (*replay)(int)) {
    const double thousand = Bench::Seconds([&] { replay(1000); }, 20);
    const double tenThousand = Bench::Seconds([&] { replay(10000); }, 20);
    // Ten times the rounds should take about ten times as long: 2 ms and 24 ms give 12. If the
    // time grew with the square of the rounds, the result would be near 100, far over the limit of
    // 20.
    Bench::Report(name, tenThousand / thousand, "x", 20);
}

const Bench::Case replays("replaying a long history", [] {
    ReportGrowth("travel-replay-growth", ReplayTravel);
    ReportGrowth("interstitial-replay-growth", ReplayInterstitials);
});

}  // namespace
