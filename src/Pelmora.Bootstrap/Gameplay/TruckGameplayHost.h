#pragma once

#include "Pelmora.Bootstrap/Loading/SceneHost.h"
#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"

namespace Pelmora::Bootstrap {

// The host of the gameplay scene, for every truck: gives the truck's screen what it needs, and draws the game's
// messages over it.
class TruckGameplayHost : public SceneHost {
public:
    TruckGameplayHost() : SceneHost("gameplay", PagesPlace::Truck, -100) {}

    void OnUpdate(double seconds) override;
    void OnGui() override;
    bool MayQuit() const override { return SceneHost::MayQuit() && (!screen || screen->MayQuit()); }

private:
    Platform::Task<bool> OpenAsync(PlayerState state) override;
    void Rehearse(Presentation::DrawObserver observe) override;
    void OnOpened() override;
    void OnFailed(std::exception_ptr) override;

    Platform::Task<> CatchUpAsync();

    Presentation::TruckGameplayScreen* screen = nullptr;
    std::string truckId;
    int saveReplacements = 0;  // how often the save had been replaced when the screen last read it
};

}  // namespace Pelmora::Bootstrap
