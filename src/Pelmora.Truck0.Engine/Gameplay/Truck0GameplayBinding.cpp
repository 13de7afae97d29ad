#include "Pelmora.Truck0.Engine/Gameplay/Truck0GameplayBinding.h"

#include "Pelmora.Truck0.Engine/Truck0Description.h"

namespace Pelmora::Truck0::Engine {

Truck0GameplayBinding::Truck0GameplayBinding(
    Presentation::TruckScreenHooks hooks, Presentation::IPelmoraSfxPlayer& player)
    : TruckGameplayScreen(Truck0Description(), std::move(hooks), player), kitchenSounds(player) {}

void Truck0GameplayBinding::ShowRun(const Core::Domain::TruckRun& next, const std::vector<std::string>&) {
    run = &static_cast<const Application::Truck0GameplayController&>(next);
    view.emplace([this](const Truck0Control& control) { Press(control); });
}

void Truck0GameplayBinding::Press(const Truck0Control& control) {
    const auto& rules = run->Rules();
    const auto& tea = rules.Fixture().Tea();
    const auto perCup = tea ? tea->PerCupPourMilliseconds : 0;
    const auto pouring = Truck0SoundEffectCoordinator::TeaBatchMilliseconds(rules.TeaCups(), perCup);
    if (Send(control.Command, control.Target)) kitchenSounds.OnCommand(control.Command, pouring);
}

void Truck0GameplayBinding::OnRunEvent(const Core::Domain::RunEvent& event) {
    kitchenSounds.OnRunEvent(event.Kind);
    if (event.Kind == "plate.discarded" || event.Kind == "tea.discarded") ShowTrash();
    if (event.Kind == "tip-jar.reminder") view->RemindOfTips(event.OccurredAt.Milliseconds);
}

}  // namespace Pelmora::Truck0::Engine
