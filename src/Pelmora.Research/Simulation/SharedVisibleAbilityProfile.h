#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Research/Simulation/HumanBehaviorProfile.h"

namespace Pelmora::Research {

// How fast and how careful a simulated player is. "Permille" means a chance in 1000.
struct PlayerAbility {
    std::int64_t RecognitionMilliseconds;  // time to read and understand an order
    std::int64_t ActionIntervalMilliseconds;  // time from one press to the next
    std::int32_t ErrorPermille;
    std::int32_t AttentionInterruptionPermille;
    std::int32_t TipCollectThreshold;  // tips in the jar before the player collects them
    // Chance that the player uses more than one noodle station or cone maker during a run.
    std::int32_t AdditionalStationUtilizationPermille = 1000;

    // Throws an ArgumentOutOfRangeException if no person is that fast, slow or careless. Returns this ability.
    const PlayerAbility& RequireHuman() const;
};

// An ability that players of several trucks share, so that their results can be compared.
struct SharedVisibleAbilityProfile {
    static constexpr std::string_view Version = "shared-visible-ability.v1";

    std::string Id;
    PlayerAbility Ability;

    SharedVisibleAbilityProfile(std::string id, const PlayerAbility& ability);
    static SharedVisibleAbilityProfile Typical() { return {"typical", {250, 400, 30, 50, 3, 200}}; }
    static SharedVisibleAbilityProfile Skilled() { return {"skilled", {100, 150, 5, 10, 2}}; }

    // Returns the habits of one player with this ability. Misread orders are a third as frequent as wrong presses.
    HumanBehaviorProfile CreateHuman(std::uint64_t playerSeed, std::int32_t adoptionPermille) const;

    std::string CaptureCanonical() const;
    std::string Fingerprint() const;
};

}  // namespace Pelmora::Research
