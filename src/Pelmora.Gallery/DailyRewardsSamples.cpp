/*
 * Registers the daily rewards page in three phases. Today plays through a fixed day with the real
 * rules, so the page shows a state that these rules can produce.
 */
#include "Pelmora.Core.Domain/DailyRewards/DailyRewardPolicy.h"
#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Presentation/DailyRewards/DailyRewardsPageView.h"

namespace Pelmora::Gallery {

namespace {

using namespace Core::Domain;
using namespace Presentation;
using Core::Application::DailyRewardPagePhase;

// Returns the daily rewards of a player who has done some tasks and claimed one reward.
DailyRewardPolicy::State Today() {
    constexpr bool IsWon = true;
    constexpr int Stars = 3;
    const DailyRewardDay day("2026-03-01", "Europe/Vienna");
    auto state =
        DailyRewardPolicy::RecordEvent(DailyRewardPolicy::Start(day), DailyRewardEvent::CheckIn(day, "c")).NextState;
    // Each step continues from the NextState of the one before. The seven runs get different ids,
    // r0 to r6.
    for (int run = 0; run < 7; ++run)
        state = DailyRewardPolicy::RecordEvent(
            state, DailyRewardEvent::RoundCompleted(day, "r" + std::to_string(run), "truck0", IsWon, Stars))
                    .NextState;
    // Claims the reward for the check-in, which was recorded as the first event.
    return DailyRewardPolicy::Claim(state, day, DailyRewardTaskId::CheckIn, "claim").NextState;
}

// The state is built once, when the program starts. Each draw shows this same state, and nothing
// on the page can change it.
Sample Page(DailyRewardPagePhase phase, DailyRewardPolicy::State today) {
    return
        [=] { return [=](const Canvas& page) { DailyRewardsPageView::Draw(page, {.Today = today, .Phase = phase}); }; };
}

const AddSample daily("daily-rewards", Page(DailyRewardPagePhase::Ready, Today()));
const AddSample unknown("daily-rewards-result-unknown", Page(DailyRewardPagePhase::ResultUnknown, Today()));
// This phase has no state to show, so the pointer is null.
const AddSample unavailable("daily-rewards-unavailable", Page(DailyRewardPagePhase::Unavailable, nullptr));

}  // namespace

}  // namespace Pelmora::Gallery
