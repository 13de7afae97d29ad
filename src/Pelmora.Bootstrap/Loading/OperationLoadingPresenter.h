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

    // Waits until the lease ends.
    static Core::Application::OperationWaitState::Lease Begin();

    Presentation::DrawObserver Observe;

    void OnGui() override;

private:
    Presentation::EngineUnscaledSessionClock clock;
    Core::Application::OperationWaitState state{clock};
};

}  // namespace Pelmora::Bootstrap
