#pragma once

#include "Pelmora.Core.Application/Navigation/OperationWaitState.h"
#include "Pelmora.Presentation/Canvas/EngineUnscaledSessionClock.h"
#include "Pelmora.Presentation/Observation/GameplayDrawObservation.h"
#include "Platform.Engine/Scenes/World.h"

namespace Pelmora::Bootstrap {

// A spinning ring on top of every screen while the player waits for the disk or a service. It blocks no presses, so
// that the player can still go back.
class OperationLoadingPresenter final : public Platform::Component {
public:
    OperationLoadingPresenter() : Component(-20000) {}

    // Shows the ring until the returned lease is destroyed. The ring appears after 250 ms.
    static Core::Application::OperationWaitState::Lease Begin();

    Presentation::DrawObserver Observe;

    void OnGui() override;

private:
    Presentation::EngineUnscaledSessionClock clock;
    Core::Application::OperationWaitState state{clock};
};

}  // namespace Pelmora::Bootstrap
