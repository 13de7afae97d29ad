/*
 * Shows the services' popups and full-screen ads in turn and makes each one a task that ends when
 * the player closes it. The methods that open a screen wrap its drawing in a function and hand it
 * to ShowAsync, which waits for its turn, stores the function in `screen` and then waits for
 * `done`. OnGui calls `screen` on each GUI pass. Once it returns true, OnGui clears it and
 * completes `done`, so the waiting task goes on. The banner does not take part in the turns and is
 * drawn beneath the screen.
 */
#include "Pelmora.Bootstrap/Services/ServiceScreens.h"

#include "Pelmora.Bootstrap/Loading/SceneHost.h"
#include "Pelmora.Presentation/Audio/PelmoraSfxPlayer.h"
#include "Pelmora.Presentation/Canvas/AssetWarmup.h"
#include "Pelmora.Presentation/Services/ServiceCardView.h"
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

constexpr std::string_view Subject = "player-";  // followed by the player's number, from 1

}  // namespace

std::shared_ptr<ServiceScreens> ServiceScreens::Current() {
    return World::Current().FindOrKeep<ServiceScreens>("Service screens").shared_from_this();
}

Task<> ServiceScreens::ShowAsync(Screen shown, CancellationToken token) {
    // Either the caller's token or OnDestroy, through `lifetime`, ends both the wait for a turn
    // and the open screen.
    const Platform::CancellationSource end({token, lifetime.Token()});
    // Held until the coroutine ends. `closing` is declared later and so destroyed first, which
    // clears `screen` before the next task can set its own.
    const auto turn = co_await turns.Enter(end.Token());
    screen = std::move(shown);
    // A source from an earlier closed screen stays completed and would end this wait at once.
    done = {};
    // Closes the screen also if the task is cancelled.
    const struct Closing {
        ServiceScreens& Screens;
        ~Closing() { Screens.screen = nullptr; }
    } closing{*this};
    co_await Platform::WithCancellation(done.Task(), end.Token());
}

std::string ServiceScreens::NameOf(const std::string& subject) {
    // Takes an id made by ChooseAccountAsync: "player-2" leaves "2" for the text. An id shorter
    // than the prefix makes substr throw.
    return Presentation::LocalizedTextRendering::ResolveFormatted(
        "services.signIn.player", {subject.substr(Subject.size())});
}

template <class Answer>
Task<Answer> ServiceScreens::AskAsync(
    std::function<std::optional<Answer>(ServicePopupView& view, const Canvas& canvas)> draw, CancellationToken token) {
    // Shared by this coroutine and the draw function. OnGui completes `done` only after the
    // function has stored a value here.
    const auto answer = std::make_shared<std::optional<Answer>>();
    co_await ShowAsync([view = std::make_shared<ServicePopupView>(), answer, draw = std::move(draw)](
                           const Canvas& canvas) { return (*answer = draw(*view, canvas)).has_value(); },
        std::move(token));
    co_return **answer;
}

Task<std::optional<std::string>> ServiceScreens::ChooseAccountAsync(CancellationToken token) {
    const auto answer =
        co_await AskAsync<ServicePopupView::SignInAnswer>(&ServicePopupView::DrawSignIn, std::move(token));
    const auto player = answer.PlayerNumber;
    co_return player ? std::optional(std::string(Subject) + std::to_string(*player)) : std::nullopt;
}

Task<std::optional<bool>> ServiceScreens::AskForAdsAsync(std::optional<bool> before, CancellationToken token) {
    const auto draw = [before](
                          ServicePopupView& view, const Canvas& canvas) { return view.DrawPrivacy(canvas, before); };
    // An AdsAnswer closes the popup even if its WantsAds is empty. Without an AdsAnswer the popup
    // stays open.
    co_return (co_await AskAsync<ServicePopupView::AdsAnswer>(draw, std::move(token))).WantsAds;
}

Task<> ServiceScreens::AskToRecommendAsync(Platform::CompletionSource<> displayed, CancellationToken token) {
    return ShowAsync(
        [view = std::make_shared<ServicePopupView>(), displayed](const Canvas& canvas) {
            if (Presentation::Gui::IsRepaint()) displayed.Complete();
            return view->DrawThanks(canvas);
        },
        std::move(token));
}

Task<> ServiceScreens::ShowCardAsync(Card card, CancellationToken token) {
    // Awaited before the ad takes its turn, so slow pictures hold up no other screen. They stay
    // borrowed until the ad has closed.
    const auto pictures = co_await Presentation::AssetWarmup::BorrowTextures(ServiceCardView::Pictures(card.Name));
    struct Showing {
        explicit Showing(Card card) : Ad(std::move(card)) {}
        ServiceCardView View;
        Card Ad;
        std::optional<std::int64_t> Since;
    };
    const auto showing = std::make_shared<Showing>(std::move(card));
    // Empties the function before calling it, so later passes do not report again. An empty
    // function is skipped.
    const auto callOnce = [](std::function<void()>& report) {
        if (const auto call = std::exchange(report, nullptr)) call();
    };
    co_await ShowAsync(
        [showing, callOnce](const Canvas& canvas) {
            auto& [view, ad, since] = *showing;
            const auto now = Presentation::EngineUnscaledSessionClock::Shared().Now().Milliseconds;
            // The countdown starts at the first draw, so time spent waiting for a turn does not
            // count. With a countdown of 5000 and a first draw at 12000, Watched is called in the
            // first pass at 17000 or later.
            if (!since) {
                since = now;
                callOnce(ad.Displayed);
            }
            const auto elapsed = now - *since;
            if (elapsed >= ad.CountdownMilliseconds) callOnce(ad.Watched);
            return view.Draw(canvas, ad.Name, elapsed, ad.CountdownMilliseconds);
        },
        std::move(token));
}

void ServiceScreens::OnGui() {
    // Comes before the early return so that the animation also learns that the banner has gone.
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
    if (const auto draw = screen; draw && draw(canvas)) {
        // Cleared before completing, because the completion may resume a task that sets the next
        // screen. The local copy `draw` keeps the function alive meanwhile.
        screen = nullptr;
        done.Complete();
    }
}

}  // namespace Pelmora::Bootstrap
