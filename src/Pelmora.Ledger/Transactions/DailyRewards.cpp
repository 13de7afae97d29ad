#include "Pelmora.Ledger/Transactions/DailyRewards.h"

#include <algorithm>

#include "Pelmora.Core.Application/DailyRewards/IDailyRewardLedger.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Platform.Base/Date.h"

namespace Pelmora::Ledger::DailyRewards {

using namespace Core::Domain;
using Platform::RequireData;

namespace {

using Terms = std::shared_ptr<const DailyRewardTasks>;

// Returns the reward table that was valid when this credit was paid. Throws if the credit matches no table.
Terms RequireTerms(const LedgerEntry& credit, DailyRewardTaskId taskId, const LedgerConfiguration& configuration) {
    const bool isGemCredit = credit.Kind == LedgerOperationKind::Credit && credit.IsApplied() &&
        credit.Currency == TruckWalletCurrency::Gem && credit.TruckId.empty() && credit.ChangesBalanceBy(credit.Amount);
    for (const auto& terms : configuration.Options().DailyTasks)
        if (isGemCredit && credit.Reason == ClaimReason(*terms, taskId) &&
            credit.Amount == terms->Require(taskId).RewardGems)
            return terms;
    throw Platform::InvalidDataException("Daily claim economy credit does not match its pinned reward identity.");
}

void ValidateClaimReceipt(
    const LedgerEntry& entry, const DailyRewardState* state, const LedgerConfiguration& configuration) {
    constexpr std::size_t DayLength = 10;
    RequireData(state, "Daily credit exists without daily reward state.");
    const auto identity = std::string_view(entry.OperationId).substr(ClaimPrefix.size());  // "2026-03-01.checkin"
    RequireData(identity.size() >= DayLength + 2 && identity[DayLength] == '.', "Daily credit identity is malformed.");
    const auto dayKey = identity.substr(0, DayLength);
    RequireData(Platform::ParseDate(dayKey).has_value(), "Daily credit has an invalid day.");
    const auto task = Platform::FindEnum<DailyRewardTaskId>(identity.substr(DayLength + 1));
    RequireData(task.has_value(), "Daily credit refers to an unknown task.");
    RequireTerms(entry, *task, configuration);
    RequireData(dayKey != state->Day().Key || state->Claims().Contains(entry.OperationId),
        "Daily credit has no matching current-day claim receipt.");
}

// Returns the daily tasks of a day that is not in the save. On a new day, the player has no progress yet. After the
// clock was set back to an earlier day, the journals still have the player's progress and rewards of that day.
DailyRewardPolicy::State RebuildDay(const LedgerTransaction& save, const DailyRewardDay& day) {
    const auto& configuration = save.Configuration();
    std::vector<DailyRewardTaskId> claimed;
    // If a reward of `day` was already paid, its reward table stays valid for the whole day. Otherwise, the newest
    // table applies.
    auto terms = configuration.Options().DailyTasks.Newest();
    for (const auto& [task, name] : EnumMembers(DailyRewardTaskId{}))
        if (const auto credit = save.Find(ClaimOperationId(day, task))) {
            terms = RequireTerms(*credit, task, configuration);
            claimed.push_back(task);
        }

    auto state = DailyRewardPolicy::Start(day, terms);
    const auto record = [&](const DailyRewardEvent& event) {
        state = DailyRewardPolicy::RecordEvent(std::move(state), event).NextState;
    };
    for (const auto& entry : save.Economy().Entries())
        if (const auto source = save.Journals().DailySources.Find(entry->OperationId);
            source && source->Event.Day == day)
            record(source->Event);
    for (const auto task : claimed) {
        // The ledger does not record check-ins. But if the reward was claimed, the player has checked in.
        if (task == DailyRewardTaskId::CheckIn) record(Core::Application::DailyCheckIn(day));
        state = DailyRewardPolicy::Claim(std::move(state), day, task, ClaimOperationId(day, task)).NextState;
    }
    return state;
}

}  // namespace

std::string ClaimOperationId(const DailyRewardDay& day, DailyRewardTaskId taskId) {
    return std::string(ClaimPrefix) + day.Key + "." + Platform::EnumName(taskId);
}

std::string ClaimReason(const DailyRewardTasks& terms, DailyRewardTaskId taskId) {
    return terms.Id + "." + Platform::EnumName(taskId);
}

DailyContext PrepareDaily(const LedgerTransaction& save, const DailyRewardDay& day) {
    const auto& stored = save.Journals().DailyRewards;
    ValidateDailyCredits(stored.State.get(), save.Economy(), save.Configuration());
    using enum DailyRewardTransitionStatus;
    if (stored.State && stored.State->Day().LockedTimeZoneIdentity != day.LockedTimeZoneIdentity)
        return {stored.State, stored.Revision, TimeZoneMismatch};
    if (stored.State && stored.State->Day() == day) return {stored.State, stored.Revision, Unchanged};
    return {RebuildDay(save, day), stored.Revision, Applied};  // the save has no daily tasks, or those of another day
}

void ValidateDailyCredits(const DailyRewardState* state, const LedgerHistory& economy,
    const LedgerConfiguration& configuration, std::size_t firstEntry) {
    if (state)
        for (const auto& claim : state->Claims()) {
            const auto entry = economy.Find(claim->OperationId);
            RequireData(entry && claim->OperationId == ClaimOperationId(claim->Day, claim->TaskId),
                "Daily claim is missing its exact stable economy credit.");
            RequireData(RequireTerms(*entry, claim->TaskId, configuration)->Id == state->Terms().Id,
                "Daily claim was paid by the terms of another day.");
        }
    for (auto i = firstEntry; i < economy.Entries().Size(); ++i)
        if (const auto& entry = economy.Entries()[i]; entry.OperationId.starts_with(ClaimPrefix))
            ValidateClaimReceipt(entry, state, configuration);
}

}  // namespace Pelmora::Ledger::DailyRewards
