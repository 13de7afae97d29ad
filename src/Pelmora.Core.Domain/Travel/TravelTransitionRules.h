#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "Pelmora.Core.Domain/Travel/TravelProgressState.h"
#include "Platform.Base/EnumNames.h"

namespace Pelmora::Core::Domain {

enum class TravelTransitionStatus {
    Applied,
    AlreadyApplied,
    AlreadyHere,
    LocationLocked,
    RunConflict,
    StaleRunContext,
    CatalogMismatch,
    CounterOverflow,
    Abandoned,
};

constexpr auto EnumMembers(TravelTransitionStatus) {
    using enum TravelTransitionStatus;
    return std::array{Platform::EnumMember{Applied, "Applied"}, Platform::EnumMember{AlreadyApplied, "AlreadyApplied"},
        Platform::EnumMember{AlreadyHere, "AlreadyHere"}, Platform::EnumMember{LocationLocked, "LocationLocked"},
        Platform::EnumMember{RunConflict, "RunConflict"}, Platform::EnumMember{StaleRunContext, "StaleRunContext"},
        Platform::EnumMember{CatalogMismatch, "CatalogMismatch"},
        Platform::EnumMember{CounterOverflow, "CounterOverflow"}, Platform::EnumMember{Abandoned, "Abandoned"}};
}

struct TravelTransition {
    TravelTransitionStatus Status;
    std::shared_ptr<const TravelProgressState> NextState;  // the old state if Status is not Applied
    std::shared_ptr<const TravelRunReceipt> Receipt = nullptr;  // the run that CompleteRound has recorded, or null
};

// The rules of travelling. The caller must check coins, owned trucks and stars. Each function returns a new state and
// does not change the old one. Pass the old state with std::move if you no longer need it: this saves a copy.
class TravelTransitionRules {
public:
    using State = std::shared_ptr<const TravelProgressState>;

    static State Start(std::shared_ptr<const TravelCatalog> catalog, bool sharedLocationDays);
    static State ShareLocationDays(State state);
    static TravelTransition UnlockLocation(State state, std::int32_t locationIndex);
    // For development tools: unlocks exactly these locations and deletes the progress at all others.
    static TravelTransition SetDebugUnlockedLocations(
        State state, std::span<const std::int32_t> unlockedLocationIndices);
    static TravelTransition Visit(State state, const std::string& truckId, std::int32_t locationIndex);

    // Returns the location and the calendar day for a run that starts now.
    static TravelRunContext CaptureRun(
        const TravelProgressState& state, const std::string& truckId, const std::string& runId);
    // Records a finished run. At a location, this adds one visit day. Refuses the run if another run has added a day
    // there since this run began.
    static TravelTransition CompleteRound(State state, const TravelRunContext& context);
    // So far only tests use it.
    static TravelTransition AbandonRound(State state, const TravelRunContext& context);
};

}  // namespace Pelmora::Core::Domain
