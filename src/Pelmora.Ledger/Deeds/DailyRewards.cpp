/*
 * Ties the gems paid for daily tasks to the daily state in the save, in both directions: a claim
 * in the state needs its ledger credit, and a credit whose id starts with ClaimPrefix needs a
 * known task and, for the state's own day, a claim. PrepareDaily runs this check first and then
 * decides whether the stored state still fits the requested day or has to be rebuilt from the
 * ledger. The claim's operation id links the two sides, so ids are built in one place and taken
 * apart again here.
 */
#include "Pelmora.Ledger/Deeds/DailyRewards.h"

#include <algorithm>

#include "Pelmora.Core.Application/DailyRewards/IDailyRewardLedger.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Platform.Base/Date.h"

namespace Pelmora::Ledger::DailyRewards {

using namespace Core::Domain;
using Platform::RequireData;

namespace {

// Takes the id apart as prefix, ten characters of date, a dot and the task's StableId. The caller
// has already checked the prefix.
void ValidateClaimReceipt(const LedgerEntry& entry, const DailyRewardState* state) {
    constexpr std::size_t DayLength = 10;
    RequireData(state, "Daily credit exists without daily reward state.");
    const auto identity = std::string_view(entry.OperationId).substr(ClaimPrefix.size());
    // The shortest valid identity has 12 characters: 10 for the date, the dot and one for the
    // task. The length is tested first, so that the index below stays in range.
    RequireData(identity.size() >= DayLength + 2 && identity[DayLength] == '.', "Daily credit identity is malformed.");
    const auto dayKey = identity.substr(0, DayLength);
    RequireData(Platform::ParseDate(dayKey).has_value(), "Daily credit has an invalid day.");
    const auto task = std::ranges::find(
        DailyRewardPolicy::Definitions, identity.substr(DayLength + 1), &DailyRewardTaskDefinition::StableId);
    RequireData(task != DailyRewardPolicy::Definitions.end(), "Daily credit refers to an unknown task.");
    ValidateDailyCredit(entry, task->TaskId);
    // A credit of another day passes without a claim, because the state covers a single day.
    RequireData(dayKey != state->Day().Key || state->Claims().Contains(entry.OperationId),
        "Daily credit has no matching current-day claim receipt.");
}

// What the save knows of a day: nothing of a new one, but a clock that was set back brings old ones again.
DailyRewardPolicy::State Recall(const LedgerTransaction& save, const DailyRewardDay& day) {
    auto state = DailyRewardPolicy::Start(day);
    const auto record = [&](const DailyRewardEvent& event) {
        state = DailyRewardPolicy::RecordEvent(std::move(state), event).NextState;
    };
    // Replays, in ledger order, the events stored with entries of exactly this day.
    for (const auto& entry : save.Economy().Entries())
        if (const auto source = save.Journals().DailySources.Find(entry->OperationId);
            source && source->Event.Day == day)
            record(source->Event);
    for (const auto& task : DailyRewardPolicy::Definitions) {
        const auto claimId = ClaimOperationId(day, task.TaskId);
        if (!save.Find(claimId)) continue;
        // The credit proves that the player checked in, so the check-in is recorded again before
        // its claim.
        if (task.TaskId == DailyRewardTaskId::CheckIn) record(Core::Application::DailyCheckIn(day));
        state = DailyRewardPolicy::Claim(std::move(state), day, task.TaskId, claimId).NextState;
    }
    return state;
}

}  // namespace

std::string ClaimOperationId(const DailyRewardDay& day, DailyRewardTaskId taskId) {
    return std::string(ClaimPrefix) + day.Key + "." + std::string(DailyRewardPolicy::GetDefinition(taskId).StableId);
}

std::string ClaimReason(DailyRewardTaskId taskId) {
    return "daily-rewards.v1." + std::string(DailyRewardPolicy::GetDefinition(taskId).StableId);
}

// The revision returned is the stored one in all three cases, since nothing is written here. A
// different time zone is refused before the days are compared.
DailyContext PrepareDaily(const LedgerTransaction& save, const DailyRewardDay& day) {
    const auto& stored = save.Journals().DailyRewards;
    ValidateDailyCredits(stored.State.get(), save.Economy());
    using enum DailyRewardTransitionStatus;
    if (stored.State && stored.State->Day().LockedTimeZoneIdentity != day.LockedTimeZoneIdentity)
        return {stored.State, stored.Revision, TimeZoneMismatch};
    if (stored.State && stored.State->Day() == day) return {stored.State, stored.Revision, Unchanged};
    return {Recall(save, day), stored.Revision, Applied};
}

void ValidateDailyCredit(const LedgerEntry& entry, DailyRewardTaskId taskId) {
    // The amount must equal the reward in the current definitions. Changing RewardGems or a
    // StableId would therefore make credits in existing saves fail.
    RequireData(entry.Kind == LedgerOperationKind::Credit && entry.IsApplied() &&
            entry.Currency == TruckWalletCurrency::Gem &&
            entry.Amount == DailyRewardPolicy::GetDefinition(taskId).RewardGems && entry.Moves(entry.Amount) &&
            entry.TruckId.empty() && entry.Reason == ClaimReason(taskId),
        "Daily claim economy credit does not match its pinned reward identity.");
}

void ValidateDailyCredits(const DailyRewardState* state, const LedgerHistory& economy, std::size_t firstEntry) {
    if (state)
        for (const auto& claim : state->Claims()) {
            const auto entry = economy.Find(claim->OperationId);
            // Building the id again from day and task keeps a claim from pointing to the credit of
            // another task.
            RequireData(entry && claim->OperationId == ClaimOperationId(claim->Day, claim->TaskId),
                "Daily claim is missing its exact stable economy credit.");
            ValidateDailyCredit(*entry, claim->TaskId);
        }
    // firstEntry shortens this pass only; the claims above are checked in full.
    for (auto i = firstEntry; i < economy.Entries().Size(); ++i)
        if (const auto& entry = economy.Entries()[i]; entry.OperationId.starts_with(ClaimPrefix))
            ValidateClaimReceipt(entry, state);
}

}  // namespace Pelmora::Ledger::DailyRewards
