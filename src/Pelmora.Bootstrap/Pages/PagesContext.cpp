/*
 * Keeps the state that the areas share and lets one operation at a time change it. StartOperation
 * hands work to ObserveAsync, which holds `operating` until the work has ended or failed. Gates
 * combines that flag with what each area reports, and the areas ask it before they act. After
 * Dispose, new operations, sounds and messages are ignored.
 */
#include "Pelmora.Bootstrap/Pages/PagesContext.h"

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Pages/CelebrationArea.h"
#include "Platform.Base/Log.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

using Platform::Task;

namespace {

constexpr std::int64_t ArrivalMilliseconds = 500;

}  // namespace

// `player` must already belong to a shared_ptr, or shared_from_this throws. `clock` is kept as a
// reference and must outlive the context.
PagesContext::PagesContext(const PlayerServices& player, const PlayerState& state, PagesPlace place,
    std::shared_ptr<Presentation::IPelmoraMusicSession> music, const Core::Domain::ISessionClock& clock)
    : Place(place), Player(player.shared_from_this()), Clock(clock), Music(std::move(music)),
      Localization(Core::Application::RuntimeLocalizationService::FromPlayerCatalog()), Toast(clock),
      Profile(state.Profile), Settings(state.Settings), Wallet(state.Wallet), SaveReplacements(state.SaveReplacements) {
    Localization.ApplyCommittedLocale(Settings.Locale);
}

Task<> PagesContext::LoadAsync() {
    for (const auto& area : std::vector(Areas)) {  // a copy, because Dispose may clear Areas meanwhile
        // One failed area does not stop the others from loading, and Loaded becomes true even
        // then.
        try {
            co_await area->LoadAsync();
        } catch (...) {
            if (IsDisposed()) co_return;
            Platform::LogFailure("pages", std::current_exception());
            ShowToast("globalPages.serviceUnavailable");
        }
    }
    Loaded = true;
}

const Presentation::TruckDescription& PagesContext::Truck() const {
    return Fleet::Require(Profile.CurrentTruckId);
}

PageGates PagesContext::Gates() const {
    // The context fills in its own values first, because the areas then add to them or restrict
    // them.
    PageGates gates{
        .Loaded = Loaded, .Disposed = IsDisposed(), .AtHome = !Page, .HostReady = HostReady(), .Working = operating};
    for (const auto& area : Areas) area->Report(gates);
    return gates;
}

bool PagesContext::IsArrivalQuiet() const {
    if (Player->Cloud->MayHaveQuestion()) return false;
    // If home appeared at 2000 ms, this is true up to 2499 and false from 2500. Without HomeSince
    // it is false.
    const bool hasJustArrived = HomeSince && Clock.Now().Milliseconds - *HomeSince < ArrivalMilliseconds;
    return hasJustArrived && HomeInView && Platform::Phone::HasFocus() && Gates().CanNavigateHome() &&
        !Toast.IsVisible() && !Area<CelebrationArea>().IsCelebrating();
}

void PagesContext::StartOperation(std::function<Task<>()> work, std::string failureKey) {
    if (!operating && !IsDisposed()) Platform::Forget(ObserveAsync(std::move(work), std::move(failureKey)), "pages");
}

Task<> PagesContext::ObserveAsync(std::function<Task<>()> work, std::string failureKey) {
    // Set before the work begins, so that a second call of StartOperation is dropped, not queued.
    operating = true;
    try {
        co_await work();
    } catch (...) {
        if (!IsDisposed()) {
            Platform::LogFailure("pages", std::current_exception());
            ShowToast(failureKey);
        }
    }
    // Also reached after a failure, because the catch block keeps the exception. Otherwise all
    // later operations would be ignored.
    operating = false;
}

void PagesContext::ShowToast(std::string_view key, std::optional<int> holdMilliseconds) {
    if (IsDisposed()) return;
    // Looks up the text only when the message is drawn, because the player may change the language.
    Toast.Enqueue(
        [self = weak_from_this(), key = std::string(key)] {
            // The queue is a member of the context, so a shared pointer in this function would
            // keep the context alive.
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
    HostReady = HostWorks = [] { return false; };  // the old functions use the screen, which is being destroyed
    Areas.clear();  // areas and context own each other: without this, neither would be destroyed
}

}  // namespace Pelmora::Bootstrap
