/*
 * Runs one level from start to end without a single command, then reports how many customers came,
 * timed out or were left over, with hashes of the setup and the outcome.
 */
#include "Pelmora.Research/Truck0/Truck0ResolvedLevelSimulationProbe.h"

#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"

namespace Pelmora::Research {

Truck0ResolvedLevelProbeResult Truck0ResolvedLevelSimulationProbe::Run(
    const Truck0ResolvedLevelRow& row, std::uint64_t seed) {
    Truck0::Domain::Truck0BaseRamenRun run(
        Core::Domain::RunSessionId("resolved-probe-level-" + std::to_string(row.Level) + "-" + std::to_string(seed)),
        seed, row.CreateRepresentativeSimulationFixture());
    // Must come before the counts are read, which describe the whole run.
    run.Session().AdvanceBy(Core::Domain::RunProtocol::DurationMilliseconds);
    const auto& rules = run.Rules();
    // The values follow the field order of the result; swapped counts would still compile.
    return {row.Level, seed, static_cast<std::int32_t>(rules.Customers().size()), rules.TimedOutOrderCount(),
        rules.RunEndUnresolvedCount(), rules.Fixture().Fingerprint(), run.Session().CreateReplayDigest().OutcomeHash};
}

}  // namespace Pelmora::Research
