#include "Pelmora.Bootstrap/Pages/GlobalPlayerPages.h"

#include "Platform.Base/Log.h"

#include "Pelmora.Presentation/Pages/GlobalToastView.h"

namespace Pelmora::Bootstrap {

using Platform::Task;

GlobalPlayerPages::GlobalPlayerPages(std::shared_ptr<PlayerServices> player,
    std::shared_ptr<Presentation::IPelmoraMusicSession> music, const Core::Domain::ISessionClock& clock)
    : context(std::make_shared<PagesContext>(std::move(player), std::move(music), clock)),
      wallet(std::make_shared<WalletArea>(context)), settings(std::make_shared<SettingsArea>(context, clock)),
      celebrations(std::make_shared<CelebrationArea>(context, clock)) {
    // The order of drawing. Daily rewards, travel, the exchange, gifts, accounts and the cloud join here.
    context->Areas = {settings, celebrations, wallet};
}

GlobalPlayerPages::~GlobalPlayerPages() {
    context->Dispose();
}

Task<> GlobalPlayerPages::InitializeAsync(std::shared_ptr<PagesContext> context, std::shared_ptr<WalletArea> wallet) {
    context->Settings = co_await context->Player->SettingsPersistence.LoadAsync(context->Lifetime());
    context->Localization.ApplyCommittedLocale(context->Settings->Locale);
    co_await wallet->RefreshAsync();
    for (const auto& area : std::vector(context->Areas)) {
        try {
            co_await area->LoadAsync();
        } catch (...) {
            if (context->IsDisposed()) co_return;
            Platform::LogFailure("pages", std::current_exception());
            context->ShowToast("globalPages.serviceUnavailable");
        }
    }
}

void GlobalPlayerPages::Tick() {
    if (!context->Gates().Loaded) return;
    context->Toast.Tick();
    for (const auto& area : context->Areas) area->Tick();
}

void GlobalPlayerPages::Draw(const Presentation::Canvas& screen, bool overlaysOnly) {
    const auto gates = context->Gates();
    if (!gates.Loaded) return;
    if (!overlaysOnly) {
        const Presentation::Gui::EnabledScope enabled(gates.PageTakesInput());
        for (const auto& area : context->Areas) area->DrawPage(screen);
    }
    for (const auto& area : context->Areas) area->DrawOverlay(screen);
    Presentation::GlobalToastView::Draw(screen, context->Toast);
}

}  // namespace Pelmora::Bootstrap
