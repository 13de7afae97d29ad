#pragma once

#include <string>

#include "Pelmora.Presentation/Audio/IPelmoraSfxPlayer.h"

namespace Pelmora::Presentation {

class ShopSoundEffectCoordinator {
public:
    explicit ShopSoundEffectCoordinator(IPelmoraSfxPlayer& player) : player(player) {}

    IPelmoraSfxPlayer& Player() const { return player; }

    void Enter();
    // Plays the seller's thanks once for each purchased item. May be called in every frame.
    void SellerThankVisible(const std::string& itemId);
    void Purchased(int previousStars, int currentStars);
    void Celebrate();
    void Reset() { thankedItem.clear(); }

private:
    IPelmoraSfxPlayer& player;
    std::string thankedItem;
};

}  // namespace Pelmora::Presentation
