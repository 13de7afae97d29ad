#pragma once

#include "Pelmora.Core.Application/Navigation/OperationWaitState.h"
#include "Pelmora.Presentation/Canvas/EngineUnscaledSessionClock.h"
#include "Pelmora.Presentation/Observation/GameplayDrawObservation.h"
#include "Platform.Engine/Scenes/World.h"

namespace Pelmora::Bootstrap {

// The ring that turns over everything while the player waits for the disk or for a service of the phone. It takes no
// presses: there may be a way back.
class OperationLoadingPresenter final : public Platform::Component {
public:
    OperationLoadingPresenter() : Component(-20000) {}

    // Waits until the lease ends. A native presentation has a screen of its own, which takes over from the ring.
    static Core::Application::OperationWaitState::Lease Begin(bool nativePresentation);
    // Such a screen is there.
    static void GiveWay();
    // It is gone again, though the service may still be at work.
    static void TakeBack();

    Presentation::DrawObserver Observe;

    void OnGui() override;
    void OnFocus(bool focused) override;

private:
    Presentation::EngineUnscaledSessionClock clock;
    Core::Application::OperationWaitState state{clock};
};

}  // namespace Pelmora::Bootstrap
