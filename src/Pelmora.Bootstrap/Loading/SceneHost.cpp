#include "Pelmora.Bootstrap/Loading/SceneHost.h"

#include "Platform.Base/Log.h"

#include "Pelmora.Bootstrap/Player/PlayerKeeper.h"
#include "Pelmora.Presentation/Audio/PelmoraMusicPlayer.h"
#include "Pelmora.Presentation/Canvas/AssetWarmup.h"

namespace Pelmora::Bootstrap {

using Platform::Task;

void SceneHost::OnStart() {
    music = Presentation::PelmoraMusicPlayer::GetShared().Acquire({}, true);
    loading = SceneLoadingPresenter::BeginInitialization();
    Platform::Forget(StartAsync(shared_from_this()), name);
}

Task<> SceneHost::StartAsync(std::shared_ptr<SceneHost> self) {
    const auto loading = self->loading;
    const auto token = self->lifetime.Token();
    try {
        self->player = co_await PlayerKeeper::OpenAsync();
        loading->ReportProgress(0.65);
        auto state = co_await PlayerServices::LoadAsync(self->player);
        token.ThrowIfCancellationRequested();
        self->pages = std::make_unique<GlobalPlayerPages>(*self->player, state, self->place, self->music);
        co_await self->pages->LoadAsync();
        token.ThrowIfCancellationRequested();
        loading->ReportProgress(0.8);
        if (!co_await self->OpenAsync(std::move(state))) co_return;
        token.ThrowIfCancellationRequested();
        co_await SceneLoadingPresenter::Session::CompleteAsync(
            loading, Presentation::AssetWarmup::Rehearse([&](auto observe) { self->Rehearse(std::move(observe)); }));
        token.ThrowIfCancellationRequested();
        self->OnOpened();
    } catch (...) {
        if (token.IsCancellationRequested()) co_return;
        Platform::LogFailure(self->name, std::current_exception());
        self->OnFailed(std::current_exception());
    }
}

void SceneHost::OnUpdate(double) {
    if (pages) pages->Tick();
}

void SceneHost::OnDestroy() {
    lifetime.Cancel();
    pages.reset();
    music.reset();
}

}  // namespace Pelmora::Bootstrap
