/*
 * Derives a run from the player's progress and starts it. Level, endless index and attempt give
 * the session id and the seed, while the level, the truck and the balance give the fixture. The
 * base class plays the run from these three. The truck is kept beside them and does not alter a
 * fixture that is already built.
 */
#include "Pelmora.Truck0.Application/Gameplay/Truck0GameplayController.h"

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"

namespace Pelmora::Truck0::Application {

using Core::Application::TruckProgressState;

namespace {

constexpr std::uint64_t FirstSeed = 42;

// Level 3, endless run 0 and attempt 2 give "truck0-runtime-level-3-endless-0-attempt-2-level-3".
Core::Domain::RunSessionId SessionIdAt(const TruckProgressState& progress) {
    const auto level = "level-" + std::to_string(progress.TruckLevel);
    return Core::Domain::RunSessionId("truck0-runtime-" + level + "-endless-" +
        std::to_string(progress.EndlessRunIndex) + "-attempt-" + std::to_string(progress.AttemptIndex) + "-" + level);
}

}  // namespace

// `owned` is copied into the last argument, not moved: FixtureAt reads it in the same call, and
// the order in which arguments are evaluated is not fixed.
Truck0GameplayController::Truck0GameplayController(const TruckProgressState& progress, Truck0ShopGameplayLoadout owned,
    const Truck0RuntimeBalanceConfiguration& balance)
    : Truck0GameplayController(
          SessionIdAt(progress), SeedAt(progress), FixtureAt(progress.TruckLevel, owned, balance), owned) {}

Truck0GameplayController::Truck0GameplayController(Core::Domain::RunSessionId sessionId, std::uint64_t seed,
    Domain::BaseRamenRunFixture fixture, Truck0ShopGameplayLoadout owned)
    : Domain::Truck0BaseRamenRun(std::move(sessionId), seed, std::move(fixture)), truck(std::move(owned)) {}

// Each number has its own multiplier, so exchanging, say, level and attempt changes the input to
// Mix. The casts come first so that the products wrap as unsigned values.
std::uint64_t Truck0GameplayController::SeedAt(const TruckProgressState& progress) {
    return Core::Domain::SplitMix64RandomSource::Mix(FirstSeed ^
        static_cast<std::uint64_t>(progress.EndlessRunIndex) * 0x94D049BB133111EB ^
        static_cast<std::uint64_t>(progress.AttemptIndex) * 0xBF58476D1CE4E5B9 ^
        static_cast<std::uint64_t>(progress.TruckLevel) * 0x9E3779B97F4A7C15);
}

Domain::BaseRamenRunFixture Truck0GameplayController::FixtureAt(std::int32_t level,
    const Truck0ShopGameplayLoadout& truck, const Truck0RuntimeBalanceConfiguration& balance, Truck0RunRules rules) {
    // Throwing for an unknown level is left to RequireLevel.
    auto fixture = balance.RequireLevel(level).CreateFixture(truck, rules);
    return level == 1 ? fixture.WithTutorialPatience() : fixture;
}

// Asks the fixture and not the level, so a research fixture with tutorial patience has tutorial
// steps too.
Domain::Truck0TutorialStep Truck0GameplayController::TutorialStep() const {
    return Rules().Fixture().UsesTutorialPatience() ? Domain::Truck0Tutorial::CurrentStep(Rules(), Session().Events())
                                                    : Domain::Truck0TutorialStep::Disabled;
}

}  // namespace Pelmora::Truck0::Application
