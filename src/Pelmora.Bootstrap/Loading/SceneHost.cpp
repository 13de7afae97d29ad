/*
 * Opens a scene step by step: the player, the save, the pages, then the derived class through
 * OpenAsync, Rehearse and OnOpened. OnDestroy can come during a wait, so it cancels a token that
 * StartAsync checks before it builds the pages and after each later step. Failures go to OnFailed
 * unless the scene has closed.
 */
#include "Pelmora.Bootstrap/Loading/SceneHost.h"

#include "Pelmora.Bootstrap/Player/PlayerKeeper.h"
#include "Pelmora.Presentation/Audio/PelmoraMusicPlayer.h"
#include "Pelmora.Presentation/Canvas/AssetWarmup.h"
#include "Platform.Base/Log.h"

namespace Pelmora::Bootstrap {

using Platform::Task;

void SceneHost::OnStart() {
    constexpr bool IsSuspended = true;
    music = Presentation::PelmoraMusicPlayer::GetShared().Acquire({}, IsSuspended);
    loading = SceneLoadingPresenter::BeginInitialization();
    Platform::Forget(StartAsync(), name);
}

Task<> SceneHost::StartAsync() {
    const auto token = lifetime.Token();
    // Carries the exception out of the catch block, because C++ does not allow co_await inside
    // one.
    std::exception_ptr failure;
    try {
        player = co_await PlayerKeeper::OpenAsync();
        loading->ReportProgress(0.65);
        auto state = co_await player->LoadAsync();
        token.ThrowIfCancellationRequested();
        pages = std::make_unique<GlobalPlayerPages>(*player, state, place, music);
        co_await pages->LoadAsync();
        token.ThrowIfCancellationRequested();
        loading->ReportProgress(0.8);
        if (!co_await OpenAsync(std::move(state))) co_return;  // another scene is being loaded instead
        token.ThrowIfCancellationRequested();
        co_await loading->CompleteAsync(
            Presentation::AssetWarmup::Rehearse([&](auto observe) { Rehearse(std::move(observe)); }));
        token.ThrowIfCancellationRequested();
        co_return OnOpened();
    } catch (...) {
        failure = std::current_exception();
    }
    // After a cancellation, the exception only means that the scene has closed, so it is not
    // logged.
    if (token.IsCancellationRequested()) co_return;
    Platform::LogFailure(name, failure);
    constexpr bool HasFailed = true;
    co_await loading->FinishAsync(HasFailed);
    if (!token.IsCancellationRequested()) OnFailed(failure);
}

void SceneHost::OnUpdate(double) {
    if (pages) pages->Tick();
}

void SceneHost::OnDestroy() {
    lifetime.Cancel();
    // The pages were given the music, so they go first.
    pages.reset();
    music.reset();
}

}  // namespace Pelmora::Bootstrap
