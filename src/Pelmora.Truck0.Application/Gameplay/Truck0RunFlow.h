#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Persistence/TruckProgressState.h"
#include "Pelmora.Truck0.Application/Gameplay/Truck0GameplayController.h"

namespace Pelmora::Truck0::Application {

enum class Truck0RunFlowState : std::int32_t { Gameplay, Settlement, Shop, Home };

// Coins that a flow paid out; one operation pays once.
struct Truck0RunFlowPayment {
    std::string OperationId;
    std::string Kind;
    std::int32_t Coins;
};

// Strings the ramen truck's runs together: play, settle, perhaps shop or go home, and play on at the right level.
// Its own coins are for screens without a save; the player's are in the economy ledger.
class Truck0RunFlow {
public:
    using RuntimeBalancePtr = std::shared_ptr<const Truck0RuntimeBalanceConfiguration>;

    // The player's flow: all levels, with what the player has bought.
    static Truck0RunFlow CreatePersistent(std::int32_t level, std::uint64_t initialSeed,
        std::int64_t attemptIndex, std::int64_t endlessRunIndex, Truck0ShopGameplayLoadoutPtr gameplayLoadout,
        RuntimeBalancePtr runtimeBalance);

    // Flows for development. Those without a runtime balance have five levels.
    explicit Truck0RunFlow(std::int32_t level, std::uint64_t initialSeed = 42,
        bool mechanismGraybox = false, std::int64_t attemptIndex = 0);
    static Truck0RunFlow CreatePersistent(std::int32_t level, std::uint64_t initialSeed,
        std::int64_t attemptIndex, Truck0ShopGameplayLoadoutPtr gameplayLoadout);
    static Truck0RunFlow CreateResearchPersistent(std::int32_t level, std::uint64_t initialSeed,
        std::int64_t attemptIndex, std::int64_t endlessRunIndex, Truck0ShopGameplayLoadoutPtr gameplayLoadout,
        RuntimeBalancePtr runtimeBalance, Truck0ResearchFixtureTransform researchFixtureTransform);
    static Truck0RunFlow CreateRepresentativePlaytest(Truck0RepresentativePlaytestScenario scenario,
        std::uint64_t initialSeed);

    Truck0RunFlowState State() const { return state; }
    // The current run. The next one is another: whoever holds on to this keeps the old run.
    const std::shared_ptr<Truck0GameplayController>& Gameplay() const { return gameplay; }
    const std::optional<Core::Domain::RunSettlement>& Settlement() const {
        return gameplay->Rules().Settlement();
    }
    std::int32_t CurrentLevel() const { return place.Progress.TruckLevel; }
    std::int64_t AttemptIndex() const { return place.Progress.AttemptIndex; }
    std::int64_t EndlessRunIndex() const { return place.Progress.EndlessRunIndex; }
    std::int32_t RunNumber() const { return place.RunOrdinal + 1; }
    const Truck0ShopGameplayLoadoutPtr& OwnershipDrivenLoadout() const { return place.Loadout; }
    bool IsOwnershipDriven() const { return place.Loadout != nullptr; }
    bool IsRepresentativePlaytest() const { return source.Scenario.has_value(); }
    std::string RepresentativePlaytestLabel() const;

    std::int32_t WalletCoins() const { return walletCoins; }
    const std::vector<Truck0RunFlowPayment>& LedgerEntries() const { return ledgerEntries; }
    // The present run, once it is settled; empty before.
    std::string SettledSessionId() const { return Settlement() ? gameplay->SessionId() : ""; }
    bool RewardedClaimed() const;
    static std::string SettlementOperationId(std::string_view sessionId);
    static std::string RewardedOperationId(std::string_view sessionId);

    Core::Domain::CommandResult Dispatch(std::string kind, std::string targetId = {}, std::string data = {});
    void AdvanceBy(std::int64_t elapsedMilliseconds);

    // The player's way between run, settlement, shop and home. False: not from here, and nothing has changed.
    bool OpenShop();
    bool ReturnToSettlement();
    bool EnterHome();
    bool PlayFromHome(Truck0ShopGameplayLoadoutPtr nextLoadout = nullptr);
    bool StartNextRun();
    bool StartNextRun(Truck0ShopGameplayLoadoutPtr nextLoadout);

    // Development only.
    bool ApplyDebugRecipeUpgrade();
    bool CompleteFakeRewarded(std::string_view sessionId, std::string_view callbackId);

private:
    // Where all runs of a flow come from.
    struct RunSource {
        std::uint64_t InitialSeed = 0;
        std::optional<Truck0RepresentativePlaytestScenario> Scenario = std::nullopt;
        RuntimeBalancePtr RuntimeBalance = nullptr;
        Truck0ResearchFixtureTransform ResearchFixtureTransform = nullptr;
        bool TutorialLevelOne = false;

        std::int32_t LastLevel() const;
    };
    // Where the player stands: it decides the next run.
    struct RunPlace {
        Core::Application::TruckProgressState Progress;
        Truck0ShopGameplayLoadoutPtr Loadout = nullptr;
        std::int32_t RunOrdinal = 0;
    };

    Truck0RunFlow(RunSource source, RunPlace place, bool mechanismGraybox);
    static Truck0RunFlow CreateOwnershipDriven(RunSource source, std::int32_t level,
        std::int64_t attemptIndex, std::int64_t endlessRunIndex, Truck0ShopGameplayLoadoutPtr gameplayLoadout);

    Truck0GameplayController CreateRun(const RunPlace& at, bool mechanismGraybox) const;
    void Begin(RunPlace next);
    bool BeginNext(Truck0ShopGameplayLoadoutPtr nextLoadout);
    void SynchronizeSettlement();
    bool HasPaid(std::string_view operationId) const;
    bool TryCredit(std::string operationId, std::string kind, std::int32_t coins);

    RunSource source;
    RunPlace place;
    std::shared_ptr<Truck0GameplayController> gameplay;
    Truck0RunFlowState state = Truck0RunFlowState::Gameplay;
    Truck0RunFlowState shopReturnState = Truck0RunFlowState::Settlement;
    std::int32_t walletCoins = 0;
    std::vector<Truck0RunFlowPayment> ledgerEntries;
    bool debugRecipeUpgradeApplied = false;
};

}  // namespace Pelmora::Truck0::Application
