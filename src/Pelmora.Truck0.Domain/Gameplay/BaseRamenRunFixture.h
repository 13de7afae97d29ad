#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/ArrivalCapacityPolicy.h"
#include "Pelmora.Core.Domain/Gameplay/RunMistakeLedger.h"
#include "Pelmora.Core.Domain/Gameplay/SharedRunScoringPolicy.h"
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenCustomerFixture.h"
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenDynamicArrivalFixture.h"
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenDynamicOrderFixture.h"
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenTeaFixture.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0RecipeLoadoutFixture.h"

namespace Pelmora::Truck0::Domain {

// The plan of a run: its customers (or how they arrive), equipment, recipes, prices and scoring. Despite the name, a
// fixture is not test data: the game itself uses it. Everything that could change a run also changes the fingerprint.
// Fixtures are immutable; the With... functions return changed copies.
class BaseRamenRunFixture {
public:
    static constexpr std::int64_t NoodleCookMilliseconds = 6000;
    // In nearly all runs, customers who were served or gave up react and then walk out for these times. The screen does
    // not use them: it shows the reaction for CustomerArrivalTimeline::ReactionVisibleMilliseconds.
    static constexpr std::int64_t UsualReactionMilliseconds = 250;
    static constexpr std::int64_t UsualWalkingOutMilliseconds = 250;
    // In the oldest recorded runs, a customer who found the queue full comes this long after a position is free.
    static constexpr std::int64_t UsualRefillDelayMilliseconds = 100;
    static constexpr std::int32_t MaximumNoodleStationCount = 4;
    static constexpr std::string_view SatisfactionModelVersion = "base-complexity-recoverable-debt.v3";
    static constexpr std::int32_t BaseRamenComponentCount = 3;
    static constexpr std::int32_t TeaComponentCount = 2;

    // A run with a fixed list of customers, for tests, demonstrations and recorded runs.
    BaseRamenRunFixture(std::string fixtureId, std::int32_t timeoutSatisfactionPenalty,
        std::int64_t reactionMilliseconds, std::int64_t walkingOutMilliseconds, std::int32_t unlockedNoodleStationCount,
        std::shared_ptr<const Truck0RecipeLoadoutFixture> recipeLoadout, std::optional<BaseRamenTeaFixture> tea,
        std::vector<BaseRamenCustomerFixture> customers);
    // A run with random customers who all order the basic ramen.
    BaseRamenRunFixture(std::string fixtureId, std::int32_t timeoutSatisfactionPenalty,
        std::int64_t reactionMilliseconds, std::int64_t walkingOutMilliseconds, std::int32_t unlockedNoodleStationCount,
        BaseRamenDynamicArrivalFixture dynamicArrival);
    // A run with random customers and random orders, as the game plays it.
    BaseRamenRunFixture(std::string fixtureId, std::int32_t timeoutSatisfactionPenalty,
        std::int64_t reactionMilliseconds, std::int64_t walkingOutMilliseconds, std::int32_t unlockedNoodleStationCount,
        BaseRamenDynamicArrivalFixture dynamicArrival, std::shared_ptr<const Truck0RecipeLoadoutFixture> recipeLoadout,
        BaseRamenTeaFixture tea, BaseRamenDynamicOrderFixture dynamicOrder);

    BaseRamenRunFixture WithTutorialPatience() const;
    BaseRamenRunFixture WithFullQueueArrivalMode(Core::Domain::FullQueueArrivalMode mode) const;
    BaseRamenRunFixture WithProductLossDebtMode(Core::Domain::ProductLossDebtMode mode) const;
    BaseRamenRunFixture WithResearchScoring(std::int32_t baseOrderScoreUnits, std::int32_t timeoutScoreDebtUnits) const;
    BaseRamenRunFixture WithProductionScoring(
        std::int32_t baseOrderScoreUnits, std::int32_t timeoutScoreDebtUnits, std::string sourceFingerprint) const;
    BaseRamenRunFixture WithRandomSizedWaves() const;

    const std::string& FixtureId() const { return fixtureId; }
    const std::string& Fingerprint() const { return fingerprint; }
    bool UsesTutorialPatience() const { return usesTutorialPatience; }
    std::int32_t TimeoutScoreDebtUnits() const { return timeoutScoreDebtUnits; }
    Core::Domain::ProductLossDebtMode ProductLossDebtMode() const { return productLossDebtMode; }
    Core::Domain::FullQueueArrivalMode FullQueueArrivalMode() const { return fullQueueArrivalMode; }
    std::int64_t ReactionMilliseconds() const { return reactionMilliseconds; }
    std::int64_t WalkingOutMilliseconds() const { return walkingOutMilliseconds; }
    std::int32_t UnlockedNoodleStationCount() const { return unlockedNoodleStationCount; }
    const std::optional<BaseRamenDynamicArrivalFixture>& DynamicArrival() const { return dynamicArrival; }
    const std::optional<BaseRamenDynamicOrderFixture>& DynamicOrder() const { return dynamicOrder; }
    const std::optional<BaseRamenTeaFixture>& Tea() const { return tea; }
    const std::shared_ptr<const Truck0RecipeLoadoutFixture>& RecipeLoadout() const { return recipeLoadout; }
    const std::vector<BaseRamenCustomerFixture>& Customers() const { return customers; }

    bool UsesDynamicArrival() const { return dynamicArrival.has_value(); }
    bool SupportsTea() const { return tea.has_value(); }
    bool SupportsRecipesTipsAndSettlement() const { return recipeLoadout != nullptr; }
    // Whether all customers have the same patience. If not, RunCustomerPatienceMilliseconds() throws.
    bool UsesRunPatienceSnapshot() const;
    std::int64_t RunCustomerPatienceMilliseconds() const;

    std::string CaptureCanonical() const;
    static std::int32_t CalculateOrderComponentCount(const BaseRamenCustomerFixture& customer);
    std::int32_t CalculateOrderScoreUnits(const BaseRamenCustomerFixture& customer) const;

private:
    BaseRamenRunFixture(std::string fixtureId, std::int32_t timeoutSatisfactionPenalty,
        std::int64_t reactionMilliseconds, std::int64_t walkingOutMilliseconds,
        std::int32_t unlockedNoodleStationCount);
    void TakeFingerprint();
    // Returns a copy that the function `change` has changed, with a new fingerprint.
    template <class Change>
    BaseRamenRunFixture Changed(Change change) const;

    std::string fixtureId;
    std::string fingerprint;
    std::int32_t baseOrderScoreUnits = Core::Domain::SharedRunScoringPolicy::BaseOrderScoreUnits;
    std::int32_t timeoutScoreDebtUnits = Core::Domain::SharedRunScoringPolicy::TimeoutScoreDebtUnits;
    std::string productionScoringSourceFingerprint;  // set only by WithProductionScoring
    bool usesTutorialPatience = false;
    Core::Domain::ProductLossDebtMode productLossDebtMode = Core::Domain::ProductLossDebtMode::LegacyPenalized;
    Core::Domain::FullQueueArrivalMode fullQueueArrivalMode =
        Core::Domain::FullQueueArrivalMode::RetainOneForLegacyReplay;
    std::int32_t timeoutSatisfactionPenalty;
    std::int64_t reactionMilliseconds;
    std::int64_t walkingOutMilliseconds;
    std::int32_t unlockedNoodleStationCount;
    std::optional<BaseRamenDynamicArrivalFixture> dynamicArrival;
    std::optional<BaseRamenDynamicOrderFixture> dynamicOrder;
    std::optional<BaseRamenTeaFixture> tea;
    std::shared_ptr<const Truck0RecipeLoadoutFixture> recipeLoadout;
    std::vector<BaseRamenCustomerFixture> customers;
};

}  // namespace Pelmora::Truck0::Domain
