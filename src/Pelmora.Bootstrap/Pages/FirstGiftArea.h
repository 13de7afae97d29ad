#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Presentation/Offers/FirstHomeGiftView.h"

namespace Pelmora::Bootstrap {

// A gift of coins for a player who has begun a first run. Home offers it at every visit until the player takes it.
class FirstGiftArea final : public PageArea {
public:
    explicit FirstGiftArea(std::shared_ptr<PagesContext> pages)
        : PageArea(std::move(pages)), view(this->pages->Clock) {}

    // Must be called when a run begins: from then on, home offers the gift.
    Platform::Task<> NoteRunAsync();
    // Begins a new visit to home, which offers the gift again if the player has not taken it yet.
    void BeginVisit() { checked = false; }

    void Report(PageGates& gates) const override { gates.RewardOpen |= open; }
    Platform::Task<> LoadAsync() override;
    void Tick() override;
    void DrawOverlay(const Presentation::Canvas& screen) override;

private:
    Platform::Task<> NoteShownAsync();
    Platform::Task<> ClaimAsync();

    Presentation::FirstHomeGiftView view;
    std::optional<Core::Application::FirstHomeGiftLedgerSnapshot> gift;
    bool checked = false;  // whether the game has checked for the gift during this visit to home
    bool open = false;
    bool noted = false;  // whether the game has begun to save that the player has seen the gift
};

}  // namespace Pelmora::Bootstrap
