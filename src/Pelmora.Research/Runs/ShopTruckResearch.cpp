#include "Pelmora.Research/Runs/ShopTruckResearch.h"

#include "Pelmora.Research/Runs/RandomPurchases.h"

namespace Pelmora::Research {

using Core::Domain::RunSessionId;

BeginRun ShopTruckResearch::Begin(
    const std::string& sessionId, std::uint64_t seed, std::vector<std::string> items) const {
    return [this, id = RunSessionId(sessionId), seed, items = std::move(items)] { return Create(id, seed, items); };
}

std::vector<std::string> ShopTruckResearch::PurchasesAt(std::int32_t level) const {
    std::vector<std::string> items;
    for (const auto& itemId : catalog->ItemIds())
        if (catalog->RequirePurchase(itemId).AvailableAtLevel <= level) items.push_back(itemId);
    return items;
}

BeginRun ShopTruckResearch::AtLevel(std::int32_t level, std::uint64_t seed) const {
    return Begin("fuzz-level-" + std::to_string(level) + "-" + std::to_string(seed), seed, PurchasesAt(level));
}

BeginRun ShopTruckResearch::AtRandom(std::uint64_t seed, Core::Domain::IRandomSource& random) const {
    return Begin("fuzz-" + std::to_string(seed), seed, PurchaseAtRandom(*catalog, random));
}

// A record names its truck by a fingerprint alone: it is that of one of the levels.
std::unique_ptr<Core::Domain::TruckRun> ShopTruckResearch::Rebuild(const RunTrace& trace) const {
    const auto& recorded = trace.Provenance;
    for (std::int32_t level = 1; level <= 99; ++level) {
        auto run = Create(RunSessionId(trace.SessionId), recorded.RunSeed, PurchasesAt(level));
        const auto& truck = run->Session().Provenance();
        if (recorded.ConfigFixtureId != truck.ConfigFixtureId) return nullptr;
        if (recorded.ConfigFingerprint == truck.ConfigFingerprint) return run;
    }
    return nullptr;
}

}  // namespace Pelmora::Research
