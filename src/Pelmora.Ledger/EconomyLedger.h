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

// The player's coins, gems, items and trucks. Only this class changes them. All trucks share one ledger.
//
// Every transaction has an operation id. If a transaction is repeated with the same id, the ledger returns the recorded
// result and pays nothing. A purchase that is refused, for example for too few coins, is recorded, too.
//
// Each group of functions below has a file in Transactions/. The same file checks the group's data in saves.
//
// Trucks use TruckLedgerAdapter instead of this class.
class EconomyLedger :
    public Core::Application::ITravelLedger,
    public Core::Application::IDailyRewardLedger,
    public Core::Application::IDailyRewardPageRecovery,
    public Core::Application::IFirstHomeGiftLedger,
    public Core::Application::IGemToCoinExchangeLedger {
    using Token = Platform::CancellationToken;
    using Commit = Platform::Task<LedgerCommitResult>;
    // The day for which a run or purchase counts in the daily tasks; none if the server's date is unknown.
    using DailySource = std::optional<Core::Application::DailyRewardSourceContext>;
    // The run's location and visit day, as they were when the run started.
    using TravelSource = std::optional<Core::Domain::TravelRunContext>;

public:
    EconomyLedger(
        std::shared_ptr<Core::Application::ISaveRepository> repository, std::string installId, LedgerOptions options);

    // Reads more data in the same load, such as the player's settings. Runs on a worker thread: capture by value.
    using ReadMore = std::function<void(const Core::Application::SaveGamePayloadDocument& save, std::int64_t revision)>;
    Platform::Task<LedgerSnapshot> LoadAsync(ReadMore readMore, Token token = {});
    Platform::Task<LedgerSnapshot> LoadAsync(Token token = {}) {
        return LoadAsync([](auto&&...) {}, std::move(token));
    }

    // --- Purchases: the player buys items in the trucks' shops.
    Commit PurchaseAsync(std::string operationId, std::int64_t expectedLedgerRevision, std::string truckId,
        std::string itemId, std::string catalogFingerprint, DailySource dailySource = {}, Token token = {});

    // --- TruckUnlocks: the player buys new trucks.
    Commit UnlockTruckAsync(
        std::string operationId, std::int64_t expectedLedgerRevision, std::string truckId, Token token = {});

    // --- Settlements: the player gets the coins of a finished run, and perhaps the next level.
    Platform::Task<SettlementCommitResult> ApplySettlementAsync(std::string operationId,
        std::int64_t expectedProgressRevision, std::int64_t expectedLedgerRevision, std::string truckId,
        std::int32_t stars, std::int64_t totalCoins, DailySource dailySource = {}, TravelSource travelSource = {},
        Token token = {});

    // --- Credits: the player gets coins or gems, for example as a gift.
    Commit CreditAsync(std::string operationId, std::int64_t expectedLedgerRevision, TruckWalletCurrency currency,
        std::int64_t amount, std::string reason, Token token = {});

    // --- AdRounds: ads between runs, and the player's reward for watching an ad after a run.
    Platform::Task<InterstitialLedgerResult> ReserveInterstitialAsync(
        std::string decisionId, std::string roundId, bool remoteEnabled, Token token = {});
    Platform::Task<InterstitialLedgerResult> ResolveInterstitialAsync(
        Core::Domain::InterstitialShowProof proof, Token token = {});
    // So far only tests use it.
    Platform::Task<Core::Application::InterstitialSaveRecord> LoadInterstitialAsync(Token token = {});
    // Cancels an ad between runs whose outcome was never recorded, for example because the game was closed. Before this
    // call, ReserveInterstitialAsync refuses all new ads.
    Platform::Task<InterstitialLedgerResult> AbandonInterruptedInterstitialAsync(Token token = {});
    Commit CreditVerifiedPostGameRewardAsync(std::int64_t expectedLedgerRevision,
        Core::Application::VerifiedPostGameRewardProof proof, DailySource completionDay, Token token = {});
    // For development tools: pays the reward for watching an ad, but shows no ad. Each run pays this reward only once.
    Commit CreditRewardAsync(
        std::string settlementOperationId, std::int64_t expectedLedgerRevision, std::string truckId, Token token = {});

    // --- Travel: the player unlocks locations and sends trucks there.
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
    // The time zone of the player's daily tasks; none for a new player.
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
