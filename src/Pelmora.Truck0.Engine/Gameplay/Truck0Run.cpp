#include "Pelmora.Truck0.Engine/Gameplay/Truck0Run.h"

namespace Pelmora::Truck0::Engine {

Presentation::TruckRunScore Truck0Run::Score() const {
    const auto& rules = Game().Rules();
    return {Game().Level(), rules.DeliveredIncomeCoins(), rules.Satisfaction(), rules.StarRating()};
}

Presentation::TruckRunIncome Truck0Run::Income() const {
    const auto& settlement = flow.Settlement().value();
    return {settlement.OrderIncomeCoins, settlement.CollectedTipCoins, settlement.StarRewardCoins, settlement.TotalCoins};
}

void Truck0Run::SetPaused(bool paused) {
    if (paused) flow.Gameplay()->Pause();
    else flow.Gameplay()->Resume();
}

}  // namespace Pelmora::Truck0::Engine
