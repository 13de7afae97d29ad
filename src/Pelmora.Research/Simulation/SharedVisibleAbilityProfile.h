#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Research/Simulation/HumanBehaviorProfile.h"

namespace Pelmora::Research {

// How quick and how careful a simulated player is. Chances are so many in a thousand.
struct PlayerAbility {
    std::int64_t RecognitionMilliseconds;     // until they have understood an order
    std::int64_t ActionIntervalMilliseconds;  // from one thing that they do to the next
    std::int32_t ErrorPermille;
    std::int32_t AttentionInterruptionPermille;
    std::int32_t TipCollectThreshold;  // how many tips are in the jar before they empty it
    // Of using more than one noodle station or cone maker at all.
    std::int32_t AdditionalStationUtilizationPermille = 1000;

    // Itself; fails where no person is like that.
    const PlayerAbility& RequireHuman() const;
};

// An ability that players of different trucks have in common, so that they can be compared.
struct SharedVisibleAbilityProfile {
    static constexpr std::string_view Version = "shared-visible-ability.v1";

    std::string Id;
    PlayerAbility Ability;

    SharedVisibleAbilityProfile(std::string id, const PlayerAbility& ability);
    static SharedVisibleAbilityProfile Typical() { return {"typical", {250, 400, 30, 50, 3, 200}}; }
    static SharedVisibleAbilityProfile Skilled() { return {"skilled", {100, 150, 5, 10, 2}}; }

    // The habits of one person with this ability, who misreads a third as often as they press the wrong thing.
    HumanBehaviorProfile CreateHuman(std::uint64_t playerSeed, std::int32_t adoptionPermille) const;

    std::string CaptureCanonical() const;
    std::string Fingerprint() const;
};

}  // namespace Pelmora::Research
