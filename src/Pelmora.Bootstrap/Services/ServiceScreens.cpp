#include "Pelmora.Bootstrap/Services/ServiceScreens.h"

#include "Pelmora.Bootstrap/Loading/OperationLoadingPresenter.h"
#include "Pelmora.Bootstrap/Loading/SceneHost.h"
#include "Pelmora.Presentation/Audio/PelmoraSfxPlayer.h"
#include "Pelmora.Presentation/Canvas/AssetWarmup.h"
#include "Pelmora.Presentation/Services/ServiceCardView.h"
#include "Pelmora.Presentation/Services/ServicePopupView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Bootstrap {

using Platform::CancellationToken;
using Platform::Task;
using Platform::World;
using Presentation::Canvas;
using Presentation::ServiceCardView;
using Presentation::ServicePopupView;

namespace {

constexpr std::string_view Subject = "player-";  // and the player's number

}  // namespace

std::shared_ptr<ServiceScreens> ServiceScreens::Current() {
    return World::Current().FindOrKeep<ServiceScreens>("Service screens").shared_from_this();
}

Task<> ServiceScreens::ShowAsync(Screen shown, CancellationToken token) {
    const Platform::CancellationSource end({token, lifetime.Token()});
    const auto turn = co_await turns.Enter(end.Token());
    OperationLoadingPresenter::GiveWay();
    screen = std::move(shown);
    done = {};
    const struct Closing {
        ServiceScreens& Screens;
        ~Closing() { Screens.screen = nullptr; }
    } closing{*this};
    co_await Platform::WithCancellation(done.Task(), end.Token());
}

std::string ServiceScreens::NameOf(const std::string& subject) {
    return Presentation::LocalizedTextRendering::ResolveFormatted(
        "services.signIn.player", {subject.substr(Subject.size())});
}

Task<std::optional<std::string>> ServiceScreens::ChooseAccountAsync(CancellationToken token) {
    const auto view = std::make_shared<ServicePopupView>();
    const auto answer = std::make_shared<std::optional<ServicePopupView::SignInAnswer>>();
    co_await ShowAsync(
        [view, answer](const Canvas& canvas) {
            *answer = view->DrawSignIn(canvas);
            return answer->has_value();
        },
        std::move(token));
    const auto player = (*answer)->Player;
    co_return player ? std::optional(std::string(Subject) + std::to_string(*player)) : std::nullopt;
}

Task<> ServiceScreens::ShowPrivacyAsync(CancellationToken token) {
    return ShowAsync([view = std::make_shared<ServicePopupView>()](
                         const Canvas& canvas) { return view->DrawNotice(canvas, ServicePopupView::Notice::Privacy); },
        std::move(token));
}

Task<> ServiceScreens::ShowThanksAsync(Platform::CompletionSource<> displayed, CancellationToken token) {
    return ShowAsync(
        [view = std::make_shared<ServicePopupView>(), displayed](const Canvas& canvas) {
            if (Presentation::Gui::IsRepaint()) displayed.Complete();
            return view->DrawNotice(canvas, ServicePopupView::Notice::Thanks);
        },
        std::move(token));
}

Task<> ServiceScreens::ShowCardAsync(Card card, CancellationToken token) {
    const auto pictures = co_await Presentation::AssetWarmup::BorrowTextures(ServiceCardView::Pictures(card.Name));
    struct Showing {
        explicit Showing(Card card) : Shown(std::move(card)) {}
        ServiceCardView View;
        Card Shown;
        std::optional<std::int64_t> Since;
    };
    const auto showing = std::make_shared<Showing>(std::move(card));
    co_await ShowAsync(
        [showing](const Canvas& canvas) {
            auto& [view, shown, since] = *showing;
            const auto now = Presentation::EngineUnscaledSessionClock::Shared().Now().Milliseconds;
            if (!since) {
                since = now;
                if (const auto tell = std::exchange(shown.Displayed, nullptr)) tell();
            }
            const auto elapsed = now - *since;
            if (elapsed >= shown.CountdownMilliseconds)
                if (const auto tell = std::exchange(shown.Watched, nullptr)) tell();
            return view.Draw(canvas, shown.Name, elapsed, shown.CountdownMilliseconds);
        },
        std::move(token));
}

void ServiceScreens::OnGui() {
    bannerOpening.SetIdentity(banner ? banner->Card : "");
    if (!screen && !banner) return;
    const auto* host = World::Current().Find<SceneHost>();
    std::optional<Presentation::LocalizedTextRendering::Scope> texts;
    if (const auto* localization = host ? host->Localization() : nullptr) texts.emplace(*localization);
    const auto canvas = Canvas::OfScreen(
        Observe, [] { Presentation::PelmoraSfxPlayer::GetOrCreate().Play(Presentation::PelmoraSfxCue::TapUi); });
    if (banner) {
        const Presentation::Gui::TransformScope swing(bannerOpening.Matrix(banner->Area));
        ServiceCardView::DrawBanner(canvas, banner->Card, banner->Area);
    }
    if (const auto open = screen; open && open(canvas)) {
        screen = nullptr;
        done.Complete();
    }
}

}  // namespace Pelmora::Bootstrap
