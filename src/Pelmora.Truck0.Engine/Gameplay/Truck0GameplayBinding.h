#pragma once

#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopCatalog.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0ReferenceGameplayView.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0Run.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0SoundEffectCoordinator.h"

namespace Pelmora::Truck0::Engine {

// The screen of the ramen truck.
class Truck0GameplayBinding final : public Presentation::TruckGameplayScreen {
public:
    Truck0GameplayBinding(std::shared_ptr<const Application::Truck0ShopCatalog> catalog,
        Application::Truck0GrayboxFlowController::RuntimeBalancePtr balance, Presentation::TruckScreenHooks hooks,
        Presentation::IPelmoraSfxPlayer& player = Presentation::PelmoraSfxPlayer::GetOrCreate());

private:
    std::unique_ptr<Presentation::ITruckRun> CreateRun(const Core::Application::TruckProgressState& progress,
        const std::vector<std::string>& purchasedItemIds) override;
    void DrawKitchen(const Presentation::Canvas& screen) override { view->Draw(screen, run->Game(), Travel()); }
    void Discard() override { Press(Truck0KitchenLayout::Discard); }
    void OnRunEvent(const Core::Domain::RunEvent& event) override;
    std::string ItemDescriptionKey(std::string_view itemId) const override;

    void Press(const Truck0Control& control);

    std::shared_ptr<const Application::Truck0ShopCatalog> catalog;
    Application::Truck0GrayboxFlowController::RuntimeBalancePtr balance;
    Truck0SoundEffectCoordinator kitchenSounds;
    const Truck0Run* run = nullptr;                      // of the screen
    std::optional<Truck0ReferenceGameplayView> view;  // of this run
};

}  // namespace Pelmora::Truck0::Engine
