/*
 * Draws the home page and turns its buttons into other pages or a change to the gameplay scene.
 * OnUpdate first records whether the home page is in view, then ticks the pages and chooses the
 * music. Once `leaving` is set, the music is suspended and the pages learn that the host is no
 * longer ready. If loading fails, `failure` holds the reason, and OnGui shows the failure view
 * instead of everything else.
 */
#include "Pelmora.Bootstrap/Home/TruckHomeEntry.h"

#include "Pelmora.Bootstrap/Pages/ExchangeArea.h"
#include "Pelmora.Bootstrap/Pages/TrucksArea.h"
#include "Pelmora.Bootstrap/Pages/WalletArea.h"
#include "Pelmora.Presentation/Canvas/AssetWarmup.h"
#include "Pelmora.Presentation/Home/HomeFailureView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Platform.Base/Log.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

using namespace Presentation;
using Core::Application::RuntimeLocalizationService;
using Core::Domain::TruckContentModule;
using Platform::Task;

Task<bool> TruckHomeEntry::OpenAsync(PlayerState) {
    pages->Context().HostReady = [this] { return !leaving; };
    co_return true;
}

void TruckHomeEntry::Rehearse(DrawObserver observe) {
    // The returned button is ignored, so a rehearsal cannot open anything.
    DrawHome(Canvas::OfScreen(std::move(observe)));
}

void TruckHomeEntry::OnOpened() {
    // Loads the pictures of the trucks page in advance, so that it opens at once.
    AssetWarmup::PrepareTexturesAhead(AssetWarmup::Rehearse(
        [this](DrawObserver observe) { pages->Area<TrucksArea>().DrawPage(Canvas::OfScreen(std::move(observe))); }));
    if (!Request().Notice.empty()) pages->Context().ShowToast(Request().Notice);
}

void TruckHomeEntry::OnFailed(std::exception_ptr cause) {
    failure = Platform::Describe(cause);
}

void TruckHomeEntry::OnUpdate(double seconds) {
    if (pages) {
        auto& context = pages->Context();
        context.HomeInView = CanNavigate() && !context.Page;
        // Keeps the time since which the home page has been free of other pages. If a page closes
        // at 5000 ms, HomeSince stays 5000 in later frames until a page opens again. A closed
        // navigation gate clears HomeInView but does not restart this time.
        if (!IsReady() || context.Page) context.HomeSince.reset();
        else if (!context.HomeSince) context.HomeSince = context.Clock.Now().Milliseconds;
    }
    // Ticks the pages, so the values above must be set first for them to see this frame's state.
    SceneHost::OnUpdate(seconds);
    RouteMusic();
}

void TruckHomeEntry::RouteMusic() {
    const bool plays = IsReady() && !leaving && !SceneLoadingPresenter::IsPageSeen();
    // `plays` implies IsReady, so `pages` is not null in this block. The piece is chosen before
    // the music resumes below.
    if (plays) {
        const auto* page = pages->Context().Page;
        music->SetPage(page ? page->Music() : PelmoraMusicCatalog::Home);
    }
    music->SetSuspended(!plays);
}

void TruckHomeEntry::OnGui() {
    if (IsLoading()) return;
    const auto screen = Canvas::OfScreen(Observe, [this] {
        // After a failure early in the loading there are no pages, and the tap stays silent.
        if (pages) pages->Context().Play(PelmoraSfxCue::TapUi);
    });
    if (!failure.empty()) return DrawFailure(screen);
    if (!IsReady()) return;
    const LocalizedTextRendering::Scope texts(pages->Context().Localization);
    if (!pages->Context().Page) {
        // The buttons also stay enabled if only the wallet can be retried, because Act then turns
        // any press into that retry.
        const Gui::EnabledScope enabled(CanNavigate() || pages->Gates().CanRetryWallet());
        if (const auto button = DrawHome(screen); !button.empty()) Act(button);
    }
    pages->Draw(screen);
}

void TruckHomeEntry::DrawFailure(const Canvas& screen) {
    // Without the save, the player's language is unknown. Uses the computer's.
    auto localization = RuntimeLocalizationService::FromPlayerCatalog();
    localization.ApplyClosestLocale(Platform::Phone::Languages());
    const LocalizedTextRendering::Scope texts(localization);
    const bool wantsRetry = HomeFailureView::Draw(screen, failure);
    if (!wantsRetry || leaving) return;
    // Keeps a second press from loading the scene again.
    leaving = true;
    SceneLoadingPresenter::LoadScene(Scenes::Home);
}

std::string_view TruckHomeEntry::DrawHome(const Canvas& screen) {
    const auto& truck = pages->Context().Truck();
    const auto& wallet = pages->Context().Wallet;
    return TruckHomeView::Draw(screen, truck.Home,
        {.Stars = wallet.StarRating(truck.Content.Registration),
            .Coins = wallet.CoinBalance,
            .Gems = wallet.GemBalance,
            .Buttons = pages->Buttons()});
}

void TruckHomeEntry::Act(std::string_view button) {
    // If the wallet could not be loaded, any button tries that again.
    if (!CanNavigate()) return pages->Area<WalletArea>().Retry();
    if (button == TruckHomeView::Play) return OpenModule(TruckContentModule::Gameplay);
    if (button == TruckHomeView::Shop) return OpenModule(TruckContentModule::Shop);
    if (button == TruckHomeView::Exchange) return pages->Area<ExchangeArea>().Open();
    // The remaining ids are passed on as pages to open.
    pages->Open(button);
}

void TruckHomeEntry::OpenModule(TruckContentModule module) {
    const auto& truck = pages->Context().Truck();
    const bool isOwned = pages->Context().Wallet.OwnsTruck(truck.Id());
    // A truck without CreateScreen is only there to be looked at. In this case `leaving` stays
    // false, so the home page remains usable.
    if (!truck.CreateScreen || !player->TruckRegistry->CanEnter(truck.Id(), isOwned, module))
        return pages->Context().ShowToast("home.coming-soon");
    leaving = true;
    SceneLoadingPresenter::LoadScene(Scenes::Gameplay, {.StartMode = module});
}

}  // namespace Pelmora::Bootstrap
