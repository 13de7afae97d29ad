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

// What the pages lie over. A truck's screen shows none of the pages, only what comes up by itself.
enum class PagesPlace { Home, Truck };

// What the areas of the pages share: the player, the open page, the one operation that runs, messages, sounds and
// texts. Work that waits holds on to it, so it may outlive the scene; then it is disposed and changes nothing any more.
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
    PageArea* Page = nullptr;  // whose page is open; none at home
    Core::Application::TruckPlayerProfileSnapshot Profile;
    Core::Application::PlayerSettingsSnapshot Settings;
    Ledger::LedgerSnapshot Wallet;
    int Replacements;  // that the save had seen before these were read
    bool Loaded = false;  // the pages are there
    bool HomeInView = false;  // nothing covers home, and the player may go anywhere from it
    std::optional<std::int64_t> HomeSince;  // when home came into view, while it is
    // Whether the screen around the pages can take a changed wallet now.
    std::function<bool()> HostReady = [] { return true; };
    // Whether the player waits for what that screen does.
    std::function<bool()> HostWorks = [] { return false; };
    // Where messages keep off what that screen shows.
    std::function<Presentation::ToastPlace()> PlaceOfToast = [] { return Presentation::ToastPlace::Bottom; };

    // Lets the areas read what they need. Until they have done so once, there are no pages.
    Platform::Task<> LoadAsync();
    // An area that another one needs.
    template <class T>
    T& Area() const {
        for (const auto& area : Areas)
            if (auto* found = dynamic_cast<T*>(area.get())) return *found;
        throw Platform::InvalidOperationException("The pages have no such area.");
    }
    // The truck that the player drives.
    const Presentation::TruckDescription& Truck() const;
    PageGates Gates() const;
    // Home has only just come into view, and nothing there wants attention: what comes up by itself now interrupts
    // nobody.
    bool IsArrivalQuiet() const;

    // The text for a deed that the disk did not take.
    static constexpr const char* NotSaved = "globalPages.progressNotSaved";
    // Runs one operation at a time; what comes meanwhile is dropped. It begins at once, and the player sees that a
    // long one goes on. A failure is logged and told to the player.
    void StartOperation(std::function<Platform::Task<>()> work, std::string failureKey = "globalPages.changeFailed");

    void ShowToast(std::string_view key, std::optional<int> holdMilliseconds = {});
    // Whole sentences that nobody waits for stay longer.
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
