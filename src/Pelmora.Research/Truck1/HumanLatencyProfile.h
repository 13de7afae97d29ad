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
    std::int32_t ConeReserveTarget;  // cones that the player keeps in stock, including those in the makers
    std::string SharedAbilityFingerprint;  // hash of the profile that Ability comes from; empty if there is none
    PlayerStrategy Strategy;

    HumanLatencyProfile(std::string id, const PlayerAbility& ability, std::int32_t coneReserveTarget = 4,
        std::string sharedAbilityFingerprint = {}, const PlayerStrategy& strategy = {});
    static HumanLatencyProfile FastHuman() { return {"fast", {300, 400, 0, 0, 4}}; }
    static HumanLatencyProfile CentralHuman() { return {"central", {500, 600, 0, 0, 4}}; }
    static HumanLatencyProfile SlowHuman() { return {"slow", {800, 800, 0, 0, 4}}; }
    static HumanLatencyProfile CreateFromSharedAbility(const SharedVisibleAbilityProfile& ability,
        std::int32_t coneReserveTarget = 6, const PlayerStrategy& strategy = {});
    // Returns the player with an id such as "slow" or "shared-typical-scheduled-v2"; none if the id is unknown.
    static std::optional<HumanLatencyProfile> Find(std::string_view id);

    // Returns a text with all figures of the player.
    // So far only tests use it.
    std::string CaptureCanonical() const;
};

}  // namespace Pelmora::Research
