#include "Pelmora.Bootstrap/Pages/PagesContext.h"

#include <algorithm>

#include "Platform.Base/Log.h"
#include "Platform.Engine/Phone/Phone.h"

#include "Pelmora.Bootstrap/Pages/CelebrationArea.h"

namespace Pelmora::Bootstrap {

using Platform::Task;

namespace {

constexpr std::int64_t ArrivalMilliseconds = 500;

}  // namespace

PagesContext::PagesContext(const PlayerServices& player, const PlayerState& state, PagesPlace place,
    std::shared_ptr<Presentation::IPelmoraMusicSession> music, const Core::Domain::ISessionClock& clock)
    : Place(place), Player(player.Ports()), Clock(clock), Music(std::move(music)),
      Localization(Core::Application::RuntimeLocalizationService::FromPlayerCatalog()), Toast(clock),
      Profile(state.Profile), Settings(state.Settings), Wallet(state.Wallet) {
    Localization.ApplyCommittedLocale(Settings.Locale);
}

PageArea* PagesContext::FindArea(Presentation::TruckHomeAction button) const {
    const auto area = std::ranges::find(Areas, button, &PageArea::Button);
    return area == Areas.end() ? nullptr : area->get();
}

PageGates PagesContext::Gates() const {
    PageGates gates{
        .Page = Page, .Loaded = Loaded, .Disposed = IsDisposed(), .HostReady = HostReady(), .Working = operating};
    for (const auto& area : Areas) area->Report(gates);
    return gates;
}

bool PagesContext::IsArrivalQuiet() const {
    return HomeSince && Clock.Now().Milliseconds - *HomeSince < ArrivalMilliseconds && HomeInView &&
        Platform::Phone::HasFocus() && Gates().CanNavigateHome() && !Toast.IsVisible() &&
        !Area<CelebrationArea>().IsCelebrating();
}

void PagesContext::StartOperation(std::function<Task<>()> work, std::string failureKey) {
    if (!operating && !IsDisposed())
        Platform::Forget(Observe(shared_from_this(), std::move(work), std::move(failureKey)), "pages");
}

Task<> PagesContext::Observe(std::shared_ptr<PagesContext> self, std::function<Task<>()> work, std::string failureKey) {
    self->operating = true;
    try {
        co_await work();
    } catch (...) {
        if (!self->IsDisposed()) {
            Platform::LogFailure("pages", std::current_exception());
            self->ShowToast(failureKey);
        }
    }
    self->operating = false;
}

void PagesContext::ShowToast(std::string_view key, std::optional<int> holdMilliseconds) {
    if (IsDisposed()) return;
    // Resolved when it shows, in the language of that moment.
    Toast.Enqueue(
        [self = weak_from_this(), key = std::string(key)] {
            const auto pages = self.lock();
            return pages ? pages->ResolveText(key) : key;
        },
        holdMilliseconds);
}

void PagesContext::Play(Presentation::PelmoraSfxCue cue) const {
    if (!IsDisposed() && Settings.SfxEnabled) Presentation::PelmoraSfxPlayer::GetOrCreate().Play(cue);
}

void PagesContext::Dispose() {
    lifetime.Cancel();
    // The screen is gone, and areas and context no longer need each other.
    HostReady = [] { return false; };
    Areas.clear();
}

}  // namespace Pelmora::Bootstrap
