#include "Pelmora.Bootstrap/Gameplay/TruckGameplayHost.h"

#include <algorithm>

#include "Platform.Base/Log.h"

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Presentation/Canvas/AssetWarmup.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Bootstrap {

using Platform::Task;

void TruckGameplayHost::OnStart() {
    music = Presentation::PelmoraMusicPlayer::GetShared().Acquire({}, true);
    loading = SceneLoadingPresenter::BeginInitialization();
    Platform::Forget(StartAsync(shared_from_this()), "gameplay");
}

Task<> TruckGameplayHost::StartAsync(std::shared_ptr<TruckGameplayHost> self) {
    const auto loading = self->loading;
    const auto token = self->lifetime.Token();
    try {
        co_await loading->WaitForFirstFrameAsync();
        const auto player = co_await PlayerServices::CreateAsync();
        loading->ReportProgress(0.65);
        const auto profile = co_await PlayerServices::LoadEntryProfileAsync(player);
        token.ThrowIfCancellationRequested();
        self->pages = std::make_unique<GlobalPlayerPages>(player, self->music);
        auto& pages = *self->pages;
        pages.Context().HostReady = [host = self.get()] { return host->screen && host->screen->CanOpenWallet(); };
        pages.Wallet().Changed = [host = self.get()](const auto& wallet) {
            return host->screen->TakeWallet(wallet.Wallet());
        };
        co_await pages.InitializeAsync();
        token.ThrowIfCancellationRequested();
        loading->ReportProgress(0.8);

        const auto& truckId = profile.CurrentTruckId;
        const auto startMode = loading->Request.StartMode;
        const auto& owned = pages.Context().Wallet->OwnedTruckIds;
        if (!player->TruckRegistry->CanEnter(truckId, std::ranges::find(owned, truckId) != owned.end(), startMode))
            co_return SceneLoadingPresenter::LoadScene(Scenes::Home);

        const auto& truck = Fleet::Require(truckId);
        if (!truck.CreateScreen) throw Platform::InvalidOperationException("The selected truck has no screen yet.");
        auto& screen = truck.CreateScreen(self->Owner(), {
            .Player = player->SourceOf(truckId),
            .Localization = &pages.Context().Localization,
            .Music = self->music,
            .MusicEnabled = [context = &pages.Context()] { return context->Settings->MusicEnabled; },
            .LeaveForHome = [] { SceneLoadingPresenter::LoadScene(Scenes::Home); },
            .ShowMessage = [context = &pages.Context()](std::string key) { context->ShowToast(std::move(key)); },
            .PagesBlockInput = [context = &pages.Context()] { return context->Gates().BlocksWalletCommerceInput(); },
        }, Presentation::PelmoraSfxPlayer::GetOrCreate());
        co_await screen.OpenAsync(startMode == Core::Domain::TruckContentModule::Shop, token);
        token.ThrowIfCancellationRequested();
        self->screen = &screen;
        co_await SceneLoadingPresenter::Session::CompleteAsync(
            loading, Presentation::AssetWarmup::Rehearse([&](Presentation::DrawObserver observe) {
                screen.Observe(std::move(observe));
                screen.OnGui();
                screen.Observe({});
            }));
        token.ThrowIfCancellationRequested();
        screen.SetEnabled(true);
    } catch (...) {
        if (token.IsCancellationRequested()) co_return;
        Platform::LogFailure("gameplay", std::current_exception());
        SceneLoadingPresenter::LoadScene(Scenes::Home, {.Notice = "globalPages.loadingFailed"});
    }
}

void TruckGameplayHost::OnUpdate(double) {
    if (pages) pages->Tick();
}

void TruckGameplayHost::OnGui() {
    if (!pages || loading->IsVisible()) return;
    const Presentation::LocalizedTextRendering::Scope texts(pages->Context().Localization);
    const auto tap = [this] { pages->Context().Play(Presentation::PelmoraSfxCue::TapUi); };
    pages->Draw(Presentation::Canvas::OfScreen({}, tap), true);
}

void TruckGameplayHost::OnDestroy() {
    lifetime.Cancel();
    pages.reset();
    music.reset();
}

}  // namespace Pelmora::Bootstrap
