#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Ads/InterstitialSaveCodec.h"
#include "Pelmora.Core.Application/Commerce/IGemToCoinExchangeLedger.h"
#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceContext.h"
#include "Pelmora.Core.Application/DailyRewards/IDailyRewardLedger.h"
#include "Pelmora.Core.Application/Offers/IFirstHomeGiftLedger.h"
#include "Pelmora.Core.Application/Persistence/ISaveRepository.h"
#include "Pelmora.Core.Application/Travel/ITravelLedger.h"
#include "Pelmora.Ledger/Journal/LedgerConfiguration.h"
#include "Pelmora.Ledger/LedgerSnapshot.h"

namespace Pelmora::Core::Application {
class CloudAdminAdjustment;
}

namespace Pelmora::Ledger {

struct LedgerContext;
struct PlayerParameterValues;
struct PlayerParameterModuleSnapshot;
struct PlayerParameterCommitResult;

struct InterstitialLedgerResult {
    Core::Domain::InterstitialTransitionStatus Status;
    Core::Application::InterstitialSaveRecord Record;  // the ad journal after the operation

    bool HasNewReservation() const { return Status == Core::Domain::InterstitialTransitionStatus::Reserved; }
};

// The ledger: the player's coins, gems, items and trucks. Only this class changes them. All trucks share one ledger.
//
// Every transaction has an operation id. If the id was used before, the caller gets the recorded result; if the
// expected revision is outdated, the transaction is refused. Neither writes anything. Other refusals, such as for too
// few coins, are recorded like successes, but change no balance. Arguments are checked before the save is loaded.
//
// Each group of functions below has a file in Transactions/. The file also checks the group's data in a save, with a
// function of LedgerRules for each kind of entry and a function of LedgerChecks for each other journal.
//
// Trucks use TruckLedgerAdapter instead of this class. The workflows in Pelmora.Core.Application use the interfaces
// that this class implements.
class EconomyLedger :
    public Core::Application::ITravelLedger,
    public Core::Application::IDailyRewardLedger,
    public Core::Application::IDailyRewardPageRecovery,
    public Core::Application::IFirstHomeGiftLedger,
    public Core::Application::IGemToCoinExchangeLedger {
    using Token = Platform::CancellationToken;
    using Commit = Platform::Task<LedgerCommitResult>;
    // The trusted day (from the server, not the computer's clock) on which a transaction counts for the daily tasks.
    using DailySource = std::optional<Core::Application::DailyRewardSourceContext>;
    // The location of a run and the state of its calendar, captured when the run started.
    using TravelSource = std::optional<Core::Domain::TravelRunContext>;

public:
    EconomyLedger(
        std::shared_ptr<Core::Application::ISaveRepository> repository, std::string installId, LedgerOptions options);

    // A function that reads other data from the save while LoadAsync has it open, so that a screen needs only one load.
    // It runs on a worker thread and must capture its variables by value.
    using Look = std::function<void(const Core::Application::SaveGamePayloadDocument& save, std::int64_t revision)>;
    Platform::Task<LedgerSnapshot> LoadAsync(Look look, Token token = {});
    Platform::Task<LedgerSnapshot> LoadAsync(Token token = {}) {
        return LoadAsync([](auto&&...) {}, std::move(token));
    }

    // --- Purchases: items of the trucks' shops. A purchase that raises the truck's stars counts for the daily tasks.
    Commit PurchaseAsync(std::string operationId, std::int64_t expectedLedgerRevision, std::string truckId,
        std::string itemId, std::string catalogFingerprint, DailySource dailySource = {}, Token token = {});

    // --- TruckUnlocks: purchases of new trucks.
    Commit UnlockTruckAsync(
        std::string operationId, std::int64_t expectedLedgerRevision, std::string truckId, Token token = {});

    // --- Settlements: finished runs. Saves coins and level, and counts the run for daily tasks, ads and visit days.
    Platform::Task<SettlementCommitResult> ApplySettlementAsync(std::string operationId,
        std::int64_t expectedProgressRevision, std::int64_t expectedLedgerRevision, std::string truckId,
        std::int32_t stars, std::int64_t totalCoins, DailySource dailySource = {}, TravelSource travelSource = {},
        Token token = {});

    // --- Credits: coins and gems that the player receives and that belong to no other group, such as gifts.
    Commit CreditAsync(std::string operationId, std::int64_t expectedLedgerRevision, TruckWalletCurrency currency,
        std::int64_t amount, std::string reason, Token token = {});

    // --- AdRounds: ads between runs, and the player's reward for watching an ad after a run.
    Platform::Task<InterstitialLedgerResult> ReserveInterstitialAsync(
        std::string decisionId, std::string roundId, bool remoteEnabled, Token token = {});
    Platform::Task<InterstitialLedgerResult> ResolveInterstitialAsync(
        Core::Domain::InterstitialShowProof proof, Token token = {});
    // So far only tests use it.
    Platform::Task<Core::Application::InterstitialSaveRecord> LoadInterstitialAsync(Token token = {});
    // Closes the ad that was due when the game was interrupted. Until then, no other ad can be reserved.
    Platform::Task<InterstitialLedgerResult> AbandonInterruptedInterstitialAsync(Token token = {});
    Commit CreditVerifiedPostGameRewardAsync(std::int64_t expectedLedgerRevision,
        Core::Application::VerifiedPostGameRewardProof proof, DailySource completionDay, Token token = {});
    // For development tools: pays the reward after a run without an ad. Each run pays only once, with or without an ad.
    Commit CreditRewardAsync(
        std::string settlementOperationId, std::int64_t expectedLedgerRevision, std::string truckId, Token token = {});

    // --- Travel: locations that the player unlocks and sends trucks to.
    Platform::Task<Core::Application::TravelLedgerSnapshot> LoadTravelAsync(Token token = {}) override;
    Platform::Task<Core::Application::TravelLedgerResult> UnlockTravelLocationAsync(std::string operationId,
        std::int64_t expectedTravelRevision, std::int64_t expectedLedgerRevision, std::int32_t locationIndex,
        std::string visitingTruckId = {}, Token token = {}) override;
    Platform::Task<Core::Application::TravelLedgerResult> VisitTravelLocationAsync(std::string operationId,
        std::int64_t expectedTravelRevision, std::string truckId, std::int32_t locationIndex,
        Token token = {}) override;
    Platform::Task<Core::Domain::TravelRunContext> CaptureTravelRunAsync(
        std::string truckId, std::string runId, Token token = {}) override;

    // --- DailyTasks: check-in, progress and rewards of the daily tasks.
    Platform::Task<Core::Application::DailyRewardLedgerSnapshot> LoadDailyRewardsAsync(
        Core::Application::DailyRewardDaySnapshot day, Token token = {}) override;
    // The time zone in which the days of the daily tasks begin; none before the player's first day.
    Platform::Task<std::optional<std::string>> LoadDailyTimeZoneAsync(Token token = {});
    Platform::Task<Core::Application::DailyRewardLedgerResult> RecordDailyRewardEventAsync(
        Core::Application::DailyRewardDaySnapshot day, Core::Domain::DailyRewardEvent value, Token token = {}) override;
    Platform::Task<Core::Application::DailyRewardLedgerResult> ClaimDailyRewardAsync(
        Core::Application::DailyRewardDaySnapshot day, Core::Domain::DailyRewardTaskId taskId,
        Token token = {}) override;
    Platform::Task<Core::Application::DailyPageRecoveryResult> ResolveDailyPageOperationAsync(
        Core::Domain::DailyRewardDay originalDay, std::optional<Core::Domain::DailyRewardTaskId> claimTask,
        std::int64_t minimumObservedSaveRevision, Token token = {}) override;

    // --- FirstHomeGift: the one-time gift after the player's first run.
    Platform::Task<Core::Application::FirstHomeGiftLedgerSnapshot> LoadFirstHomeGiftAsync(Token token = {}) override;
    Platform::Task<Core::Application::FirstHomeGiftCommitResult> MarkGameplayEnteredAsync(Token token = {}) override;
    Platform::Task<Core::Application::FirstHomeGiftCommitResult> MarkFirstHomeGiftActuallyShownAsync(
        Token token = {}) override;
    Platform::Task<Core::Application::FirstHomeGiftCommitResult> ClaimFirstHomeGiftAsync(
        std::int64_t expectedGiftRevision, std::int64_t expectedLedgerRevision, Token token = {}) override;

    // --- Exchange: the player pays gems and gets coins.
    std::shared_ptr<const Core::Application::GemToCoinExchangePolicy> CurrentExchangePolicy() const override;
    Platform::Task<Core::Application::WalletSnapshot> LoadWalletAsync(Token token = {}) override;
    Platform::Task<Core::Application::CurrencyExchangeCommitResult> ExchangeGemsForCoinsAsync(std::string operationId,
        std::int64_t expectedLedgerRevision, std::int64_t gemAmount, std::string policyFingerprint,
        Token token = {}) override;

    // --- AdminAdjustments: player support sets the player's coins, gems and truck levels.
    Platform::Task<> ApplyAdminAdjustmentAsync(Core::Application::CloudAdminAdjustment request, Token token = {});

    // --- PlayerParameters: development tools set the player's balances, trucks, levels, locations and items.
    Platform::Task<PlayerParameterModuleSnapshot> LoadPlayerParameterModuleAsync(Token token = {});
    Platform::Task<PlayerParameterCommitResult> ApplyPlayerParameterModuleAsync(
        std::string operationId, std::int64_t expectedSaveGameRevision, PlayerParameterValues values, Token token = {});

    // --- DebugOwnership: development tools replace all owned items of one truck.
    Commit SetDebugPurchasedItemsAsync(std::string operationId, std::int64_t expectedLedgerRevision,
        std::string truckId, std::vector<std::string> purchasedItemIds, std::string catalogFingerprint,
        Token token = {});

private:
    std::shared_ptr<const LedgerContext> context;
};

}  // namespace Pelmora::Ledger
