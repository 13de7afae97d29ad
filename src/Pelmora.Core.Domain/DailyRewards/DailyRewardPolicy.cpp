/*
 * Counts events towards the daily tasks, pays out finished tasks and rebuilds a stored day.
 * RecordEvent and Claim first look for a reason to refuse and then hand back the state they were
 * given; only after that do they make an editable state and change it. Restore has no rules of its
 * own for counting: it sends the stored events and claims through these same two functions. Events
 * and claims must therefore stay in the order in which they were recorded.
 */
#include "Pelmora.Core.Domain/DailyRewards/DailyRewardPolicy.h"

#include <optional>

#include "Pelmora.Core.Domain/Gameplay/StableIdentifier.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Domain {

using namespace Platform;
using enum DailyRewardTransitionStatus;

namespace {

// Returns a refusal if `day` is not the day of `state`; otherwise none.
std::optional<DailyRewardTransitionStatus> DayRefusal(const DailyRewardState& state, const DailyRewardDay& day) {
    // Must come before the comparison of the days: that one includes the time zone and would
    // report a different zone as DayMismatch.
    if (day.LockedTimeZoneIdentity != state.Day().LockedTimeZoneIdentity) return TimeZoneMismatch;
    if (day != state.Day()) return DayMismatch;
    return std::nullopt;
}

}  // namespace

DailyRewardPolicy::State DailyRewardPolicy::Start(DailyRewardDay day, std::shared_ptr<const DailyRewardTasks> terms) {
    return std::make_shared<DailyRewardState>(DailyRewardState(std::move(day), std::move(terms)));
}

DailyRewardTransition DailyRewardPolicy::RecordEvent(State state, DailyRewardEvent value) {
    if (const auto refusal = DayRefusal(*state, value.Day)) return {*refusal, std::move(state)};
    // An event sent twice is not counted twice. The same id with the same content is a harmless
    // repeat; with other content it is a conflict.
    if (const auto recorded = state->events.Find(value.Id))
        return {recorded->Matches(value) ? AlreadyApplied : EventConflict, std::move(state)};

    auto next = Editable(std::move(state));
    switch (value.Kind) {
        case DailyRewardEventKind::CheckIn: next->Count(DailyRewardTaskId::CheckIn); break;
        // A win with 3 stars counts for two tasks, a win with 2 stars for one and a loss for none.
        case DailyRewardEventKind::RoundCompleted:
            if (value.Won) next->Count(DailyRewardTaskId::WinFiveRounds);
            if (value.Stars == 3) next->Count(DailyRewardTaskId::WinTenThreeStarRounds);
            break;
        case DailyRewardEventKind::VerifiedPostGameReward:
            next->Count(DailyRewardTaskId::ClaimThreePostGameBonuses);
            break;
        case DailyRewardEventKind::PermanentTruckStarUpgrade:
            next->Count(DailyRewardTaskId::PermanentTruckStarUpgrade);
            break;
    }
    // Stored even if no task has counted it, such as a lost run. Otherwise a repeat would not be
    // recognized, and claims would store too low an event count. The value is moved only here
    // because the switch above still reads it.
    next->events.Add(std::move(value));
    return {Applied, std::move(next)};
}

DailyRewardTransition DailyRewardPolicy::Claim(
    State state, const DailyRewardDay& day, DailyRewardTaskId taskId, const std::string& operationId) {
    // The reward comes from the terms of this state, not from the newest table, so a day keeps the
    // rewards it started with.
    const auto rewardGems = state->Terms().Require(taskId).RewardGems;
    StableIdentifier::Require(operationId, "operationId");
    if (const auto refusal = DayRefusal(*state, day)) return {*refusal, std::move(state)};
    // Checked before the task's status, so that repeating a successful claim gives AlreadyApplied
    // and not AlreadyClaimed. The transition then has 0 gems, and the caller does not credit them
    // again.
    if (const auto claim = state->claims.Find(operationId))
        return {claim->TaskId == taskId ? AlreadyApplied : ClaimConflict, std::move(state)};
    switch (state->GetTask(taskId).Status) {
        case DailyRewardTaskStatus::Claimed: return {AlreadyClaimed, std::move(state)};
        case DailyRewardTaskStatus::Locked: return {TaskNotReady, std::move(state)};
        case DailyRewardTaskStatus::Available: break;
    }

    auto next = Editable(std::move(state));
    // The claim stores how many events came before it, so that Restore can replay events and claims in their original
    // order.
    next->claims.Add(
        DailyRewardClaim(next->day, operationId, taskId, rewardGems, static_cast<std::int32_t>(next->events.Size())));
    // The number of the task id is the position in the list, so both must keep the same order.
    // From now on, a claim for this task under another operation id gets AlreadyClaimed.
    next->tasks[static_cast<std::size_t>(taskId)].Status = DailyRewardTaskStatus::Claimed;
    return {Applied, std::move(next), rewardGems};
}

// With 3 events and one claim that stores the count 2, this replays two events, then the claim,
// then the third event. The gems of replayed claims are ignored, as they were credited when the
// claim was first made.
DailyRewardPolicy::State DailyRewardPolicy::Restore(std::int32_t schemaVersion, std::string_view policyVersion,
    DailyRewardDay day, std::span<const DailyRewardEvent> events, std::span<const DailyRewardClaim> claims,
    const TablesOf<DailyRewardTasks>& tables) {
    const auto require = [](bool condition, const char* message, const char* parameter) {
        if (!condition) throw ArgumentException(message, parameter);
    };
    require(schemaVersion == CurrentSchemaVersion, "Unsupported daily schema version.", "schemaVersion");
    // Looks up the version that the save names, even if a newer one exists.
    const auto terms = tables.Find(policyVersion);
    require(terms != nullptr, "Unsupported daily policy version.", "policyVersion");

    State state = Start(std::move(day), terms);
    // The number of events already in the state is also the position of the next one to replay.
    // Each applied event raises it by one. A refused event would leave it unchanged and repeat the
    // loop forever, so the check must throw.
    const auto replayFirst = [&](std::size_t eventCount) {
        while (state->events.Size() < eventCount) {
            const auto& event = events[state->events.Size()];
            auto transition = RecordEvent(std::move(state), event);
            require(transition.HasMutation(),
                "Daily event receipts are duplicated, conflicting, or belong to another day.", "value");
            state = std::move(transition.NextState);
        }
    };
    // Replays the events before each claim, then the claim: the task must have been finished by then.
    for (const auto& claim : claims) {
        require(claim.RewardGems == terms->Require(claim.TaskId).RewardGems,
            "Daily claim reward does not match the policy.", "claims");
        // A negative count becomes a huge number in this cast and then fails the check against the
        // number of events.
        const auto recorded = static_cast<std::size_t>(claim.RecordedEventCount);
        // Counts may stay equal, as two claims can follow the same event, but must not fall: a
        // claim at 3 after a claim at 4 is refused.
        require(recorded >= state->events.Size() && recorded <= events.size(), "Daily claim event order is invalid.",
            "claims");
        replayFirst(recorded);
        auto transition = Claim(std::move(state), claim.Day, claim.TaskId, claim.OperationId);
        require(transition.HasMutation(),
            "Daily claims are duplicated, conflicting, unearned, or belong to another day.", "claims");
        state = std::move(transition.NextState);
    }
    // Replays what came after the last claim, or all events if there are no claims.
    replayFirst(events.size());
    return state;
}

}  // namespace Pelmora::Core::Domain
