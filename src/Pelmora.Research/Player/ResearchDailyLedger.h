#pragma once

#include <functional>
#include <memory>

#include "Pelmora.Core.Application/DailyRewards/IDailyRewardLedger.h"
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Research/Player/ResearchSaveStore.h"

namespace Pelmora::Research {

// The daily tasks of an IsolatedResearchPlayer, a player for experiments. Tests can make the next claim of a reward
// fail, and only that claim.
class ResearchDailyLedger final :
    public Core::Application::IDailyRewardLedger,
    public Core::Application::IDailyRewardPageRecovery {
    using Day = Core::Application::DailyRewardDaySnapshot;
    using Token = Platform::CancellationToken;
    using Result = Platform::Task<Core::Application::DailyRewardLedgerResult>;

public:
    // Opens the player's ledger once more; the first save through it fails in the given way.
    using OpenLedger = std::function<std::shared_ptr<Ledger::EconomyLedger>(ResearchDailySaveFault)>;

    ResearchDailyLedger(std::shared_ptr<Ledger::EconomyLedger> ledger, OpenLedger openFailing)
        : ledger(std::move(ledger)), openFailing(std::move(openFailing)) {}

    // How the next claim fails. Each claim resets this to None.
    ResearchDailySaveFault ClaimFault = ResearchDailySaveFault::None;

    Platform::Task<Core::Application::DailyRewardLedgerSnapshot> LoadDailyRewardsAsync(Day day, Token token) override {
        return ledger->LoadDailyRewardsAsync(std::move(day), std::move(token));
    }
    Result RecordDailyRewardEventAsync(Day day, Core::Domain::DailyRewardEvent value, Token token) override {
        return ledger->RecordDailyRewardEventAsync(std::move(day), std::move(value), std::move(token));
    }
    Result ClaimDailyRewardAsync(Day day, Core::Domain::DailyRewardTaskId taskId, Token token) override {
        const auto fault = std::exchange(ClaimFault, ResearchDailySaveFault::None);
        const auto claimed = fault == ResearchDailySaveFault::None ? ledger : openFailing(fault);
        return claimed->ClaimDailyRewardAsync(std::move(day), taskId, std::move(token));
    }
    Platform::Task<Core::Application::DailyPageRecoveryResult> ResolveDailyPageOperationAsync(
        Core::Domain::DailyRewardDay originalDay, std::optional<Core::Domain::DailyRewardTaskId> claimTask,
        std::int64_t minimumObservedSaveRevision, Token token) override {
        return ledger->ResolveDailyPageOperationAsync(
            std::move(originalDay), claimTask, minimumObservedSaveRevision, std::move(token));
    }

private:
    std::shared_ptr<Ledger::EconomyLedger> ledger;
    OpenLedger openFailing;
};

}  // namespace Pelmora::Research
