/*
 * Ties a truck's rules to the session that runs them and hands out the session's events in
 * batches.
 */
#include "Pelmora.Core.Domain/Gameplay/TruckRun.h"

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"

namespace Pelmora::Core::Domain {

namespace {

RunProvenance ProvenanceOf(RunConfiguration configuration, std::uint64_t seed) {
    return {std::move(configuration.FixtureId), std::move(configuration.Fingerprint),
        std::string(DeterministicRandomStreamFactory::Version), seed};
}

}  // namespace

// The session gets a reference to the rules, so `rules` must stay declared before `session`: it is
// then created first and destroyed last.
TruckRun::TruckRun(RunSessionId sessionId, std::uint64_t seed, std::unique_ptr<ITruckRules> truckRules)
    : rules(std::move(truckRules)), session(std::move(sessionId), ProvenanceOf(rules->Configuration(), seed), *rules,
                                        DeterministicRandomStreamFactory::Shared()) {}

std::vector<RunEvent> TruckRun::DrainEvents() {
    const auto& events = session.Events();
    // Reads the old position and stores the new one in one step. With 5 events, 3 of them drained
    // before, this returns the last 2.
    const auto first = events.begin() + static_cast<std::ptrdiff_t>(std::exchange(drained, events.size()));
    return {first, events.end()};
}

}  // namespace Pelmora::Core::Domain
