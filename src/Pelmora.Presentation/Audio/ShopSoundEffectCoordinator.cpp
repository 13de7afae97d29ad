/*
 * Plays the shop's sounds through the given player. Enter() starts a visit and forgets the last
 * thanked item, so the same item can be thanked again in the next visit.
 */
#include "Pelmora.Presentation/Audio/ShopSoundEffectCoordinator.h"

#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Presentation {

void ShopSoundEffectCoordinator::Enter() {
    Reset();
    player.Play(PelmoraSfxCue::ShopEnter);
}

void ShopSoundEffectCoordinator::SellerThankVisible(const std::string& itemId) {
    if (Platform::IsBlank(itemId)) throw Platform::ArgumentException("A purchased item ID is required.", "itemId");
    // Only the last item is remembered: the calls A, A, B, A play three sounds.
    if (itemId == thankedItem) return;
    thankedItem = itemId;
    player.Play(PelmoraSfxCue::SellerHappy);
}

void ShopSoundEffectCoordinator::Purchased(int previousStars, int currentStars) {
    if (currentStars > previousStars) Celebrate();
}

void ShopSoundEffectCoordinator::Celebrate() {
    player.Play(PelmoraSfxCue::Celebrate);
}

}  // namespace Pelmora::Presentation
