/*
 * Turns the events of a run into a workload report for its equipment. Capture lists one unit for
 * each cone maker and each soft-serve outlet of the loadout, then hands these units, the events
 * and Map to the shared projection. Map reads one event at a time and keeps no state. The ids of
 * the units have to equal the ids in the signals, which come from the events.
 */
#include "Pelmora.Truck1.Domain/Gameplay/Truck1EquipmentWorkloadProjection.h"

#include "Pelmora.Core.Domain/Gameplay/IndexedId.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Ids.h"

namespace Pelmora::Truck1::Domain::Truck1EquipmentWorkloadProjection {

using namespace Core::Domain;

EquipmentWorkloadReport Capture(
    const Truck1Loadout& truck, const RunEventList& events, std::int64_t observedUntilMilliseconds) {
    // A cone maker can bake more than the stock holds but takes nothing from it. An outlet needs a
    // cone to start, so only an outlet can meet an empty stock.
    constexpr bool ReportsOverflow = true, ReportsStockouts = true;
    std::vector<EquipmentWorkloadUnitDefinition> units;
    for (std::int32_t i = 0; i < truck.ConeMakerCount; ++i)
        units.emplace_back(
            IndexedId::Make(Truck1TargetIds::MakerPrefix, i), "cone-maker", ReportsOverflow, !ReportsStockouts);
    for (const auto& [flavorId, tier] : truck.Softserves)
        units.emplace_back(flavorId, "softserve-outlet", !ReportsOverflow, ReportsStockouts);
    // Map() returns what an event means for the equipment, such as "work started".
    return EquipmentWorkloadProjection::Capture(events, units, Map, observedUntilMilliseconds);
}

std::optional<EquipmentWorkloadSignal> Map(const RunEvent& event) {
    using enum EquipmentWorkloadSignalKind;
    static constexpr std::pair<std::string_view, EquipmentWorkloadSignalKind> signals[] = {
        {"truck1.cone.started", WorkStarted},
        {"truck1.softserve.started", WorkStarted},
        {"truck1.softserve.ready", WorkReady},
        {"truck1.cone.stored", WorkStored},
        {"truck1.cone.overflow", WorkOverflowed},
        {"truck1.softserve.unmatched", ProductTaken},
        {"truck1.softserve.discarded", ProductTaken},
    };
    for (const auto& [kind, signal] : signals)
        if (event.Kind == kind) return EquipmentWorkloadSignal(event.SubjectId, signal);
    // The subject of this event is the customer, so Data names the flavor that was taken.
    if (event.Kind == "truck1.softserve.delivered") return EquipmentWorkloadSignal(event.Data, ProductTaken);
    // A refused start emits no "started" event, so the reason must be read from the text of the
    // rejection. The semicolons around the kind make it match as a whole field, and the reason has
    // to be the last field.
    const bool foundNoCone = event.Kind == "command.rejected" &&
        event.Data.find(";kind=truck1.softserve.start;") != std::string::npos &&
        event.Data.ends_with(";reason=cone-stock-empty");
    if (foundNoCone) return EquipmentWorkloadSignal(event.SubjectId, StockoutRejected);
    return std::nullopt;
}

}  // namespace Pelmora::Truck1::Domain::Truck1EquipmentWorkloadProjection
