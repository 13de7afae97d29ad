/*
 * Shows that the player has to wait, for as long as a lease from Begin is held. Each frame of
 * waiting is announced through Gui::Await, but the ring is drawn only from
 * ShowWaitAfterMilliseconds on, so that it does not flash during short waits.
 */
#include "Pelmora.Bootstrap/Loading/OperationLoadingPresenter.h"

#include "Pelmora.Presentation/Pages/LoadingPageView.h"

namespace Pelmora::Bootstrap {

using Platform::World;

Core::Application::OperationWaitState::Lease OperationLoadingPresenter::Begin() {
    constexpr bool HasSystemDialog = false;
    return World::Current()
        .FindOrKeep<OperationLoadingPresenter>("Pelmora.OperationLoading")
        .state.Begin(HasSystemDialog);
}

void OperationLoadingPresenter::OnGui() {
    if (!state.IsWaiting()) return;
    Presentation::Gui::Await();
    if (const auto elapsed = state.ElapsedMilliseconds(); elapsed >= Presentation::ShowWaitAfterMilliseconds)
        Presentation::OperationLoadingView::Draw(Presentation::Canvas::OfScreen(Observe), elapsed);
}

}  // namespace Pelmora::Bootstrap
