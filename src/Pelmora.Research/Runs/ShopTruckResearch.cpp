/*
 * Creates runs of a truck for research: new ones for a level and a seed, and one that fits a
 * recorded trace.
 */
#include "Pelmora.Research/Runs/ShopTruckResearch.h"

#include "Pelmora.Research/Runs/Purchases.h"

namespace Pelmora::Research {

using Core::Domain::RunSessionId;

BeginRun ShopTruckResearch::AtLevel(std::int32_t level, std::uint64_t seed) const {
    const RunSessionId id("fuzz-level-" + std::to_string(level) + "-" + std::to_string(seed));
    // The items are found once, here. The returned function uses the truck of this object at each
    // call, so the object must outlive it.
    return
        [this, id, seed, items = PurchasesAt(*truck.Content.Catalog, level)] { return truck.Create(id, seed, items); };
}

// A record names its truck by a fingerprint alone: it is that of one of the levels.
std::unique_ptr<Core::Domain::TruckRun> ShopTruckResearch::Rebuild(const RunTrace& trace) const {
    const auto& recorded = trace.Provenance;
    for (std::int32_t level = 1; level <= 99; ++level) {
        auto run =
            truck.Create(RunSessionId(trace.SessionId), recorded.RunSeed, PurchasesAt(*truck.Content.Catalog, level));
        const auto& played = run->Session().Provenance();
        // Another fixture id ends the search at once, while another fingerprint only leads on to
        // the next level.
        if (recorded.ConfigFixtureId != played.ConfigFixtureId) return nullptr;
        if (recorded.ConfigFingerprint == played.ConfigFingerprint) return run;
    }
    return nullptr;
}

}  // namespace Pelmora::Research
