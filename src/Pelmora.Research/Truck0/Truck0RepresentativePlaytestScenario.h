#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "Pelmora.Truck0.Application/Configuration/Truck0ResolvedTimingProfile.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopGameplayLoadout.h"
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenRunFixture.h"

namespace Pelmora::Research {

// How often customers come and how long they wait at a range of levels, as proposed for the game.
struct Truck0RepresentativePlaytestBand {
    std::string BandId;
    std::int32_t LevelStart;
    std::int32_t LevelEnd;
    std::string ArrivalModel;
    Truck0::Application::Truck0ResolvedTimingProfile Timing;
    std::int64_t RecipeComponentPatienceBonusMilliseconds;
    std::int64_t TeaPatienceBonusMilliseconds;
    std::int64_t MinimumIntervalMilliseconds;  // shortest time between two customers; 0 if ArrivalModel sets it
    std::int64_t MaximumIntervalMilliseconds;  // longest time between two customers; 0 if ArrivalModel sets it

    Truck0RepresentativePlaytestBand(std::string bandId, std::int32_t levelStart, std::int32_t levelEnd,
        std::string arrivalModel, const Truck0::Application::Truck0ResolvedTimingProfile& timing,
        std::int64_t recipeComponentPatienceBonusMilliseconds, std::int64_t teaPatienceBonusMilliseconds,
        std::int64_t minimumIntervalMilliseconds, std::int64_t maximumIntervalMilliseconds);
};

// A run that testers play to judge a proposed balance. The game itself never uses it.
struct Truck0RepresentativePlaytestScenario {
    std::int32_t Level;
    Truck0RepresentativePlaytestBand Band;
    std::shared_ptr<const Truck0::Application::Truck0ShopGameplayLoadout> GameplayLoadout;
    std::string CandidateFingerprint;
    std::string EvidenceHash;
    std::string Status;
    std::string PlaytestLabel;

    Truck0RepresentativePlaytestScenario(std::int32_t level, Truck0RepresentativePlaytestBand band,
        std::shared_ptr<const Truck0::Application::Truck0ShopGameplayLoadout> gameplayLoadout,
        std::string candidateFingerprint, std::string evidenceHash, std::string status, std::string playtestLabel);

    Truck0::Domain::BaseRamenRunFixture CreateFixture() const;
};

}  // namespace Pelmora::Research
