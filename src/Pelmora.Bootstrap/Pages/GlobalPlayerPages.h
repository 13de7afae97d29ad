#pragma once

#include "Pelmora.Bootstrap/Pages/CelebrationArea.h"
#include "Pelmora.Bootstrap/Pages/SettingsArea.h"
#include "Pelmora.Bootstrap/Pages/WalletArea.h"

namespace Pelmora::Bootstrap {

// The pages and messages that lie over a screen of the game. Home has one set of them with every page; a truck's screen
// has another that shows only what may come up while the player cooks.
//
// This front keeps the order of things; what happens on a page is the business of its area.
class GlobalPlayerPages {
public:
    explicit GlobalPlayerPages(std::shared_ptr<PlayerServices> player,
        std::shared_ptr<Presentation::IPelmoraMusicSession> music,
        const Core::Domain::ISessionClock& clock = Presentation::EngineUnscaledSessionClock::Shared());
    ~GlobalPlayerPages();
    GlobalPlayerPages(const GlobalPlayerPages&) = delete;

    // Reads settings and wallet; without them there are no pages and the failure goes to the caller.
    Platform::Task<> InitializeAsync() { return InitializeAsync(context, wallet); }
    void Tick();
    // `overlaysOnly` leaves out the pages themselves.
    void Draw(const Presentation::Canvas& screen, bool overlaysOnly);

    PageGates Gates() const { return context->Gates(); }
    PagesContext& Context() { return *context; }
    WalletArea& Wallet() { return *wallet; }
    SettingsArea& Settings() { return *settings; }
    CelebrationArea& Celebrations() { return *celebrations; }

private:
    static Platform::Task<> InitializeAsync(std::shared_ptr<PagesContext> context, std::shared_ptr<WalletArea> wallet);

    std::shared_ptr<PagesContext> context;
    std::shared_ptr<WalletArea> wallet;
    std::shared_ptr<SettingsArea> settings;
    std::shared_ptr<CelebrationArea> celebrations;
};

}  // namespace Pelmora::Bootstrap
