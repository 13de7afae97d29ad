/*
 * Turns the event list of a run into a workload report for the cooking equipment. Capture lists
 * the unlocked units and hands them, with the events, to the shared projection, which gets Map as
 * its translator from event kinds to workload signals.
 */
#include "Pelmora.Truck0.Domain/Gameplay/Truck0EquipmentWorkloadProjection.h"

#include "Pelmora.Core.Domain/Gameplay/IndexedId.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"

namespace Pelmora::Truck0::Domain::Truck0EquipmentWorkloadProjection {

using namespace Core::Domain;

EquipmentWorkloadReport Capture(
    const BaseRamenRunFixture& fixture, const RunEventList& events, std::int64_t observedUntilMilliseconds) {
    // Only unlocked equipment becomes a unit. With two unlocked stations, the ids are station-0
    // and station-1. Without a tea fixture, the cup count is 0 and no cup is listed.
    std::vector<EquipmentWorkloadUnitDefinition> units;
    for (std::int32_t i = 0; i < fixture.UnlockedNoodleStationCount(); ++i)
        units.emplace_back(IndexedId::Make(Truck0TargetIds::StationPrefix, i), "noodle-station");
    for (std::int32_t i = 0; i < (fixture.Tea() ? fixture.Tea()->UnlockedCupCount : 0); ++i)
        units.emplace_back(IndexedId::Make(Truck0TargetIds::TeaCupPrefix, i), "tea-cup");
    return EquipmentWorkloadProjection::Capture(events, units, Map, observedUntilMilliseconds);
}

std::optional<EquipmentWorkloadSignal> Map(const RunEvent& event) {
    using enum EquipmentWorkloadSignalKind;
    // A noodle station is free as soon as its product is taken, but a tea cup must first recover,
    // so only cups have a RecoveryFinished signal.
    static constexpr std::pair<std::string_view, EquipmentWorkloadSignalKind> signals[] = {
        {"noodle.cooking", WorkStarted},
        {"tea.cup-pouring", WorkStarted},
        {"noodle.ready", WorkReady},
        {"tea.cup-full", WorkReady},
        {"noodle.station-empty", ProductTaken},
        {"tea.cup-recovering", ProductTakenForRecovery},
        {"tea.cup-empty", RecoveryFinished},
    };
    for (const auto& [kind, signal] : signals)
        if (event.Kind == kind) return EquipmentWorkloadSignal(event.SubjectId, signal);
    // Events of other kinds say nothing about workload.
    return std::nullopt;
}

}  // namespace Pelmora::Truck0::Domain::Truck0EquipmentWorkloadProjection
