#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Truck0.Domain/Gameplay/Truck0RamenRecipeFixture.h"
#include "Platform.Base/EnumNames.h"

namespace Pelmora::Truck0::Domain {

enum class NoodleStationState : std::int32_t { Locked, Empty, Cooking, Ready };

constexpr auto EnumMembers(NoodleStationState) {
    using enum NoodleStationState;
    return std::array{Platform::EnumMember{Locked, "Locked"}, Platform::EnumMember{Empty, "Empty"},
        Platform::EnumMember{Cooking, "Cooking"}, Platform::EnumMember{Ready, "Ready"}};
}

enum class TeaCupState : std::int32_t { Locked, Empty, Pouring, Full, Recovering };

constexpr auto EnumMembers(TeaCupState) {
    using enum TeaCupState;
    return std::array{Platform::EnumMember{Locked, "Locked"}, Platform::EnumMember{Empty, "Empty"},
        Platform::EnumMember{Pouring, "Pouring"}, Platform::EnumMember{Full, "Full"},
        Platform::EnumMember{Recovering, "Recovering"}};
}

// The plate on which the player assembles a ramen.
struct AssemblyPlateState {
    std::string BowlId;  // empty without a bowl
    bool HasBroth = false;
    bool HasNoodles = false;
    std::string SideId;                 // empty without a side
    std::vector<std::string> AddonIds;  // in alphabetical order

    bool HasBowl() const { return !BowlId.empty(); }
    bool HasSide() const { return !SideId.empty(); }
    bool IsComplete() const { return HasBowl() && HasBroth && HasNoodles; }
    bool IsEmpty() const { return !HasBowl() && !HasBroth && !HasNoodles && !HasSide() && AddonIds.empty(); }
    bool HasAddon(std::string_view id) const { return std::ranges::find(AddonIds, id) != AddonIds.end(); }
    void AddAddon(std::string id) { AddonIds.insert(std::ranges::lower_bound(AddonIds, id), std::move(id)); }
    // Returns the key of the recipe on the plate. An order that this plate fulfils has the same key.
    std::string CaptureRecipeCanonical() const {
        return Truck0RamenRecipeFixture::CaptureCanonical(BowlId, SideId, AddonIds);
    }
    void Clear() { *this = {}; }
};

}  // namespace Pelmora::Truck0::Domain
