#pragma once

#include <cstdint>

namespace Pelmora::Core::Domain {

// The one-time gift that waits at home after the player's first run.
struct FirstHomeGiftState {
    bool GameplayEntered;
    bool ActuallyShown;
    bool Claimed;

    FirstHomeGiftState(bool gameplayEntered, bool actuallyShown, bool claimed);
    bool operator==(const FirstHomeGiftState&) const = default;

    bool CanClaim() const { return GameplayEntered && !Claimed; }
};

// Each step may be repeated; to pay the coins only once is the caller's duty.
namespace FirstHomeGiftPolicy {

inline constexpr std::int64_t RewardCoins = 800;  // whoever has claimed it has a save that says so: it stays

FirstHomeGiftState RecordGameplayEntry(const FirstHomeGiftState& state);
FirstHomeGiftState RecordActuallyShown(const FirstHomeGiftState& state);
FirstHomeGiftState Claim(const FirstHomeGiftState& state);

}  // namespace FirstHomeGiftPolicy

}  // namespace Pelmora::Core::Domain
