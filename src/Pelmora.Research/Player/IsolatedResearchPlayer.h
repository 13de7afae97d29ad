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

// A player for experiments, with the game's services and a save in a temporary folder. The folder stays, even after the
// program ends, until the caller calls Dispose.
class IsolatedResearchPlayer : public std::enable_shared_from_this<IsolatedResearchPlayer> {
public:
    using Pointer = std::shared_ptr<IsolatedResearchPlayer>;
    using Token = Platform::CancellationToken;

    // Creates the player and checks that its save can be read back. If that fails, deletes the folder and throws.
    static Platform::Task<Pointer> PrepareAsync(ResearchPlayerSetup setup, Token token = {});
    // Loads the player that PrepareAsync has created in the folder `root`. Throws if that player has another truck.
    static Pointer Open(
        const std::filesystem::path& root, const Core::Application::TruckContent& truck, bool canExchangeGems = false);

    const std::filesystem::path& Root() const { return folder->Root(); }

    // The player's save and the objects that read and change it, as in a game without online services.
    const std::shared_ptr<Bootstrap::PlayerServices> Services;
    const std::shared_ptr<const Core::Application::TruckProgressPersistenceService> Progress, FirstTruckProgress;

    // So far only tests use the members from here to Reviews().

    using OperationIds = std::function<std::string()>;
    // These two functions create the logic of the exchange page and of the daily-reward page. Later calls return the
    // same object and ignore the argument.
    std::shared_ptr<Core::Application::GemToCoinExchangeWorkflow> CreateExchangeWorkflow(OperationIds newOperationId);
    std::shared_ptr<Core::Application::DailyRewardPageWorkflow> CreateDailyRewardWorkflow(
        std::shared_ptr<Core::Application::IDailyRewardDaySource> days);

    // Makes the next daily claim fail; `None` cancels that. Throws an InvalidOperationException unless the daily-reward
    // page is open and idle.
    void ArmDailyClaimSaveFault(ResearchDailySaveFault fault);
    ResearchDailySaveFault ArmedDailySaveFault() const { return dailyRewards->ClaimFault; }

    // Asks the player for a review, as the game does. `phone` replaces the real phone's review dialog.
    Platform::Task<Core::Application::NativeReviewOutcome> AttemptReviewAsync(
        std::shared_ptr<Core::Application::INativeReviewService> phone, Token token = {});
    std::shared_ptr<const Core::Application::NativeReviewAttemptPersistenceService> Reviews() const;

    // Deletes the player's folder. Throws and deletes nothing while the game is saving or asks the player to review the
    // game, or while the result of a daily claim or a gem exchange is unknown.
    void Dispose();

private:
    static Pointer Open(
        std::shared_ptr<ResearchFolder> folder, const Core::Application::TruckContent& truck, bool canExchangeGems);
    IsolatedResearchPlayer(std::shared_ptr<ResearchFolder> folder, std::shared_ptr<ResearchSaveStore> save,
        const std::string& truckId, Ledger::LedgerOptions options);

    Platform::Task<> SetUpAsync(ResearchPlayerSetup setup, Token token);
    Platform::Task<> CompareAsync(ResearchPlayerSetup setup, Token token) const;
    // Whether a save or a review request is running.
    bool IsBusy() const;

    std::shared_ptr<ResearchFolder> folder;
    std::shared_ptr<ResearchDailyLedger> dailyRewards;
    std::shared_ptr<Core::Application::GemToCoinExchangeWorkflow> exchangePage;
    std::shared_ptr<Core::Application::DailyRewardPageWorkflow> dailyPage;
    Platform::AsyncLock reviewing;
};

}  // namespace Pelmora::Research
