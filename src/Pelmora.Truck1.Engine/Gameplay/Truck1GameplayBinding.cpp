#include "Pelmora.Truck1.Engine/Gameplay/Truck1GameplayBinding.h"

#include <algorithm>

#include "Pelmora.Truck1.Domain/Gameplay/Truck1Ids.h"
#include "Pelmora.Truck1.Engine/Truck1Description.h"

namespace Pelmora::Truck1::Engine {

using namespace Domain;
namespace Kinds = Domain::Truck1CommandKinds;

Truck1GameplayBinding::Truck1GameplayBinding(
    Presentation::TruckScreenHooks hooks, Presentation::IPelmoraSfxPlayer& player)
    : TruckGameplayScreen(Truck1Description(), std::move(hooks), player) {}

void Truck1GameplayBinding::ShowRun(
    const Core::Domain::TruckRun& next, const std::vector<std::string>& purchasedItemIds) {
    run = &static_cast<const Truck1Run&>(next);
    view.emplace(
        *run, purchasedItemIds, [this](const char* command, const std::string& target) { Press(command, target); });
}

void Truck1GameplayBinding::Press(std::string_view command, const std::string& target) {
    using Cue = Presentation::PelmoraSfxCue;
    if (!Send(std::string(command), target)) return;
    const auto& truck = run->Rules().Loadout();
    Sounds().Play(command == Kinds::CollectTipJar ? Cue::MoneyEarn : Cue::TapGame);
    if (command == Kinds::AddScoop) Sounds().Play(Scoop);
    if (command == Kinds::StartConeMaker)
        PlayFor(truck.ConeMakersUpgraded ? FastCone : SlowCone, truck.ConeCookingMilliseconds());
    if (command == Kinds::StartSoftserve) PlayFor(Softserve, Truck1GameplayRules::SoftserveMilliseconds);
}

// The bowl, or else a cone that is ready. Without either the lid only rattles.
void Truck1GameplayBinding::Discard() {
    if (run->Rules().Assembly().HasBowl()) return Press(Kinds::DiscardMainDish, Truck1TargetIds::Assembly);
    const auto& outlets = run->Rules().SoftserveOutlets();
    const auto ready = std::ranges::find_if(
        outlets, [](const auto& outlet) { return outlet.second.State == Truck1SoftserveState::Ready; });
    if (ready != outlets.end()) Press(Kinds::DiscardSoftserve, ready->first);
    else Sounds().Play(Presentation::PelmoraSfxCue::TapGame);
}

void Truck1GameplayBinding::OnRunEvent(const Core::Domain::RunEvent& event) {
    view->OnRunEvent(event);
    if (event.Kind.ends_with(".unmatched") || event.Kind.ends_with(".discarded")) ShowTrash();
}

}  // namespace Pelmora::Truck1::Engine
