#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "Pelmora.Bootstrap/Pages/PageGates.h"
#include "Pelmora.Presentation/Audio/PelmoraMusicCatalog.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"
#include "Pelmora.Presentation/Home/TruckHomeView.h"
#include "Pelmora.Presentation/Truck/TruckScreenHooks.h"
#include "Platform.Base/Tasks/Task.h"

namespace Pelmora::Bootstrap {

class PagesContext;

// One concern of the global pages, such as the settings or the celebrations: a page of its own, something that lies
// over the pages, or work between frames. An area that the game does not have is simply not registered, and nothing
// shows that it is missing.
//
// A new one is a class like SettingsArea and a line in PageAreas.cpp. It is made from the PagesContext, which it shares
// with the others, and overrides what it needs:
class PageArea : public std::enable_shared_from_this<PageArea> {
public:
    explicit PageArea(std::shared_ptr<PagesContext> pages) : pages(std::move(pages)) {}
    virtual ~PageArea() = default;

    // The button at home that leads to its page.
    virtual std::optional<Presentation::HomeButton> Button() const { return std::nullopt; }
    // Shows its page, or begins to load what that needs.
    virtual void Open();
    // Draws its page while that is the open one.
    virtual void DrawPage(const Presentation::Canvas& page) { (void)page; }
    // What plays there.
    virtual std::string_view Music() const { return Presentation::PelmoraMusicCatalog::Home; }

    // Adds what of its state keeps the player from acting elsewhere.
    virtual void Report(PageGates& gates) const { (void)gates; }
    // Whether something that the player did here still has to reach the save: the window waits for it.
    virtual bool IsSaving() const { return false; }

    // Reads what it needs, before the pages open and whenever the player has gone on elsewhere. Should that fail, the
    // player is told and the pages do without it.
    virtual Platform::Task<> LoadAsync() { co_return; }
    virtual void Tick() {}

    // Draws what it lays over the open page.
    virtual void DrawOverlay(const Presentation::Canvas& screen) { (void)screen; }
    // Draws what lies over the short messages, too, such as confetti.
    virtual void DrawOverMessages(const Presentation::Canvas& screen) { (void)screen; }

    // Gives the screen of a truck what it has for it, before that screen is made.
    virtual void Equip(Presentation::TruckScreenHooks& hooks) { (void)hooks; }

protected:
    const std::shared_ptr<PagesContext> pages;
};

}  // namespace Pelmora::Bootstrap
