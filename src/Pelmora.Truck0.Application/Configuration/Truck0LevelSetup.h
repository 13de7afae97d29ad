#pragma once

#include <cstdint>
#include <string_view>

#include "Pelmora.Truck0.Application/Configuration/Truck0ResolvedTimingProfile.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopGameplayLoadout.h"
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenRunFixture.h"

namespace Pelmora::Truck0::Application {

// The speed of the tea machine: today's, or the slower speed of two older game versions, to replay their runs.
enum class Truck0TeaTiming { Current, PreBR100526, PreD190 };

// How often customers arrive at a level, and how long they wait. The truck's decorations change both later.
struct Truck0LevelSetup {
    std::int32_t Level;
    Truck0ResolvedTimingProfile Timing;
    Domain::BaseRamenArrivalIntervalModel IntervalModel;
    std::int64_t MinimumIntervalMilliseconds;  // between two customers; with waves, within a wave
    std::int64_t MaximumIntervalMilliseconds;
    std::int64_t WaveBudgetMilliseconds = 0;  // time from one wave of three customers to the next; 0 without waves
    std::int64_t RecipeComponentPatienceBonusMilliseconds = 0;
    std::int64_t TeaPatienceBonusMilliseconds = 0;

    // Returns the plan of a run for a truck with these purchases. `scope` is a part of the plan's id:
    // "runtime-balance" in the game, "ownership-journey" in research.
    Domain::BaseRamenRunFixture CreateFixture(const Truck0ShopGameplayLoadout& loadout, std::string_view scope,
        Truck0TeaTiming teaTiming = Truck0TeaTiming::Current) const;
};

}  // namespace Pelmora::Truck0::Application
