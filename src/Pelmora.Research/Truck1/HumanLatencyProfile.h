#pragma once

#include <string>
#include <string_view>

#include "Pelmora.Research/Simulation/PlayerStrategy.h"
#include "Pelmora.Research/Simulation/SharedVisibleAbilityProfile.h"

namespace Pelmora::Research {

// A simulated player of the ice-cream truck.
struct HumanLatencyProfile {
    std::string Id;
    PlayerAbility Ability;
    std::int32_t ConeReserveTarget;        // how many cones they keep, those in the makers included
    std::string SharedAbilityFingerprint;  // of the ability that they have in common with others; empty for none
    PlayerStrategy Strategy;

    HumanLatencyProfile(std::string id, const PlayerAbility& ability, std::int32_t coneReserveTarget = 4,
        std::string sharedAbilityFingerprint = {}, const PlayerStrategy& strategy = {});
    static HumanLatencyProfile FastHuman() { return {"fast", {300, 400, 0, 0, 4}}; }
    static HumanLatencyProfile CentralHuman() { return {"central", {500, 600, 0, 0, 4}}; }
    static HumanLatencyProfile SlowHuman() { return {"slow", {800, 800, 0, 0, 4}}; }
    static HumanLatencyProfile CreateFromSharedAbility(const SharedVisibleAbilityProfile& ability,
        std::int32_t coneReserveTarget = 6, const PlayerStrategy& strategy = {});
    // The one with this id: "slow", for example, or "shared-typical-scheduled-v2". None for a stranger.
    static std::optional<HumanLatencyProfile> Find(std::string_view id);

    // So far only tests use it.
    std::string CaptureCanonical() const;
};

}  // namespace Pelmora::Research
