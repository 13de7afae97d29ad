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

// How orders are drawn: each element from a stream of its own, or, in older runs, all from one.
enum class Truck1OrderRandomMode : std::int32_t { LegacySingleRejection, IndependentModulo };

// Who counts as unserved when the run ends: whoever waits or, in older runs, also whoever is still on the way.
enum class Truck1RunEndAccountingMode : std::int32_t { LegacyWalkingAndWaiting, WaitingActiveOnly };

// Parts of the menu that the player owns, by their ids, with the tier to which each has been raised: 0 or 1.
using Truck1Menu = std::map<std::string, std::int32_t, std::less<>>;

struct Truck1LoadoutFields {
    Truck1Menu Bowls{{"bowl0", 0}};  // the small one, and "bowl1"
    Truck1Menu Mains{{"main0", 0}};  // strawberry, then matcha, vanilla and chocolate
    Truck1Menu Sides;                // cherry, orange and cookie: "side0" to "side2"
    Truck1Menu Addons;               // chocolate roll and dango: "addon0" and "addon1"
    Truck1Menu Softserves{{"softserve0", 0}};  // vanilla, then strawberry and ube; their tier is the cone's
    std::int32_t ConeUpgrade = 0;
    std::int32_t ConeMakerCount = 1;
    bool ConeMakersUpgraded = false;
    Core::Domain::OrderElementSalePriceTable Prices = ProductionPrices();

    std::int64_t CustomerPatienceMilliseconds = 15'000;
    std::int64_t ArrivalIntervalMilliseconds = 7500;  // on average
    Truck1ArrivalTimingMode ArrivalTimingMode = Truck1ArrivalTimingMode::ConservedTripletWave;
    std::optional<std::int32_t> SoftserveOrderPermille;  // as the cone makers allow when there is none

    std::int32_t CompletedOrderBaseScoreUnits = 15;
    std::int32_t TimeoutScoreDebtUnits = 24;
    std::string ProductionScoringSource;  // the fingerprint of the review that both figures come from

    Truck1OrderRandomMode OrderRandomMode = Truck1OrderRandomMode::IndependentModulo;
    Truck1RunEndAccountingMode RunEndAccountingMode = Truck1RunEndAccountingMode::WaitingActiveOnly;
    Core::Domain::ProductLossDebtMode ProductLossDebtMode = Core::Domain::ProductLossDebtMode::TimeoutOnly;

    // Of "bowl", "main", "side", "addon" and "softserve", in coins.
    static Core::Domain::OrderElementSalePriceTable ProductionPrices();
};

// All that an ice-cream run is played with, checked when it is made.
struct Truck1Loadout : Truck1LoadoutFields {
    Truck1Loadout(Truck1LoadoutFields fields);

    Truck1SmallDishOrderTier SmallDishOrderTier() const;
    std::int64_t ConeCookingMilliseconds() const { return ConeMakersUpgraded ? 3000 : 4000; }
    std::int32_t RecipeRevenue(const Truck1Recipe& recipe) const;
    std::int32_t SoftserveRevenue() const { return Prices.Price("softserve", ConeUpgrade); }
    // None where customers come at fixed intervals.
    std::optional<Core::Domain::ConservedTripletArrivalSequence> ArrivalWaves() const;
    // Names everything that could change the run.
    std::string Canonical() const;
};

}  // namespace Pelmora::Truck1::Domain
