#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Truck0.Application/Configuration/Truck0ResolvedTimingProfile.h"
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenRunFixture.h"

namespace Pelmora::Research {

// One level of the ramen truck for a typical player: the equipment owned by then, and how customers come and wait.
struct Truck0ResolvedLevelRow {
    std::int32_t Level;
    std::int32_t NoodleStationCount;
    std::int32_t TeaCupCount;
    std::int32_t TeaPermille;  // customers out of 1000 who also want tea
    std::int64_t MainArrivalMeanMilliseconds;
    std::int64_t WalkingInMilliseconds;
    std::int64_t PatienceMilliseconds;
    std::int32_t TimeoutPenalty;
    std::int32_t Bowl0Tier;
    std::optional<std::int32_t> Bowl1Tier;  // none while the second bowl is locked
    std::vector<std::string> UnlockedSideIds;
    std::vector<std::string> UnlockedAddonIds;

    Truck0ResolvedLevelRow(std::int32_t level, std::int32_t noodleStationCount, std::int32_t teaCupCount,
        std::int32_t teaPermille, std::int64_t mainArrivalMeanMilliseconds, std::int64_t walkingInMilliseconds,
        std::int64_t patienceMilliseconds, std::int32_t timeoutPenalty, std::int32_t bowl0Tier,
        std::optional<std::int32_t> bowl1Tier, std::vector<std::string> unlockedSideIds,
        std::vector<std::string> unlockedAddonIds);

    std::string CaptureCanonical() const;

    // Returns the dishes that this level sells, with fixed prices instead of the shop's.
    std::shared_ptr<const Truck0::Domain::Truck0RecipeLoadoutFixture> CreateRepresentativeLoadout() const;
    // These three functions return the setup of a run at this level. `fixtureId` names the setup in recorded runs.
    // `timing` replaces the times in this row.
    Truck0::Domain::BaseRamenRunFixture CreateRepresentativeSimulationFixture() const;
    Truck0::Domain::BaseRamenRunFixture CreateRepresentativeSimulationFixture(std::string fixtureId) const;
    Truck0::Domain::BaseRamenRunFixture CreateRepresentativeSimulationFixture(std::string fixtureId,
        const Truck0::Application::Truck0ResolvedTimingProfile& timing,
        std::int64_t recipeComponentPatienceBonusMilliseconds = 0, std::int64_t teaPatienceBonusMilliseconds = 0) const;
};

}  // namespace Pelmora::Research
