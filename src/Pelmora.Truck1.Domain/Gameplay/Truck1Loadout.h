#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "Pelmora.Core.Domain/Gameplay/ConservedTripletArrivalSequence.h"
#include "Pelmora.Core.Domain/Gameplay/OrderElementSalePriceTable.h"
#include "Pelmora.Core.Domain/Gameplay/RunMistakeLedger.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Recipe.h"

namespace Pelmora::Truck1::Domain {

enum class Truck1SmallDishOrderTier : std::int32_t { OneConeMaker, TwoConeMakers, UpgradedConeMakers };

constexpr auto EnumMembers(Truck1SmallDishOrderTier) {
    using enum Truck1SmallDishOrderTier;
    using Member = Platform::EnumMember<Truck1SmallDishOrderTier>;
    return std::array{Member{OneConeMaker, "OneConeMaker"}, Member{TwoConeMakers, "TwoConeMakers"},
        Member{UpgradedConeMakers, "UpgradedConeMakers"}};
}

enum class Truck1ArrivalTimingMode : std::int32_t { FixedInterval, ConservedTripletWave, RandomSizedWave };

// Each part of a random order has its own stream of random numbers. In older recorded runs, all parts share one stream.
// OrderRandomSampler explains "rejection" and "modulo".
enum class Truck1OrderRandomMode : std::int32_t { LegacySingleRejection, IndependentModulo };

// Which customers count as unserved at the end of a run: those who wait and, in older recorded runs, also those who are
// still walking in.
enum class Truck1RunEndAccountingMode : std::int32_t { LegacyWalkingAndWaiting, WaitingActiveOnly };

// The parts of the menu that the player owns: the id of each part, with its upgrade tier (0 or 1).
using Truck1Menu = std::map<std::string, std::int32_t, std::less<>>;

struct Truck1LoadoutFields {
    Truck1Menu Bowls{{"bowl0", 0}};  // the small bowl; "bowl1" is the big one
    Truck1Menu Mains{{"main0", 0}};  // "main0" to "main3": strawberry, matcha, vanilla and chocolate
    Truck1Menu Sides;  // "side0" to "side2": cherry, orange and cookie
    Truck1Menu Addons;  // "addon0" and "addon1": chocolate roll and dango
    Truck1Menu Softserves{{"softserve0", 0}};  // "softserve0" to "softserve2": vanilla, strawberry and ube
    std::int32_t ConeUpgrade = 0;  // the upgrade tier of the cone, which decides the price of a soft serve
    std::int32_t ConeMakerCount = 1;
    bool ConeMakersUpgraded = false;
    Core::Domain::OrderElementSalePriceTable Prices = ProductionPrices();

    std::int64_t CustomerPatienceMilliseconds = 15'000;
    std::int64_t ArrivalIntervalMilliseconds = 7500;  // mean interval between customers
    Truck1ArrivalTimingMode ArrivalTimingMode = Truck1ArrivalTimingMode::ConservedTripletWave;
    // Chance that a customer orders soft serve. If none, the chance depends on the number and tier of the cone makers.
    std::optional<std::int32_t> SoftserveOrderPermille;

    std::int32_t CompletedOrderBaseScoreUnits = 15;
    std::int32_t TimeoutScoreDebtUnits = 24;
    // A fixed hash that marks the two scores above as the game's own; empty for other scores, such as those of a study.
    std::string ProductionScoringSource;

    Truck1OrderRandomMode OrderRandomMode = Truck1OrderRandomMode::IndependentModulo;
    Truck1RunEndAccountingMode RunEndAccountingMode = Truck1RunEndAccountingMode::WaitingActiveOnly;
    Core::Domain::ProductLossDebtMode ProductLossDebtMode = Core::Domain::ProductLossDebtMode::TimeoutOnly;

    // Returns the sale prices of "bowl", "main", "side", "addon" and "softserve" in coins, for each upgrade tier.
    static Core::Domain::OrderElementSalePriceTable ProductionPrices();
};

// The complete setup of a run in the ice-cream truck. The constructor throws if a value is invalid.
struct Truck1Loadout : Truck1LoadoutFields {
    Truck1Loadout(Truck1LoadoutFields fields);

    Truck1SmallDishOrderTier SmallDishOrderTier() const;
    std::int64_t ConeCookingMilliseconds() const { return ConeMakersUpgraded ? 3000 : 4000; }
    std::int32_t RecipeRevenue(const Truck1Recipe& recipe) const;
    std::int32_t SoftserveRevenue() const { return Prices.Price("softserve", ConeUpgrade); }
    // Returns the random waves in which customers arrive; none if they arrive at fixed intervals.
    std::optional<Core::Domain::ConservedTripletArrivalSequence> ArrivalWaves() const;
    // Returns a text with every setting that could change the run.
    std::string Canonical() const;
};

}  // namespace Pelmora::Truck1::Domain
