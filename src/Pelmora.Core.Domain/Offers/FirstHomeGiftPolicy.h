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

// Functions that return the next state of the gift. They can be repeated: the caller must pay the coins only once.
namespace FirstHomeGiftPolicy {

FirstHomeGiftState RecordGameplayEntry(const FirstHomeGiftState& state);
FirstHomeGiftState RecordActuallyShown(const FirstHomeGiftState& state);
FirstHomeGiftState Claim(const FirstHomeGiftState& state);

}  // namespace FirstHomeGiftPolicy

}  // namespace Pelmora::Core::Domain
