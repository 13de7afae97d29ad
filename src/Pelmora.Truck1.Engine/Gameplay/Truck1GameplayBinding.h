#pragma once

#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"
#include "Pelmora.Truck1.Engine/Gameplay/Truck1GameplayView.h"

namespace Pelmora::Truck1::Engine {

// The screen of the ice-cream truck.
class Truck1GameplayBinding final : public Presentation::TruckGameplayScreen {
public:
    static constexpr Presentation::PelmoraSfxCue Scoop{"Truck1/Audio/scoop"}, SlowCone{"Truck1/Audio/conemaker-4s"},
        FastCone{"Truck1/Audio/conemaker-3s"}, Softserve{"Truck1/Audio/softserve"};

    Truck1GameplayBinding(Presentation::TruckScreenHooks hooks, Presentation::IPelmoraSfxPlayer& player);

private:
    void ShowRun(const Core::Domain::TruckRun& next, const std::vector<std::string>& purchasedItemIds) override;
    void DrawKitchen(const Presentation::Canvas& screen) override { view->Draw(screen, Travel()); }
    void Discard() override;
    void OnRunEvent(const Core::Domain::RunEvent& event) override;

    void Press(std::string_view command, const std::string& target);

    const Domain::Truck1Run* run = nullptr;  // the screen's
    std::optional<Truck1GameplayView> view;  // of that run
};

}  // namespace Pelmora::Truck1::Engine
