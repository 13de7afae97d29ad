/*
 * Runs a truck's screen inside the gameplay scene. OpenAsync creates the screen and connects it to
 * the player's data and the pages, and OnOpened enables it once loading is complete. After that,
 * OnUpdate compares replacement counts of the save and lets CatchUpAsync pass newer data to the
 * screen, while OnGui draws the pages. `screen` stays null until OpenAsync has created it.
 */
#include "Pelmora.Bootstrap/Gameplay/TruckGameplayHost.h"

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Pages/FirstGiftArea.h"
#include "Pelmora.Bootstrap/Pages/WalletArea.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Bootstrap {

using Platform::Task;

Task<bool> TruckGameplayHost::OpenAsync(PlayerState state) {
    truckId = state.Profile.CurrentTruckId;
    // Taken from the same state as the screen's data, so that OnUpdate also notices a replacement
    // that happens during the rest of the loading.
    saveReplacements = state.SaveReplacements;
    const auto startMode = Request().StartMode;
    if (!player->TruckRegistry->CanEnter(truckId, state.Wallet.OwnsTruck(truckId), startMode)) {
        SceneLoadingPresenter::LoadScene(Scenes::Home);
        // False makes SceneHost::StartAsync stop here, because the home scene is loading instead.
        co_return false;
    }
    const auto& truck = Fleet::Require(truckId);
    if (!truck.CreateScreen)
        throw Platform::InvalidOperationException("No gameplay plugin is registered for the selected truck.");

    auto& context = pages->Context();
    Presentation::TruckScreenHooks hooks{
        .Player = player->SourceOf(truckId, state),
        .Localization = &context.Localization,
        .Music = music,
        .MusicEnabled = [&context] { return context.Settings.MusicEnabled; },
        .LeaveForHome = [] { SceneLoadingPresenter::LoadScene(Scenes::Home); },
        .ShowMessage = [&context](const std::string& key) { context.ShowToast(key); },
        .PagesBlockInput = [&context] { return context.Gates().BlocksWalletCommerceInput(); },
    };
    // The next statement moves the hooks away, so the pages must get them first.
    pages->Equip(hooks);
    screen = &truck.CreateScreen(Owner(), std::move(hooks), Presentation::PelmoraSfxPlayer::GetOrCreate());
    // Coins and gems may change while the truck's shop is open, but not during a run.
    context.HostReady = [this] { return screen->CanOpenWallet(); };
    context.HostWorks = [this] { return screen->IsWorking(); };
    context.PlaceOfToast = [this] { return screen->PlaceOfToast(); };
    pages->Area<WalletArea>().Changed = [this](const auto& wallet) { return screen->TakeWallet(wallet.Wallet()); };
    const bool inShop = startMode == Core::Domain::TruckContentModule::Shop;
    co_await screen->OpenAsync(inShop);
    // The scene may have closed during the wait.
    co_return !IsClosed();
}

void TruckGameplayHost::OnOpened() {
    screen->SetEnabled(true);
    if (Request().StartMode == Core::Domain::TruckContentModule::Gameplay)
        Platform::Forget(pages->Area<FirstGiftArea>().NoteRunAsync(), "first gift");
}

// Draws one frame for the observer, then removes it so that later frames are not reported.
// StartAsync calls this after OpenAsync, so `screen` is set.
void TruckGameplayHost::Rehearse(Presentation::DrawObserver observe) {
    screen->Observe(std::move(observe));
    screen->OnGui();
    screen->Observe({});
}

void TruckGameplayHost::OnFailed(std::exception_ptr) {
    // The home scene shows this text key as a toast when it has opened.
    SceneLoadingPresenter::LoadScene(Scenes::Home, {.Notice = "globalPages.loadingFailed"});
}

void TruckGameplayHost::OnUpdate(double seconds) {
    SceneHost::OnUpdate(seconds);
    if (!screen) return;
    // If the player has played on another computer meanwhile, the screen needs the new data.
    const int latest = player->Repository->Synchronization()->Replacements;
    if (saveReplacements == latest) return;
    // Stored before the data is loaded, or every frame until then would start another
    // CatchUpAsync. For example, if the count goes from 2 to 3, one frame starts the load and the
    // next finds 3 equal to 3.
    saveReplacements = latest;
    Platform::Forget(CatchUpAsync(), "player");
}

Task<> TruckGameplayHost::CatchUpAsync() {
    const auto state = co_await player->LoadAsync();
    // The scene may have closed while the save was loading, and its pages must not be used then.
    if (IsClosed()) co_return;
    // The replacing save may come from a state in which the player does not own this truck, so the
    // run cannot go on.
    if (!state.Wallet.OwnsTruck(truckId)) {
        player->Cloud->Tell("cloud.truck-gone");
        co_return SceneLoadingPresenter::LoadScene(Scenes::Home);
    }
    pages->Context().Wallet = state.Wallet;
    screen->TakePlayer(player->SourceOf(truckId, state));
}

void TruckGameplayHost::OnGui() {
    if (!pages || IsLoading()) return;
    const Presentation::LocalizedTextRendering::Scope texts(pages->Context().Localization);
    const auto tap = [this] { pages->Context().Play(Presentation::PelmoraSfxCue::TapUi); };
    pages->Draw(Presentation::Canvas::OfScreen(Observe, tap));
}

}  // namespace Pelmora::Bootstrap
