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

// The kinds of events at a piece of equipment.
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
    std::string Kind;  // type of equipment, as the truck names it
    bool ReportsOverflow;
    bool ReportsStockoutRejections;

    EquipmentWorkloadUnitDefinition(
        std::string id, std::string kind, bool reportsOverflow = false, bool reportsStockoutRejections = false);
};

struct EquipmentWorkloadSignal {
    std::string UnitId;
    EquipmentWorkloadSignalKind Kind;

    EquipmentWorkloadSignal(std::string unitId, EquipmentWorkloadSignalKind kind);
};

// How busy one piece of equipment was during a run.
struct EquipmentUnitWorkload {
    std::string Id;
    std::string Kind;
    EquipmentWorkloadPhase PhaseAtObservation;
    std::int32_t StartedCount;
    std::int32_t CompletedCount;
    std::int32_t TakenCount;
    std::int32_t StoredCount;
    // Products lost because the stock was full; none for equipment that fills no stock.
    std::optional<std::int32_t> OverflowCount;
    // Presses refused because the stock was empty; none for equipment that needs no stock.
    std::optional<std::int32_t> StockoutRejectedCount;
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

// Calculates from a run's events how busy the truck's equipment was. Each truck supplies the meaning of its events.
namespace EquipmentWorkloadProjection {

using EventMap = std::function<std::optional<EquipmentWorkloadSignal>(const RunEvent&)>;

EquipmentWorkloadReport Capture(const RunEventList& events,
    const std::vector<EquipmentWorkloadUnitDefinition>& unlockedUnits, const EventMap& mapEvent,
    std::int64_t observedUntilMilliseconds);

}  // namespace EquipmentWorkloadProjection
}  // namespace Pelmora::Core::Domain
