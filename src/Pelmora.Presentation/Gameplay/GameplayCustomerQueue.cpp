#include "Pelmora.Presentation/Gameplay/GameplayCustomerQueue.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"

namespace Pelmora::Presentation {

namespace {

constexpr float Distance = Core::Domain::CustomerArrivalTimeline::SlotStep;  // between two customers
// A little faster than new customers walk according to the rules, so that they do not fall behind on the screen.
constexpr float UnitsPerMillisecond = Distance / 650;
constexpr std::int64_t StepMilliseconds = 300;
constexpr int WaitingFrame = 2, HappyFrame = 3, UpsetFrame = 4;

}  // namespace

void GameplayCustomerQueue::Update(std::int64_t nowMilliseconds, std::span<const GameplayCustomer> customers) {
    const auto passed = std::max<std::int64_t>(0, nowMilliseconds - now);
    now = nowMilliseconds;
    next.clear();
    bool isReactionAhead = false;  // whether a customer further ahead in the queue is reacting
    for (const auto& customer : customers) {
        const bool walksIn = customer.Mood == GameplayCustomerMood::WalkingIn;
        const bool waits = customer.Mood == GameplayCustomerMood::Waiting;
        const bool reacts = !walksIn && !waits;
        // The position at which the customer is as close as possible to the one ahead.
        const float closest = next.empty() ? customer.X : next.back().X + Distance;
        const auto known = std::ranges::find(walkers, customer.Sequence, &Walker::Sequence);
        Walker walker = known != walkers.end()
            ? *known
            : Walker{.Sequence = customer.Sequence, .X = std::max(customer.X, closest), .CameWalking = walksIn};
        const float before = walker.X;
        walker.Mood = customer.Mood;
        if (waits && walker.OrderShownAt < 0) {
            walker.OrderShownAt = now;
            walker.OrderShownX = customer.X;
        }

        const bool mayWalk = walksIn || (waits && !isReactionAhead);
        if (mayWalk) {
            // New customers show their order for a moment before they move up, even if there is already room.
            const bool revealsOrder =
                walker.CameWalking && waits && now < walker.OrderShownAt + OrderRevealMilliseconds;
            const float target = revealsOrder ? std::max(customer.X, walker.OrderShownX) : customer.X;
            const float reachable = before - passed * UnitsPerMillisecond;
            // Customers only walk to the left, where the queue begins.
            walker.X = std::min(before, std::max({target, closest, reachable}));
        }
        if (walker.X != before && walker.WalkingSince < 0) walker.WalkingSince = now;
        if (walker.X == before && passed > 0) walker.WalkingSince = -1;
        isReactionAhead |= reacts;
        next.push_back(walker);
    }
    std::swap(walkers, next);
}

GameplayCustomerQueue::Pose GameplayCustomerQueue::At(std::int64_t sequence) const {
    const auto found = std::ranges::find(walkers, sequence, &Walker::Sequence);
    if (found == walkers.end()) return {};
    const Walker& walker = *found;
    if (walker.Mood == GameplayCustomerMood::Served) return {walker.X, HappyFrame};
    if (walker.Mood == GameplayCustomerMood::Failed) return {walker.X, UpsetFrame};
    if (walker.WalkingSince >= 0)
        return {walker.X, static_cast<int>((now - walker.WalkingSince) / StepMilliseconds % 2)};
    return {walker.X, WaitingFrame};
}

}  // namespace Pelmora::Presentation
