/*
 * Moves the gift's state forward by building a new state from the given one, which stays
 * unchanged. A flag that is set stays set through these functions, and the constructor checks
 * every state they return.
 */
#include "Pelmora.Core.Domain/Offers/FirstHomeGiftPolicy.h"

#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Domain {

using namespace Platform;

FirstHomeGiftState::FirstHomeGiftState(bool gameplayEntered, bool actuallyShown, bool claimed)
    : GameplayEntered(gameplayEntered), ActuallyShown(actuallyShown), Claimed(claimed) {
    // A claim does not need the gift to have been shown: entered and claimed but not shown is a
    // valid state.
    if (!GameplayEntered && (ActuallyShown || Claimed))
        throw ArgumentException("A first-home gift requires an explicitly recorded gameplay entry.");
}

FirstHomeGiftState FirstHomeGiftPolicy::RecordGameplayEntry(const FirstHomeGiftState& state) {
    return {true, state.ActuallyShown, state.Claimed};
}

FirstHomeGiftState FirstHomeGiftPolicy::RecordActuallyShown(const FirstHomeGiftState& state) {
    if (!state.GameplayEntered) throw InvalidOperationException("The gift is not eligible for presentation.");
    return {true, true, state.Claimed};
}

FirstHomeGiftState FirstHomeGiftPolicy::Claim(const FirstHomeGiftState& state) {
    if (!state.GameplayEntered) throw InvalidOperationException("The gift is not eligible.");
    // A second claim returns a state equal to the first, so check CanClaim on the old state before
    // paying.
    return {true, state.ActuallyShown, true};
}

}  // namespace Pelmora::Core::Domain
