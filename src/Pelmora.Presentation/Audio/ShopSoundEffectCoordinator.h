#pragma once

#include <string>

#include "Pelmora.Presentation/Audio/IPelmoraSfxPlayer.h"

namespace Pelmora::Presentation {

// The sounds of a truck's shop.
class ShopSoundEffectCoordinator {
public:
    explicit ShopSoundEffectCoordinator(IPelmoraSfxPlayer& player) : player(player) {}

    IPelmoraSfxPlayer& Player() const { return player; }

    void Enter();
    // The seller is glad about each purchase once; may be told in every frame.
    void SellerThankVisible(const std::string& itemId);
    void Purchased(int previousStars, int currentStars);
    void Celebrate();
    void Reset() { thankedItem.clear(); }

private:
    IPelmoraSfxPlayer& player;
    std::string thankedItem;
};

}  // namespace Pelmora::Presentation
