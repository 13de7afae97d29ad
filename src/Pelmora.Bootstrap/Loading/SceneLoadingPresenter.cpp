#include "Pelmora.Bootstrap/Loading/SceneLoadingPresenter.h"

#include <algorithm>
#include <functional>

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Core.Application/Navigation/LoadingIllustrationSelection.h"
#include "Pelmora.Presentation/Canvas/AssetWarmup.h"
#include "Pelmora.Presentation/Canvas/BackButton.h"
#include "Pelmora.Presentation/Pages/LoadingPageView.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Base/Text.h"
#include "Platform.Engine/Graphics/Painter.h"

namespace Pelmora::Bootstrap {

namespace AssetWarmup = Presentation::AssetWarmup;
using Platform::Task;
using Platform::World;

SceneLoadingPresenter::Session::Session()
    : illustrations(
          Core::Application::LoadingIllustrationSelection::Create(std::hash<std::string>()(Platform::NewGuid()))) {}

Task<> SceneLoadingPresenter::Session::CompleteAsync(std::vector<std::string> pictures) {
    co_await AssetWarmup::PrepareTextures(std::move(pictures));
    co_await FinishAsync();
    AssetWarmup::PrepareInteractions(Fleet::Trucks());
}

Task<> SceneLoadingPresenter::Session::FinishAsync(bool failed) {
    // A loading page that has appeared after the usual 250 ms stays for at least 300 ms, so that it does not flash. At
    // the start of the game, the page appears earlier and can close at once.
    if (appearedAfter >= Presentation::ShowWaitAfterMilliseconds) {
        if (!failed) {
            progress.ReportProgress(1);
            progress.SnapToTarget();
        }
        const auto seenUntil = appearedAfter + MinimumVisibleMilliseconds;
        co_await Platform::MainQueue::Delay(
            std::chrono::milliseconds(std::max(FullBarMilliseconds, seenUntil - clock.Now().Milliseconds)));
    }
    // If End was called meanwhile, the caller must not go on.
    if (!visible && !failed) throw Platform::OperationCanceledException("The loading owner has ended.");
    visible = false;
}

void SceneLoadingPresenter::Session::Draw() {
    const auto waited = clock.Now().Milliseconds;
    const bool isInput = Presentation::Gui::Current().IsInput();
    if (!isInput) {
        // Without this call, all buttons of the next page would ignore presses for 0.5 seconds.
        Presentation::Gui::Await();
        // At first, the window keeps its last picture, if there is one.
        if (waited < Presentation::ShowWaitAfterMilliseconds && Platform::Painter::KeepFrame()) return;
        if (appearedAfter < 0) appearedAfter = waited;
    }
    if (appearedAfter >= 0) {
        const auto screen = Presentation::Canvas::OfScreen();
        Presentation::LoadingPageView::Draw(screen, illustrations, progress.Value(), waited);
        if (GoBack && Presentation::BackButton(screen, "loading.back")) GoBack();
    }
    if (isInput) Presentation::Gui::Use();  // so no press reaches the page below
}

SceneLoadingPresenter& SceneLoadingPresenter::Current() {
    return World::Current().FindOrKeep<SceneLoadingPresenter>("Scene loading");
}

std::shared_ptr<SceneLoadingPresenter::Session> SceneLoadingPresenter::BeginInitialization() {
    auto& session = Current().session;
    if (!session || !session->IsVisible()) session = std::make_shared<Session>();
    return session;
}

bool SceneLoadingPresenter::IsPageSeen() {
    const auto& session = Current().session;
    return session && session->IsVisible() && session->appearedAfter >= 0;
}

void SceneLoadingPresenter::LoadScene(std::string scene, SceneRequest request) {
    if (Current().isLoadingScene) return;
    Current().isLoadingScene = true;
    Platform::Forget(LoadSceneAsync(std::move(scene), std::move(request)), "scene loading");
}

void SceneLoadingPresenter::LoadHome(std::string notice) {
    if (Current().isLoadingScene) Current().homeNotice = std::move(notice);
    else LoadScene(Scenes::Home, {.Notice = std::move(notice)});
}

Task<> SceneLoadingPresenter::LoadSceneAsync(std::string scene, SceneRequest request) {
    // The loading page gets a new session for each scene, because the old scene may still end the old session.
    const auto session = Current().session = std::make_shared<Session>();
    session->Request = std::move(request);
    bool failed = false;
    try {
        co_await World::Current().Load(scene);
        session->ReportProgress(0.5);  // the new scene reports the rest while it loads the player
    } catch (const Platform::OperationCanceledException&) {
        co_return;  // the game is closing
    } catch (...) {
        Platform::LogFailure("scene " + scene, std::current_exception());
        failed = true;
    }
    Current().isLoadingScene = false;
    // LoadHome may have been called while this scene was loading.
    if (auto notice = std::exchange(Current().homeNotice, std::nullopt)) co_return LoadHome(*std::move(notice));
    if (!failed) co_return;
    if (scene == Scenes::Home) session->End();  // there is no other scene to go to, so the loading page only closes
    else LoadScene(Scenes::Home, {.Notice = "globalPages.loadingFailed"});
}

void SceneLoadingPresenter::OnGui() {
    if (session && session->IsVisible()) session->Draw();
}

void SceneLoadingPresenter::OnDestroy() {
    if (session) session->End();
}

}  // namespace Pelmora::Bootstrap
