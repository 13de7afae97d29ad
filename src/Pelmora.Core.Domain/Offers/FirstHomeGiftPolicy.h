#pragma once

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

FirstHomeGiftState RecordGameplayEntry(const FirstHomeGiftState& state);
FirstHomeGiftState RecordActuallyShown(const FirstHomeGiftState& state);
FirstHomeGiftState Claim(const FirstHomeGiftState& state);

}  // namespace FirstHomeGiftPolicy

}  // namespace Pelmora::Core::Domain
