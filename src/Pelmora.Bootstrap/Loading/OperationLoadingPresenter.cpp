#include "Pelmora.Bootstrap/Loading/OperationLoadingPresenter.h"

#include "Pelmora.Presentation/Pages/LoadingPageView.h"

namespace Pelmora::Bootstrap {

using Platform::World;

Core::Application::OperationWaitState::Lease OperationLoadingPresenter::Begin(bool nativePresentation) {
    return World::Current().FindOrKeep<OperationLoadingPresenter>("Operation loading").state.Begin(nativePresentation);
}

void OperationLoadingPresenter::GiveWay() {
    if (auto* presenter = World::Current().Find<OperationLoadingPresenter>())
        presenter->state.NativePresentationTookFocus();
}

void OperationLoadingPresenter::TakeBack() {
    if (auto* presenter = World::Current().Find<OperationLoadingPresenter>())
        presenter->state.NativePresentationEnded();
}

void OperationLoadingPresenter::OnGui() {
    if (!state.IsWaiting()) return;
    Presentation::Gui::Await();
    if (const auto elapsed = state.ElapsedMilliseconds(); elapsed >= Presentation::PatienceMilliseconds)
        Presentation::OperationLoadingView::Draw(Presentation::Canvas::OfScreen(Observe), elapsed);
}

void OperationLoadingPresenter::OnFocus(bool focused) {
    if (!focused) state.NativePresentationTookFocus();
}

}  // namespace Pelmora::Bootstrap
