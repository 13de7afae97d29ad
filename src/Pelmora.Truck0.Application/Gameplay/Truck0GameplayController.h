#pragma once

#include "Pelmora.Core.Application/Persistence/TruckProgressState.h"
#include "Pelmora.Truck0.Application/Configuration/Truck0RuntimeBalanceConfiguration.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopGameplayLoadout.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Tutorial.h"

namespace Pelmora::Truck0::Application {

// A ramen run on the truck of a player.
class Truck0GameplayController final : public Domain::Truck0BaseRamenRun {
public:
    // The run that follows on this progress: always the same one. The first level's teaches how to play.
    Truck0GameplayController(const Core::Application::TruckProgressState& progress, Truck0ShopGameplayLoadout truck,
        const Truck0RuntimeBalanceConfiguration& balance);
    // A run for a study, on a truck that looks like this.
    Truck0GameplayController(Core::Domain::RunSessionId sessionId, std::uint64_t seed,
        Domain::BaseRamenRunFixture fixture, Truck0ShopGameplayLoadout truck);

    // What the run on this progress is drawn from.
    static std::uint64_t SeedAt(const Core::Application::TruckProgressState& progress);
    // The customers of a level and all that the run depends on.
    static Domain::BaseRamenRunFixture FixtureAt(std::int32_t level, const Truck0ShopGameplayLoadout& truck,
        const Truck0RuntimeBalanceConfiguration& balance, Truck0RunRules rules = Truck0RunRules::Current);

    // What the player has bought.
    const Truck0ShopGameplayLoadout& Truck() const { return truck; }
    Domain::Truck0TutorialStep TutorialStep() const;

private:
    const Truck0ShopGameplayLoadout truck;
};

}  // namespace Pelmora::Truck0::Application
