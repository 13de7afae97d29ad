#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Truck0.Application/Shop/Truck0ShopGameplayLoadout.h"
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenRunFixture.h"

namespace Pelmora::Research {

// A proposed balance for one of the levels 1 to 5.
struct Truck0EarlyBalanceCandidate {
    std::string CandidateId;
    std::int32_t Level;
    std::int32_t NoodleStationCount;
    std::int64_t MainArrivalMeanMilliseconds;
    std::int64_t PatienceMilliseconds;
    std::int32_t TimeoutPenalty;

    Truck0EarlyBalanceCandidate(std::string candidateId, std::int32_t level, std::int32_t noodleStationCount,
        std::int64_t mainArrivalMeanMilliseconds, std::int64_t patienceMilliseconds, std::int32_t timeoutPenalty);

    // Returns the proposed balance for this level, 1 to 5.
    static Truck0EarlyBalanceCandidate OfLevel(std::int32_t level);

    // So far only tests use these two functions.
    std::string CaptureCanonical() const;
    std::string Fingerprint() const;

    // Returns the setup of a run in which the truck sells only basic ramen and tea.
    Truck0::Domain::BaseRamenRunFixture CreateFixture(std::int64_t firstArrivalAtMs = 0,
        const Truck0::Application::Truck0ShopGameplayModifiers& gameplayModifiers = {}) const;
    // Returns the setup of a run in which the truck sells all dishes that the player has bought.
    Truck0::Domain::BaseRamenRunFixture CreateFixture(
        std::int64_t firstArrivalAtMs, const Truck0::Application::Truck0ShopGameplayLoadout& gameplayLoadout) const;

private:
    Truck0::Domain::BaseRamenDynamicArrivalFixture CreateArrivals(std::int64_t firstArrivalAtMs,
        const Truck0::Application::Truck0ShopGameplayModifiers& modifiers,
        const Truck0::Domain::Truck0RecipeLoadoutFixture& recipes) const;
};

}  // namespace Pelmora::Research
