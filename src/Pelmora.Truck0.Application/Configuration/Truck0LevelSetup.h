#pragma once

#include <cstdint>
#include <string_view>

#include "Pelmora.Truck0.Application/Configuration/Truck0ResolvedTimingProfile.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopGameplayLoadout.h"
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenRunFixture.h"

namespace Pelmora::Truck0::Application {

// How fast tea is, now and when older runs were recorded.
enum class Truck0TeaTiming { Current, PreBR100526, PreD190 };

// How customers come at a level, before the truck's decorations change it.
struct Truck0LevelSetup {
    std::int32_t Level;
    Truck0ResolvedTimingProfile Timing;
    Domain::BaseRamenArrivalIntervalModel IntervalModel;
    std::int64_t MinimumIntervalMilliseconds;  // in waves, the bounds of the short intervals
    std::int64_t MaximumIntervalMilliseconds;
    std::int64_t WaveBudgetMilliseconds = 0;  // the time that three customers of a wave take up
    std::int64_t RecipeComponentPatienceBonusMilliseconds = 0;
    std::int64_t TeaPatienceBonusMilliseconds = 0;

    // The level's run for a truck with these purchases. What the game plays is "runtime-balance", what studies play
    // "ownership-journey".
    Domain::BaseRamenRunFixture CreateFixture(const Truck0ShopGameplayLoadout& loadout, std::string_view scope,
        Truck0TeaTiming teaTiming = Truck0TeaTiming::Current) const;
};

}  // namespace Pelmora::Truck0::Application
