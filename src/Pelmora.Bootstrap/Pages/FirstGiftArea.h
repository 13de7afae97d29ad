#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Presentation/Offers/FirstHomeGiftView.h"

namespace Pelmora::Bootstrap {

// The coins that wait at home for whoever has played a first run. Every visit offers them until they are taken.
class FirstGiftArea final : public PageArea, public std::enable_shared_from_this<FirstGiftArea> {
public:
    explicit FirstGiftArea(std::shared_ptr<PagesContext> pages) : pages(std::move(pages)), view(this->pages->Clock) {}

    // A run begins: from now on the gift waits at home.
    void NoteRun() { Platform::Forget(NoteRunAsync(shared_from_this()), "first gift"); }
    // The player comes home from elsewhere in the same scene.
    void BeginVisit() { offered = false; }

    void Report(PageGates& gates) const override { gates.RewardOpen |= open; }
    Platform::Task<> LoadAsync() override { return LoadAsync(shared_from_this()); }
    void Tick() override;
    void DrawOverlay(const Presentation::Canvas& screen) override;

private:
    using Self = std::shared_ptr<FirstGiftArea>;
    static Platform::Task<> NoteRunAsync(Self self);
    static Platform::Task<> LoadAsync(Self self);
    static Platform::Task<> NoteShownAsync(Self self);
    static Platform::Task<> ClaimAsync(Self self);

    std::shared_ptr<PagesContext> pages;
    Presentation::FirstHomeGiftView view;
    std::optional<Core::Application::FirstHomeGiftLedgerSnapshot> gift;
    bool offered = false;  // on this visit
    bool open = false;
    bool noted = false;  // that the player sees it
};

}  // namespace Pelmora::Bootstrap
