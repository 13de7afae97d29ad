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
    Core::Application::InterstitialSaveRecord Record;  // the journal as it is stored now

    bool HasNewReservation() const { return Status == Core::Domain::InterstitialTransitionStatus::Reserved; }
};

// The one ledger of the game, for all trucks: coins, gems, shop items and trucks change only here.
//
// Every change carries an id of its own. The same id again gets the recorded answer, and a change that was decided on
// an outdated revision is not made; neither writes anything. Refusals are recorded like successes, with no effect.
// Arguments are checked before anything is loaded.
//
// Each group below is a file of Deeds/, which also holds the rules for what the group leaves in a save: LedgerRules has
// one for each kind of entry, LedgerChecks one for each journal beside the ledger.
// Screens and pages do not see this class but the port that they need; one truck's is the TruckLedgerAdapter.
class EconomyLedger :
    public Core::Application::ITravelLedger,
    public Core::Application::IDailyRewardLedger,
    public Core::Application::IDailyRewardPageRecovery,
    public Core::Application::IFirstHomeGiftLedger,
    public Core::Application::IGemToCoinExchangeLedger {
    using Token = Platform::CancellationToken;
    using Commit = Platform::Task<LedgerCommitResult>;
    // The trusted day for which a deed counts among the daily tasks, and the place of a run. Both may be missing.
    using DailySource = std::optional<Core::Application::DailyRewardSourceContext>;
    using TravelSource = std::optional<Core::Domain::TravelRunContext>;

public:
    EconomyLedger(
        std::shared_ptr<Core::Application::ISaveRepository> repository, std::string installId, LedgerOptions options);

    // `look` may read more from the same save: one reading is enough for all that a scene begins with. It runs on a
    // worker thread and must own what it uses.
    using Look = std::function<void(const Core::Application::SaveGamePayloadDocument& save, std::int64_t revision)>;
    Platform::Task<LedgerSnapshot> LoadAsync(Look look, Token token = {});
    Platform::Task<LedgerSnapshot> LoadAsync(Token token = {}) {
        return LoadAsync([](auto&&...) {}, std::move(token));
    }

    // --- Purchases: items of the trucks' shops. One that raises the truck's stars counts for the daily tasks.
    Commit PurchaseAsync(std::string operationId, std::int64_t expectedLedgerRevision, std::string truckId,
        std::string itemId, std::string catalogFingerprint, DailySource dailySource = {}, Token token = {});

    // --- TruckUnlocks: new trucks.
    Commit UnlockTruckAsync(
        std::string operationId, std::int64_t expectedLedgerRevision, std::string truckId, Token token = {});

    // --- Settlements: finished runs. Coins and progress are saved together, and with them what the round counts for.
    Platform::Task<SettlementCommitResult> ApplySettlementAsync(std::string operationId,
        std::int64_t expectedProgressRevision, std::int64_t expectedLedgerRevision, std::string truckId,
        std::int32_t stars, std::int64_t totalCoins, DailySource dailySource = {}, TravelSource travelSource = {},
        Token token = {});

    // --- Credits: coins and gems that the player is given, for any reason that belongs to no other deed.
    Commit CreditAsync(std::string operationId, std::int64_t expectedLedgerRevision, TruckWalletCurrency currency,
        std::int64_t amount, std::string reason, Token token = {});

    // --- AdRounds: ads between rounds, and the reward for an ad after a round.
    // So far only tests use it.
    Platform::Task<Core::Application::InterstitialSaveRecord> LoadInterstitialAsync(Token token = {});
    Platform::Task<InterstitialLedgerResult> ReserveInterstitialAsync(
        std::string decisionId, std::string roundId, bool remoteEnabled, Token token = {});
    Platform::Task<InterstitialLedgerResult> ResolveInterstitialAsync(
        Core::Domain::InterstitialShowProof proof, Token token = {});
    // Closes what an interrupted game left open.
    Platform::Task<InterstitialLedgerResult> AbandonInterruptedInterstitialAsync(Token token = {});
    Commit CreditVerifiedPostGameRewardAsync(std::int64_t expectedLedgerRevision,
        Core::Application::VerifiedPostGameRewardProof proof, DailySource completionDay, Token token = {});
    // Pays the same without asking for an ad: only for development tools. Neither way pays after the other.
    Commit CreditRewardAsync(
        std::string settlementOperationId, std::int64_t expectedLedgerRevision, std::string truckId, Token token = {});

    // --- Travel: places to unlock and to drive to.
    Platform::Task<Core::Application::TravelLedgerSnapshot> LoadTravelAsync(Token token = {}) override;
    Platform::Task<Core::Application::TravelLedgerResult> UnlockTravelLocationAsync(std::string operationId,
        std::int64_t expectedTravelRevision, std::int64_t expectedLedgerRevision, std::int32_t locationIndex,
        std::string visitingTruckId = {}, Token token = {}) override;
    Platform::Task<Core::Application::TravelLedgerResult> VisitTravelLocationAsync(std::string operationId,
        std::int64_t expectedTravelRevision, std::string truckId, std::int32_t locationIndex,
        Token token = {}) override;
    Platform::Task<Core::Domain::TravelRunContext> CaptureTravelRunAsync(
        std::string truckId, std::string runId, Token token = {}) override;

    // --- DailyTasks: check-in, progress and gems of a trusted day.
    // The time zone in which the save's days are counted; none before the first one.
    Platform::Task<std::optional<std::string>> LoadDailyTimeZoneAsync(Token token = {});
    Platform::Task<Core::Application::DailyRewardLedgerSnapshot> LoadDailyRewardsAsync(
        Core::Application::DailyRewardDaySnapshot day, Token token = {}) override;
    Platform::Task<Core::Application::DailyRewardLedgerResult> RecordDailyRewardEventAsync(
        Core::Application::DailyRewardDaySnapshot day, Core::Domain::DailyRewardEvent value, Token token = {}) override;
    Platform::Task<Core::Application::DailyRewardLedgerResult> ClaimDailyRewardAsync(
        Core::Application::DailyRewardDaySnapshot day, Core::Domain::DailyRewardTaskId taskId,
        Token token = {}) override;
    Platform::Task<Core::Application::DailyPageRecoveryResult> ResolveDailyPageOperationAsync(
        Core::Domain::DailyRewardDay originalDay, std::optional<Core::Domain::DailyRewardTaskId> claimTask,
        std::int64_t minimumObservedSaveRevision, Token token = {}) override;

    // --- FirstHomeGift.
    Platform::Task<Core::Application::FirstHomeGiftLedgerSnapshot> LoadFirstHomeGiftAsync(Token token = {}) override;
    Platform::Task<Core::Application::FirstHomeGiftCommitResult> MarkGameplayEnteredAsync(Token token = {}) override;
    Platform::Task<Core::Application::FirstHomeGiftCommitResult> MarkFirstHomeGiftActuallyShownAsync(
        Token token = {}) override;
    Platform::Task<Core::Application::FirstHomeGiftCommitResult> ClaimFirstHomeGiftAsync(
        std::int64_t expectedGiftRevision, std::int64_t expectedLedgerRevision, Token token = {}) override;

    // --- Exchange: gems for coins.
    std::shared_ptr<const Core::Application::GemToCoinExchangePolicy> CurrentExchangePolicy() const override;
    Platform::Task<Core::Application::WalletSnapshot> LoadWalletAsync(Token token = {}) override;
    Platform::Task<Core::Application::CurrencyExchangeCommitResult> ExchangeGemsForCoinsAsync(std::string operationId,
        std::int64_t expectedLedgerRevision, std::int64_t gemAmount, std::string policyFingerprint,
        Token token = {}) override;

    // --- AdminAdjustments: what player support sets a player to.
    Platform::Task<> ApplyAdminAdjustmentAsync(Core::Application::CloudAdminAdjustment request, Token token = {});

    // --- PlayerParameters: what development tools set a player to.
    Platform::Task<PlayerParameterModuleSnapshot> LoadPlayerParameterModuleAsync(Token token = {});
    Platform::Task<PlayerParameterCommitResult> ApplyPlayerParameterModuleAsync(
        std::string operationId, std::int64_t expectedSaveGameRevision, PlayerParameterValues values, Token token = {});

    // --- DebugOwnership: the same for the items of one truck, which then has these and no others.
    Commit SetDebugPurchasedItemsAsync(std::string operationId, std::int64_t expectedLedgerRevision,
        std::string truckId, std::vector<std::string> purchasedItemIds, std::string catalogFingerprint,
        Token token = {});

private:
    std::shared_ptr<const LedgerContext> context;
};

}  // namespace Pelmora::Ledger
