#pragma once

#include "Pelmora.Core.Application/Persistence/TruckProgressState.h"
#include "Pelmora.Truck0.Application/Configuration/Truck0RuntimeBalanceConfiguration.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopGameplayLoadout.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Tutorial.h"

namespace Pelmora::Truck0::Application {

// A run in the player's ramen truck.
class Truck0GameplayController final : public Domain::Truck0BaseRamenRun {
public:
    // Creates the player's next run. The same progress always gives the same run. At level 1, the run is the tutorial.
    Truck0GameplayController(const Core::Application::TruckProgressState& progress, Truck0ShopGameplayLoadout truck,
        const Truck0RuntimeBalanceConfiguration& balance);
    // Creates a run for research. `fixture` decides how the run goes, `truck` only what the screen shows.
    Truck0GameplayController(Core::Domain::RunSessionId sessionId, std::uint64_t seed,
        Domain::BaseRamenRunFixture fixture, Truck0ShopGameplayLoadout truck);

    // Returns the random seed of the next run for this progress.
    static std::uint64_t SeedAt(const Core::Application::TruckProgressState& progress);
    // Returns the plan of a run at this level: its customers, equipment, recipes and scoring.
    static Domain::BaseRamenRunFixture FixtureAt(std::int32_t level, const Truck0ShopGameplayLoadout& truck,
        const Truck0RuntimeBalanceConfiguration& balance, Truck0RunRules rules = Truck0RunRules::Current);

    const Truck0ShopGameplayLoadout& Truck() const { return truck; }
    Domain::Truck0TutorialStep TutorialStep() const;

private:
    const Truck0ShopGameplayLoadout truck;
};

}  // namespace Pelmora::Truck0::Application
