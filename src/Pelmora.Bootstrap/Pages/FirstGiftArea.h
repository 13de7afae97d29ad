#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Presentation/Offers/FirstHomeGiftView.h"

namespace Pelmora::Bootstrap {

// The coins that wait at home for whoever has played a first run. Every visit offers them until they are taken.
class FirstGiftArea final : public PageArea {
public:
    explicit FirstGiftArea(std::shared_ptr<PagesContext> pages)
        : PageArea(std::move(pages)), view(this->pages->Clock) {}

    // A run begins: from now on the gift waits at home.
    Platform::Task<> NoteRunAsync();
    // The player comes home from elsewhere in the same scene.
    void BeginVisit() { offered = false; }

    void Report(PageGates& gates) const override { gates.RewardOpen |= open; }
    Platform::Task<> LoadAsync() override;
    void Tick() override;
    void DrawOverlay(const Presentation::Canvas& screen) override;

private:
    Platform::Task<> NoteShownAsync();
    Platform::Task<> ClaimAsync();

    Presentation::FirstHomeGiftView view;
    std::optional<Core::Application::FirstHomeGiftLedgerSnapshot> gift;
    bool offered = false;  // on this visit
    bool open = false;
    bool noted = false;  // that the player sees it
};

}  // namespace Pelmora::Bootstrap
