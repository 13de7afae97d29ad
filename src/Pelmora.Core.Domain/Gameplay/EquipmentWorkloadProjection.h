#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/RunReplayDigest.h"

namespace Pelmora::Core::Domain {

enum class EquipmentWorkloadPhase : std::int32_t { Idle, Working, Ready, Recovering };

// What an event means for a piece of equipment.
enum class EquipmentWorkloadSignalKind : std::int32_t {
    WorkStarted,
    WorkReady,
    WorkStored,
    WorkOverflowed,
    ProductTaken,
    ProductTakenForRecovery,
    RecoveryFinished,
    StockoutRejected,
};

struct EquipmentWorkloadUnitDefinition {
    std::string Id;
    std::string Kind;  // the truck's name for this sort of equipment
    bool ReportsOverflow;
    bool ReportsStockoutRejections;

    EquipmentWorkloadUnitDefinition(
        std::string id, std::string kind, bool reportsOverflow, bool reportsStockoutRejections);
};

struct EquipmentWorkloadSignal {
    std::string UnitId;
    EquipmentWorkloadSignalKind Kind;

    EquipmentWorkloadSignal(std::string unitId, EquipmentWorkloadSignalKind kind);
};

// How busy one piece of equipment was.
struct EquipmentUnitWorkload {
    std::string Id;
    std::string Kind;
    EquipmentWorkloadPhase PhaseAtObservation;
    std::int32_t StartedCount;
    std::int32_t CompletedCount;
    std::int32_t TakenCount;
    std::int32_t StoredCount;
    std::optional<std::int32_t> OverflowCount;          // only of equipment that can overflow
    std::optional<std::int32_t> StockoutRejectedCount;  // only of equipment that can run out of stock
    std::int64_t BusyMilliseconds;
    std::int64_t ReadyWaitMilliseconds;
    std::int64_t RecoveryMilliseconds;
    std::int32_t BusyPermille;
};

struct EquipmentWorkloadReport {
    std::vector<EquipmentUnitWorkload> Units;
    std::int64_t ObservedUntilMilliseconds;
    std::int64_t TotalBusyMilliseconds = 0;
    std::int64_t TotalReadyWaitMilliseconds = 0;
    std::int64_t TotalRecoveryMilliseconds = 0;
    std::int32_t TotalStartedCount = 0;
    std::int32_t TotalCompletedCount = 0;
    std::int32_t TotalTakenCount = 0;
    std::optional<std::int32_t> TotalOverflowCount;
    std::optional<std::int32_t> TotalStockoutRejectedCount;

    // So far only tests use it.
    const EquipmentUnitWorkload& RequireUnit(std::string_view id) const;
};

// Reads from a run's events how well a truck's equipment was used. The truck says which events mean what.
namespace EquipmentWorkloadProjection {

using EventMap = std::function<std::optional<EquipmentWorkloadSignal>(const RunEvent&)>;

EquipmentWorkloadReport Capture(const RunEventList& events,
    const std::vector<EquipmentWorkloadUnitDefinition>& unlockedUnits, const EventMap& mapEvent,
    std::int64_t observedUntilMilliseconds);

}  // namespace EquipmentWorkloadProjection
}  // namespace Pelmora::Core::Domain
