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
    std::shared_ptr<const TravelProgressState> NextState;  // the given state unless Applied
    std::shared_ptr<const TravelRunReceipt> Receipt = nullptr;  // of a completed round
};

// How travelling goes on. A state is never changed under somebody who still holds it; one that its only owner moves
// in is extended in place, so that a long history is replayed without copies. Coins, ownership and stars are the
// caller's business.
class TravelTransitionRules {
public:
    using State = std::shared_ptr<const TravelProgressState>;

    static State Start(std::shared_ptr<const TravelCatalog> catalog, bool sharedLocationDays);
    static State ShareLocationDays(State state);
    static TravelTransition UnlockLocation(State state, std::int32_t locationIndex);
    // Replaces the whole set of unlocked locations and drops all progress elsewhere; for developers.
    static TravelTransition SetDebugUnlockedLocations(
        State state, std::span<const std::int32_t> unlockedLocationIndices);
    static TravelTransition Visit(State state, const std::string& truckId, std::int32_t locationIndex);

    // What a run that starts now is played with.
    static TravelRunContext CaptureRun(
        const TravelProgressState& state, const std::string& truckId, const std::string& runId);
    // Counts a settled run. Each visit day is counted once, and so is each run.
    static TravelTransition CompleteRound(State state, const TravelRunContext& context);
    // So far only tests use it.
    static TravelTransition AbandonRound(State state, const TravelRunContext& context);
};

}  // namespace Pelmora::Core::Domain
