#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Ledger/Transactions/DailyRewards.h"
#include "Pelmora.Ledger/Transactions/DailySources.h"
#include "Platform.Base/Checked.h"

// The daily tasks: check-in, progress and the gems that the player claims.
namespace Pelmora::Ledger {

using namespace Core::Domain;
using Core::Application::DailyCheckIn;
using Core::Application::DailyPageRecoveryOutcome;
using Core::Application::DailyPageRecoveryResult;
using Core::Application::DailyRewardDaySnapshot;
using Core::Application::DailyRewardLedgerResult;
using Core::Application::DailyRewardLedgerSnapshot;
using Platform::InvalidDataException;
using Platform::Task;

namespace {

void RequireFreshDailyDay(const DailyRewardDaySnapshot& day) {
    if (!day.IsFresh())
        throw Platform::InvalidOperationException(
            "Daily rewards require a fresh injected trusted day and source version.");
}

DailyRewardLedgerSnapshot Snapshot(const LedgerTransaction& save, DailyRewardTransitionStatus dayStatus) {
    const auto& stored = save.Journals().DailyRewards;
    return {stored.State, stored.Revision, save.Wallet(), dayStatus};
}

bool HasCheckIn(const DailyRewardState& state, const DailyRewardDay& day) {
    const auto event = state.Events().Find(DailyCheckIn(day).Id);
    if (event && (event->Kind != DailyRewardEventKind::CheckIn || event->Day.Key != day.Key))
        throw InvalidDataException("Daily check-in recovery identity conflicts with its original event.");
    return event != nullptr;
}

// Starts a new day if necessary, then applies and saves the change. Does nothing if `day` belongs to another time zone
// than the player's earlier days.
template <class Change>
DailyRewardLedgerResult Apply(LedgerTransaction& save, const DailyRewardDay& day, Change change) {
    const auto today = DailyRewards::PrepareDaily(save, day);
    if (today.IsDayRejected()) return {today.DayStatus, Snapshot(save, today.DayStatus)};
    const DailyRewardTransition transition = change(today.State);
    if (transition.HasMutation() || today.NeedsDaySave())
        save.Set(
            Core::Application::DailyRewardSaveRecord{transition.NextState, Platform::CheckedAdd(today.Revision, 1)});
    return {transition.Status, Snapshot(save, today.DayStatus), transition.RewardGems};
}

}  // namespace

Task<std::optional<std::string>> EconomyLedger::LoadDailyTimeZoneAsync(Token token) {
    const auto load = [](LedgerTransaction& save) -> std::optional<std::string> {
        const auto& today = save.Journals().DailyRewards.State;
        return today ? std::optional<std::string>(today->Day().LockedTimeZoneIdentity) : std::nullopt;
    };
    return context->Run(load, std::move(token));
}

Task<DailyRewardLedgerSnapshot> EconomyLedger::LoadDailyRewardsAsync(DailyRewardDaySnapshot day, Token token) {
    RequireFreshDailyDay(day);
    // Does not save a new day: opening the page must not cause a conflict with the cloud save.
    const auto load = [today = *day.Day](LedgerTransaction& save) -> DailyRewardLedgerSnapshot {
        const auto found = DailyRewards::PrepareDaily(save, today);
        if (found.IsDayRejected()) return Snapshot(save, found.DayStatus);
        return {found.State, found.Revision, save.Wallet(), found.DayStatus};
    };
    co_return co_await context->Run(load, std::move(token));
}

Task<DailyRewardLedgerResult> EconomyLedger::RecordDailyRewardEventAsync(
    DailyRewardDaySnapshot day, DailyRewardEvent value, Token token) {
    RequireFreshDailyDay(day);
    // Ids with this prefix are for runs, ads and purchases, which are counted in the transaction that saves them.
    if (value.Id.starts_with(DailySources::EventPrefix))
        throw Platform::ArgumentException(
            "Durable source events are reserved for the atomic source transaction bridge.", "value");
    const auto record = [today = *day.Day, value](LedgerTransaction& save) {
        return Apply(save, today, [&](const auto& state) { return DailyRewardPolicy::RecordEvent(state, value); });
    };
    co_return co_await context->Run(record, std::move(token));
}

Task<DailyRewardLedgerResult> EconomyLedger::ClaimDailyRewardAsync(
    DailyRewardDaySnapshot day, DailyRewardTaskId taskId, Token token) {
    RequireFreshDailyDay(day);
    const auto claim = [today = *day.Day, taskId, operationId = DailyRewards::ClaimOperationId(*day.Day, taskId)](
                           LedgerTransaction& save) {
        auto result = Apply(save, today, [&](const auto& state) {
            auto transition = DailyRewardPolicy::Claim(state, today, taskId, operationId);
            if (!transition.HasMutation()) return transition;
            if (save.Find(operationId))
                throw InvalidDataException("Daily claim conflicts with its durable economy entry.");
            save.Add({
                .OperationId = operationId,
                .Currency = TruckWalletCurrency::Gem,
                .Amount = transition.RewardGems,
                .GemDelta = transition.RewardGems,
                .Reason = DailyRewards::ClaimReason(state->Terms(), taskId),
            });
            return transition;
        });
        result.OperationId = operationId;
        return result;
    };
    co_return co_await context->Run(claim, std::move(token));
}

Task<DailyPageRecoveryResult> EconomyLedger::ResolveDailyPageOperationAsync(DailyRewardDay originalDay,
    std::optional<DailyRewardTaskId> claimTask, std::int64_t minimumObservedSaveRevision, Token token) {
    Platform::RequireAtLeast(minimumObservedSaveRevision, -1, "minimumObservedSaveRevision");
    const auto resolve = [=](LedgerTransaction& save) -> DailyPageRecoveryResult {
        using enum DailyPageRecoveryOutcome;
        const auto* stored = save.Journals().DailyRewards.State.get();
        DailyRewards::ValidateDailyCredits(stored, save.Economy(), save.Configuration());
        if (save.SaveGameRevision() < minimumObservedSaveRevision) return {Unresolved, {}};
        // The save contains no daily tasks, so a check-in was not saved. But the player can claim a reward only after a
        // check-in. So an older save has replaced the player's save since the claim, and the claim's result is unknown.
        if (!stored) return {claimTask ? Unresolved : NotApplied, {}};
        const bool wasSaved = claimTask ? save.Find(DailyRewards::ClaimOperationId(originalDay, *claimTask)) != nullptr
                                        : HasCheckIn(*stored, originalDay);
        return {wasSaved ? Applied : NotApplied, Snapshot(save, DailyRewardTransitionStatus::Unchanged)};
    };
    co_return co_await context->Run(resolve, std::move(token));
}

}  // namespace Pelmora::Ledger
