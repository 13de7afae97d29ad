#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "Pelmora.Bootstrap/Player/PlayerServices.h"
#include "Pelmora.Core.Application/Commerce/GemToCoinExchangeWorkflow.h"
#include "Pelmora.Core.Application/DailyRewards/DailyRewardPageWorkflow.h"
#include "Pelmora.Core.Application/Reviews/NativeReviewAttempt.h"
#include "Pelmora.Research/Player/ResearchDailyLedger.h"
#include "Pelmora.Research/Player/ResearchPlayerSetup.h"

namespace Pelmora::Research {

// A whole player, to try things out that would cost somebody's save: the services of the game over a save on disk that
// lies in a folder of its own. Whoever is done with the player calls Dispose; until then the folder stays, also when the
// program has ended, and can be opened again.
class IsolatedResearchPlayer : public std::enable_shared_from_this<IsolatedResearchPlayer> {
public:
    using Pointer = std::shared_ptr<IsolatedResearchPlayer>;
    using Token = Platform::CancellationToken;

    // Makes the player, reads it back from the disk and compares. What fails leaves no folder behind.
    static Platform::Task<Pointer> PrepareAsync(ResearchPlayerSetup setup, Token token = {});
    // A player that was prepared earlier, with the same truck.
    static Pointer Open(
        const std::filesystem::path& root, const Core::Application::TruckContent& truck, bool canExchangeGems = false);

    const std::filesystem::path& Root() const { return folder->Root(); }

    // All that the game has for a player, but no online services.
    const std::shared_ptr<Bootstrap::PlayerServices> Services;
    const std::shared_ptr<const Core::Application::TruckProgressPersistenceService> Progress, FirstTruckProgress;

    // So far only tests use what follows, until Dispose.

    // The pages that may wait for an answer of the save. There is one of each, made on the first call.
    using OperationIds = std::function<std::string()>;
    std::shared_ptr<Core::Application::GemToCoinExchangeWorkflow> CreateExchangeWorkflow(OperationIds newOperationId);
    std::shared_ptr<Core::Application::DailyRewardPageWorkflow> CreateDailyRewardWorkflow(
        std::shared_ptr<Core::Application::IDailyRewardDaySource> days);

    // Makes the next daily claim fail, or with None lets it pass again. Only while the page of the daily rewards is
    // ready.
    void ArmDailyClaimSaveFault(ResearchDailySaveFault fault);
    ResearchDailySaveFault ArmedDailySaveFault() const { return dailyRewards->ClaimFault; }

    // The question for a review, asked by a phone of the caller's making.
    Platform::Task<Core::Application::NativeReviewOutcome> AttemptReviewAsync(
        std::shared_ptr<Core::Application::INativeReviewService> phone, Token token = {});
    std::shared_ptr<const Core::Application::NativeReviewAttemptPersistenceService> Reviews() const;

    // Deletes the player. Fails, and deletes nothing, while something is being saved or nobody knows whether it was.
    void Dispose();

private:
    static Pointer Open(
        std::shared_ptr<ResearchFolder> folder, const Core::Application::TruckContent& truck, bool canExchangeGems);
    IsolatedResearchPlayer(std::shared_ptr<ResearchFolder> folder, std::shared_ptr<ResearchSaveStore> save,
        const std::string& truckId, Ledger::LedgerOptions options);

    Platform::Task<> SetUpAsync(ResearchPlayerSetup setup, Token token);
    Platform::Task<> CompareAsync(ResearchPlayerSetup setup, Token token) const;
    // Whether anybody works with the save.
    bool IsBusy() const;

    std::shared_ptr<ResearchFolder> folder;
    std::shared_ptr<ResearchDailyLedger> dailyRewards;
    std::shared_ptr<Core::Application::GemToCoinExchangeWorkflow> exchangePage;
    std::shared_ptr<Core::Application::DailyRewardPageWorkflow> dailyPage;
    Platform::AsyncLock reviewing;
};

}  // namespace Pelmora::Research
