#include "Pelmora.Truck0.Engine/Gameplay/Truck0GameplayBinding.h"

#include "Platform.Engine/Resources/Resources.h"

#include "Pelmora.Truck0.Engine/Truck0Description.h"

namespace Pelmora::Truck0::Engine {

using namespace Application;

namespace {

const Truck0RuntimeBalanceConfiguration& Balance() {
    static const auto balance = [] {
        const auto text = Platform::Resources::LoadText("Truck0/Configuration/truck0-runtime-balance.v2");
        if (!text) throw Platform::InvalidDataException("The balance of the ramen truck is missing.");
        return Truck0RuntimeBalanceConfiguration::Parse(*text);
    }();
    return balance;
}

}  // namespace

Truck0GameplayBinding::Truck0GameplayBinding(
    Presentation::TruckScreenHooks hooks, Presentation::IPelmoraSfxPlayer& player)
    : TruckGameplayScreen(Truck0Description(), std::move(hooks), player), kitchenSounds(player) {}

std::unique_ptr<Core::Domain::TruckRun> Truck0GameplayBinding::CreateRun(
    const Core::Application::TruckProgressState& progress, const std::vector<std::string>& purchasedItemIds) {
    auto next = std::make_unique<Truck0GameplayController>(
        progress, Truck0ShopGameplayLoadout(*Truck0ShopCatalog::CreateV1(), purchasedItemIds), Balance());
    run = next.get();
    view.emplace([this](const Truck0Control& control) { Press(control); });
    return next;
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
