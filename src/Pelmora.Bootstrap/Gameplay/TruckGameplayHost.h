#pragma once

#include "Pelmora.Bootstrap/Loading/SceneLoadingPresenter.h"
#include "Pelmora.Bootstrap/Pages/GlobalPlayerPages.h"
#include "Pelmora.Bootstrap/QuitGuard.h"
#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"

namespace Pelmora::Bootstrap {

// The host of the gameplay scene, for every truck: opens the player's progress behind the loading page, gives the
// truck's screen what it needs, and draws the game's messages over it.
class TruckGameplayHost final
    : public Platform::Component, public QuitGuard, public std::enable_shared_from_this<TruckGameplayHost> {
public:
    TruckGameplayHost() : Component(-100) {}

    void OnStart() override;
    void OnUpdate(double seconds) override;
    void OnGui() override;
    void OnDestroy() override;
    bool MayQuit() const override { return !screen || screen->MayQuit(); }

private:
    static Platform::Task<> StartAsync(std::shared_ptr<TruckGameplayHost> self);

    Platform::CancellationSource lifetime;
    std::shared_ptr<SceneLoadingPresenter::Session> loading;
    std::shared_ptr<Presentation::IPelmoraMusicSession> music;
    std::unique_ptr<GlobalPlayerPages> pages;
    Presentation::TruckGameplayScreen* screen = nullptr;
};

}  // namespace Pelmora::Bootstrap
