/*
 * Replays a run's events to measure how long each piece of equipment worked, held a ready product
 * or recovered, and how often each step happened. Capture makes one Accumulator per unlocked unit,
 * has mapEvent turn each event into a signal or nothing, and applies the signal to the unit it
 * names. The Accumulator moves through phases and adds the time spent in a phase when it leaves
 * it. Finish closes the last phase, and Capture sums the units into totals. Events that break the
 * order of time or phases throw, so no partial report is returned.
 */
#include "Pelmora.Core.Domain/Gameplay/EquipmentWorkloadProjection.h"

#include <algorithm>

#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain {

using Platform::ArgumentException;
using Platform::ArgumentOutOfRangeException;
using Platform::CheckedAdd;
using Platform::InvalidOperationException;
using Platform::RequireRange;
using enum EquipmentWorkloadPhase;
using Signal = EquipmentWorkloadSignalKind;

namespace {

void RequireId(const std::string& id, const char* parameterName) {
    if (id.empty()) throw ArgumentException("Equipment id is required.", parameterName);
}

// Adds up the figures of one piece of equipment, event by event.
class Accumulator {
public:
    explicit Accumulator(const EquipmentWorkloadUnitDefinition& definition)
        : reportsOverflow(definition.ReportsOverflow), reportsStockouts(definition.ReportsStockoutRejections) {
        unit.Id = definition.Id;
        unit.Kind = definition.Kind;
        // A count of 0 means that nothing has overflowed yet; a unit that does not report overflow
        // gets no count here. The same holds for stockouts.
        if (reportsOverflow) unit.OverflowCount = 0;
        if (reportsStockouts) unit.StockoutRejectedCount = 0;
    }

    const std::string& Id() const { return unit.Id; }

    // The usual cycle is Idle, Working, Ready and back to Idle, perhaps through Recovering. Work
    // started at 1000, ready at 4000 and taken at 6000 gives 3000 ms busy and 2000 ms of waiting.
    void Apply(Signal signal, std::int64_t now) {
        switch (signal) {
            case Signal::WorkStarted:
                Enter(Idle, Working, now);
                Increment(unit.StartedCount);
                return;
            case Signal::WorkReady:
                Enter(Working, Ready, now);
                Increment(unit.CompletedCount);
                return;
            case Signal::WorkStored:
                // Stored work leaves the equipment at once, so there is no Ready phase and no
                // waiting time.
                Enter(Working, Idle, now);
                Increment(unit.CompletedCount);
                Increment(unit.StoredCount);
                return;
            case Signal::WorkOverflowed:
                // Checked before the overflow setting, so that a signal in the wrong phase is
                // reported as an order error. Enter repeats the check.
                RequirePhase(Working);
                if (!reportsOverflow) throw InvalidOperationException("Overflow is not reported by " + unit.Id + ".");
                Enter(Working, Idle, now);
                Increment(unit.CompletedCount);
                // The constructor has set this count, because reportsOverflow is true here.
                Increment(*unit.OverflowCount);
                return;
            case Signal::ProductTaken:
                Enter(Ready, Idle, now);
                Increment(unit.TakenCount);
                return;
            // For example, a tea cup that was served and cannot be filled again at once.
            case Signal::ProductTakenForRecovery:
                Enter(Ready, Recovering, now);
                Increment(unit.TakenCount);
                return;
            case Signal::RecoveryFinished: Enter(Recovering, Idle, now); return;
            case Signal::StockoutRejected:
                if (!reportsStockouts) throw InvalidOperationException("Stockout is not reported by " + unit.Id + ".");
                // A refusal can come in any phase and neither ends it nor adds time.
                Increment(*unit.StockoutRejectedCount);
                return;
        }
        // Reached only by a value without a case above.
        throw ArgumentOutOfRangeException("kind");
    }

    // Ends the current phase, such as Working, at `observedUntil`. Returns how busy the equipment has been until then.
    EquipmentUnitWorkload Finish(std::int64_t observedUntil) {
        // A phase still open counts up to the end: work started at 8000 and observed until 10000
        // adds 2000 ms.
        AddPhaseTime(observedUntil);
        unit.PhaseAtObservation = phase;
        // Rounds down: 1000 busy of 3000 gives 333. Phases do not overlap, so the result is at
        // most 1000. An observation of length 0 would divide by zero.
        unit.BusyPermille =
            observedUntil == 0 ? 0 : static_cast<std::int32_t>(unit.BusyMilliseconds * 1000 / observedUntil);
        // Moves the figures out, so call Finish only once per accumulator and do not use it
        // afterwards.
        return std::move(unit);
    }

private:
    static void Increment(std::int32_t& count) { count = CheckedAdd(count, 1); }

    void RequirePhase(EquipmentWorkloadPhase required) const {
        if (phase != required)
            throw InvalidOperationException("Equipment workload event order is invalid for " + unit.Id + ".");
    }

    void Enter(EquipmentWorkloadPhase from, EquipmentWorkloadPhase to, std::int64_t now) {
        // The order matters: the check comes before any change, and the elapsed time must be added
        // while `phase` is still the old one.
        RequirePhase(from);
        AddPhaseTime(now);
        phase = to;
        phaseStartedAt = now;
    }

    // Adds the time since phaseStartedAt to the current phase; idle time is not recorded. Does not
    // move phaseStartedAt, which is left to Enter, so a second call would count the same time
    // again.
    void AddPhaseTime(std::int64_t now) {
        const auto elapsed = now - phaseStartedAt;
        if (elapsed < 0) throw InvalidOperationException("Equipment workload time went backwards.");
        if (phase == Working) unit.BusyMilliseconds = CheckedAdd(unit.BusyMilliseconds, elapsed);
        if (phase == Ready) unit.ReadyWaitMilliseconds = CheckedAdd(unit.ReadyWaitMilliseconds, elapsed);
        if (phase == Recovering) unit.RecoveryMilliseconds = CheckedAdd(unit.RecoveryMilliseconds, elapsed);
    }

    bool reportsOverflow;
    bool reportsStockouts;
    EquipmentUnitWorkload unit{};
    // Each unit starts idle at time 0, so its first phase signal must be WorkStarted.
    EquipmentWorkloadPhase phase = Idle;
    std::int64_t phaseStartedAt = 0;
};

void AddOptional(std::optional<std::int32_t>& total, const std::optional<std::int32_t>& count) {
    // Units without a count are skipped, and the total stays empty until one has a count. An empty
    // total with counts of 2 and 3 becomes 5.
    if (count) total = CheckedAdd(total.value_or(0), *count);
}

}  // namespace

EquipmentWorkloadUnitDefinition::EquipmentWorkloadUnitDefinition(
    std::string id, std::string kind, bool reportsOverflow, bool reportsStockoutRejections)
    : Id(std::move(id)), Kind(std::move(kind)), ReportsOverflow(reportsOverflow),
      ReportsStockoutRejections(reportsStockoutRejections) {
    // Checks the member, since the parameter has already been moved from.
    RequireId(Id, "id");
    if (Kind.empty()) throw ArgumentException("Equipment kind is required.", "kind");
}

EquipmentWorkloadSignal::EquipmentWorkloadSignal(std::string unitId, EquipmentWorkloadSignalKind kind)
    : UnitId(std::move(unitId)), Kind(kind) {
    RequireId(UnitId, "unitId");
}

const EquipmentUnitWorkload& EquipmentWorkloadReport::RequireUnit(std::string_view id) const {
    const auto found = std::ranges::find(Units, id, &EquipmentUnitWorkload::Id);
    if (found == Units.end()) throw ArgumentException("Equipment is not unlocked in this run.", "id");
    return *found;
}

EquipmentWorkloadReport EquipmentWorkloadProjection::Capture(const RunEventList& events,
    const std::vector<EquipmentWorkloadUnitDefinition>& unlockedUnits, const EventMap& mapEvent,
    std::int64_t observedUntilMilliseconds) {
    RequireRange(observedUntilMilliseconds, 0, RunProtocol::DurationMilliseconds, "observedUntilMilliseconds");

    std::vector<Accumulator> units;
    const auto find = [&](std::string_view id) { return std::ranges::find(units, id, &Accumulator::Id); };
    for (const auto& definition : unlockedUnits) {
        // With a duplicate id, `find` would return only the first unit, and the second would stay
        // at zero.
        if (find(definition.Id) != units.end())
            throw ArgumentException("Equipment ids must be unique.", "unlockedUnits");
        units.emplace_back(definition);
    }

    std::int64_t previous = 0;
    for (const auto& event : events) {
        const auto now = event.OccurredAt.Milliseconds;
        // Several events may share one time. The check comes before mapEvent, so it also covers
        // events that do not concern equipment.
        if (now < previous || now > observedUntilMilliseconds)
            throw ArgumentException("Run events must be ordered and within the observation window.", "events");
        previous = now;
        const auto signal = mapEvent(event);
        if (!signal) continue;
        const auto unit = find(signal->UnitId);
        if (unit == units.end()) throw ArgumentException("An event referenced locked or unknown equipment.", "events");
        unit->Apply(signal->Kind, now);
    }

    EquipmentWorkloadReport report{.ObservedUntilMilliseconds = observedUntilMilliseconds};
    for (auto& accumulator : units) {
        // Units keep the order of unlockedUnits. The reference is valid only until the next
        // emplace_back, so use it only within this pass of the loop.
        const auto& unit = report.Units.emplace_back(accumulator.Finish(observedUntilMilliseconds));
        // Units work side by side, so this total can be longer than the observed time.
        report.TotalBusyMilliseconds = CheckedAdd(report.TotalBusyMilliseconds, unit.BusyMilliseconds);
        report.TotalReadyWaitMilliseconds = CheckedAdd(report.TotalReadyWaitMilliseconds, unit.ReadyWaitMilliseconds);
        report.TotalRecoveryMilliseconds = CheckedAdd(report.TotalRecoveryMilliseconds, unit.RecoveryMilliseconds);
        report.TotalStartedCount = CheckedAdd(report.TotalStartedCount, unit.StartedCount);
        report.TotalCompletedCount = CheckedAdd(report.TotalCompletedCount, unit.CompletedCount);
        report.TotalTakenCount = CheckedAdd(report.TotalTakenCount, unit.TakenCount);
        AddOptional(report.TotalOverflowCount, unit.OverflowCount);
        AddOptional(report.TotalStockoutRejectedCount, unit.StockoutRejectedCount);
    }
    return report;
}

}  // namespace Pelmora::Core::Domain
