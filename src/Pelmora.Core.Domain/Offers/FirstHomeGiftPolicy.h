#pragma once

namespace Pelmora::Core::Domain {

// The state of the one-time gift that the home page offers after the player's first run.
struct FirstHomeGiftState {
    bool GameplayEntered;
    bool ActuallyShown;
    bool Claimed;

    FirstHomeGiftState(bool gameplayEntered, bool actuallyShown, bool claimed);
    bool operator==(const FirstHomeGiftState&) const = default;

    bool CanClaim() const { return GameplayEntered && !Claimed; }
};

// Each function returns the next state of the gift. Claim also accepts a gift that was claimed before: the caller must
// not pay it again.
namespace FirstHomeGiftPolicy {

FirstHomeGiftState RecordGameplayEntry(const FirstHomeGiftState& state);
FirstHomeGiftState RecordActuallyShown(const FirstHomeGiftState& state);
FirstHomeGiftState Claim(const FirstHomeGiftState& state);

}  // namespace FirstHomeGiftPolicy

}  // namespace Pelmora::Core::Domain
