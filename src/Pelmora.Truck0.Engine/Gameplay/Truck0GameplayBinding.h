#pragma once

#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0GameplayView.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0SoundEffectCoordinator.h"

namespace Pelmora::Truck0::Engine {

// The screen of the ramen truck.
class Truck0GameplayBinding final : public Presentation::TruckGameplayScreen {
public:
    Truck0GameplayBinding(Presentation::TruckScreenHooks hooks, Presentation::IPelmoraSfxPlayer& player);

private:
    void ShowRun(const Core::Domain::TruckRun& next, const std::vector<std::string>& purchasedItemIds) override;
    void DrawKitchen(const Presentation::Canvas& screen) override { view->Draw(screen, *run, Travel()); }
    void Discard() override { Press(Truck0KitchenLayout::Discard); }
    void OnRunEvent(const Core::Domain::RunEvent& event) override;

    void Press(const Truck0Control& control);

    Truck0SoundEffectCoordinator kitchenSounds;
    const Application::Truck0GameplayController* run = nullptr;  // the screen's
    std::optional<Truck0GameplayView> view;                      // of that run
};

}  // namespace Pelmora::Truck0::Engine
