#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Bootstrap/Pages/PageArea.h"
#include "Pelmora.Bootstrap/Player/PlayerServices.h"
#include "Pelmora.Core.Application/Localization/RuntimeLocalizationService.h"
#include "Pelmora.Core.Application/Navigation/ToastQueue.h"
#include "Pelmora.Presentation/Audio/PelmoraMusicPlayer.h"
#include "Pelmora.Presentation/Audio/PelmoraSfxPlayer.h"
#include "Pelmora.Presentation/Pages/GlobalToastView.h"
#include "Pelmora.Presentation/Truck/TruckDescription.h"
#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Bootstrap {

// The screen below the pages: home or a truck's screen.
enum class PagesPlace { Home, Truck };

// The state that all areas of the pages share, such as the player and the open page.
//
// A task may still run when its scene is closed. Then IsDisposed() is true, and the task must change nothing.
class PagesContext : public std::enable_shared_from_this<PagesContext> {
public:
    PagesContext(const PlayerServices& player, const PlayerState& state, PagesPlace place,
        std::shared_ptr<Presentation::IPelmoraMusicSession> music, const Core::Domain::ISessionClock& clock);

    const PagesPlace Place;
    const std::shared_ptr<const PlayerServices> Player;
    const Core::Domain::ISessionClock& Clock;
    const std::shared_ptr<Presentation::IPelmoraMusicSession> Music;
    Core::Application::RuntimeLocalizationService Localization;
    Core::Application::ToastQueue Toast;

    std::vector<std::shared_ptr<PageArea>> Areas;
    PageArea* Page = nullptr;  // the area whose page is open; null at home
    Core::Application::TruckPlayerProfileSnapshot Profile;
    Core::Application::PlayerSettingsSnapshot Settings;
    Ledger::LedgerSnapshot Wallet;
    int SaveReplacements;  // how often the save had been replaced when this data was read
    bool Loaded = false;  // all areas have loaded their data
    bool HomeInView = false;  // nothing covers home, and its buttons can be pressed
    std::optional<std::int64_t> HomeSince;  // when home appeared, in ms of `Clock`; none while a page is open
    // Whether the screen below the pages, home or a truck's shop, can show a new number of coins and gems now.
    std::function<bool()> HostReady = [] { return true; };
    // Whether the player must wait because the truck's screen below the pages is saving or shows an ad.
    std::function<bool()> HostWorks = [] { return false; };
    // Where messages appear, so that they do not cover the controls of the screen below the pages.
    std::function<Presentation::ToastPlace()> PlaceOfToast = [] { return Presentation::ToastPlace::Bottom; };

    // Lets all areas load their data. The pages can be used after this has ended for the first time.
    Platform::Task<> LoadAsync();
    // Returns the part of the pages with the type T, such as SettingsArea. Throws if there is none.
    template <class T>
    T& Area() const {
        for (const auto& area : Areas)
            if (auto* found = dynamic_cast<T*>(area.get())) return *found;
        throw Platform::InvalidOperationException("The pages have no such area.");
    }
    // The truck that the player has selected.
    const Presentation::TruckDescription& Truck() const;
    PageGates Gates() const;
    // Whether a popup may open by itself now: home has appeared less than 500 ms ago, and nothing else needs the
    // player's attention.
    bool IsArrivalQuiet() const;

    // The text key of the message that a change could not be saved.
    static constexpr const char* NotSaved = "globalPages.progressNotSaved";
    // Starts `work` at once, or ignores it if another operation is running. If it takes longer than 250 ms, the player
    // sees a waiting ring. If it fails, the player gets the message `failureKey`.
    void StartOperation(std::function<Platform::Task<>()> work, std::string failureKey = "globalPages.changeFailed");

    void ShowToast(std::string_view key, std::optional<int> holdMilliseconds = {});
    // Shows a long message, for 6 seconds instead of 3.
    void ShowNews(std::string_view key) { ShowToast(key, 6000); }
    void Play(Presentation::PelmoraSfxCue cue) const;
    std::string ResolveText(std::string_view key) const { return Localization.Resolve(key); }

    Platform::CancellationToken Lifetime() const { return lifetime.Token(); }
    bool IsDisposed() const { return lifetime.IsCancellationRequested(); }
    void Dispose();

private:
    Platform::Task<> ObserveAsync(std::function<Platform::Task<>()> work, std::string failureKey);

    Platform::CancellationSource lifetime;
    bool operating = false;
};

}  // namespace Pelmora::Bootstrap
