/*
 * Times simulated players from end to end: one expert run each for truck0 and truck1 at level 99,
 * and a comparison over all levels of truck0 with a casual player.
 */
#include "Bench.h"
#include "Pelmora.Research/Runs/Comparison.h"
#include "Pelmora.Research/Trucks.h"

namespace Pelmora::Research {

namespace {

// Measures the simulated player that needs the most computing time. The trucks have all items.
const Bench::Case run("simulated-run", [] {
    const auto measure = [](const char* truckId, const char* name) {
        const auto& truck = Trucks::Require(truckId);
        const RunChoice choice{.Level = 99, .PurchasedItemIds = truck.Shop().ItemIds(), .PlayerId = "expert"};
        // Record is part of the timed work. Seconds times 1000 gives milliseconds: 0.004 s is
        // reported as 4 ms.
        Bench::Report(name, 1000 * Bench::Seconds([&] { truck.Play(choice).Record(); }, 50), "ms", 20);
    };
    measure("truck0", "simulated-ramen-run");
    measure("truck1", "simulated-ice-cream-run");
});

const Bench::Case levels("simulated-levels", [] {
    const auto& truck = Trucks::Require("truck0");
    Comparison comparison{truck, {}};
    // One row for each level from 1 to 99.
    for (std::int32_t level = 1; level <= 99; ++level)
        comparison.Rows.push_back({{.TruckId = truck.Id(), .Level = level, .PlayerId = "casual"}});
    Bench::Report("simulated-levels-100-times", Bench::Seconds([&] { comparison.Play(100); }, 1), "s", 60);
});

}  // namespace
}  // namespace Pelmora::Research
