#include "Bench.h"
#include "Pelmora.Research/Simulation/Comparison.h"
#include "Pelmora.Research/Truck0/Truck0ResolvedLevelTable.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgentRegistry.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgentRunner.h"
#include "Pelmora.Research/Truck1/Truck1SimulationAgent.h"
#include "Pelmora.Truck1.Application/Shop/Truck1ShopGameplayResolver.h"

namespace Pelmora::Research {

namespace {

// The players who think most, on trucks with everything.
const Bench::Case run("simulated-run", [] {
    const std::string habits = "-human-v4-p7-a1000-e30-r10";
    const auto level = Truck0ResolvedLevelTable::CreateCandidateRow(99).CreateRepresentativeSimulationFixture();
    const auto ramenPlayer = Truck0SimulationAgentRegistry::Require("skilled" + habits);
    const auto playRamen = [&] {
        Truck0SimulationAgentRunner::RunOwnershipJourneyFixture(level, 99, ramenPlayer, 1).Record();
    };
    Bench::Report("simulated-ramen-run", 1000 * Bench::Seconds(playRamen, 50), "ms", 20);

    const auto catalog = Truck1::Application::Truck1ShopCatalog::CreateV1();
    const auto truck = Truck1::Application::Truck1ShopGameplayResolver::Resolve(*catalog, catalog->ItemIds());
    const auto iceCreamPlayer = HumanLatencyProfile::Find("shared-skilled" + habits).value();
    const auto playIceCream = [&] { Truck1SimulationAgent::RunWithHumanLatency(1, truck, iceCreamPlayer).Record(); };
    Bench::Report("simulated-ice-cream-run", 1000 * Bench::Seconds(playIceCream, 50), "ms", 20);
});

const Bench::Case levels("simulated-levels", [] {
    const auto play = [] { Comparison::OfRamenLevels({"typical"}, 100); };
    Bench::Report("simulated-levels-100-times", Bench::Seconds(play, 1), "s", 60);
});

}  // namespace
}  // namespace Pelmora::Research
