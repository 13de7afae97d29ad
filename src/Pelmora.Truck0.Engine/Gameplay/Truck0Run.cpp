/*
 * Reads the score from the current game's rules and passes pausing and resuming on to its
 * controller.
 */
#include "Pelmora.Truck0.Engine/Gameplay/Truck0Run.h"

namespace Pelmora::Truck0::Engine {

Presentation::TruckRunScore Truck0Run::Score() const {
    const auto& rules = Game().Rules();
    return {Game().Level(), rules.DeliveredIncomeCoins(), rules.Satisfaction(), rules.StarRating()};
}

void Truck0Run::SetPaused(bool paused) {
    if (paused) flow.Gameplay()->Pause();
    else flow.Gameplay()->Resume();
}

}  // namespace Pelmora::Truck0::Engine
