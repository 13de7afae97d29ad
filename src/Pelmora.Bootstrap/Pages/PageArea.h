#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "Pelmora.Bootstrap/Pages/PageGates.h"
#include "Pelmora.Presentation/Audio/PelmoraMusicCatalog.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"
#include "Pelmora.Presentation/Home/TruckHomeView.h"
#include "Pelmora.Presentation/Pages/GlobalToastView.h"
#include "Pelmora.Presentation/Truck/TruckScreenHooks.h"
#include "Platform.Base/Tasks/Task.h"

namespace Pelmora::Bootstrap {

class PagesContext;

// One feature of the game outside the trucks' kitchens, such as the settings or the celebrations. An area may have a
// page of its own, draw over the open page, or work in the background.
//
// To add an area, write a class like SettingsArea and add a line to PageAreas.cpp. All areas share the PagesContext.
class PageArea : public std::enable_shared_from_this<PageArea> {
public:
    explicit PageArea(std::shared_ptr<PagesContext> pages) : pages(std::move(pages)) {}
    virtual ~PageArea() = default;

    // The home button that opens the area's page; none if the area has no page.
    virtual std::optional<Presentation::HomeButton> Button() const { return std::nullopt; }
    // Opens the area's page, or starts to load it.
    virtual void Open();
    // Draws the area's page. Called only while that page is open.
    virtual void DrawPage(const Presentation::Canvas& page) { (void)page; }
    // The music while the area's page is open.
    virtual std::string_view Music() const { return Presentation::PelmoraMusicCatalog::Home; }
    // Where toasts appear while the area's page is open.
    virtual Presentation::ToastPlace PlaceOfToast() { return Presentation::ToastPlace::Bottom; }

    // Adds the area's state to `gates`, which decide what the player may do on all pages.
    virtual void Report(PageGates& gates) const { (void)gates; }
    // Whether the area is saving a change by the player. The game does not end before that is done.
    virtual bool IsSaving() const { return false; }

    // Loads the area's data before the pages open, and again after the player has played on another computer. If this
    // throws, the player gets a message and the pages open without the data.
    virtual Platform::Task<> LoadAsync() { co_return; }
    virtual void Tick() {}

    // Draws the area's popups over the open page.
    virtual void DrawOverlay(const Presentation::Canvas& screen) { (void)screen; }
    // Draws what must also cover the toasts, such as confetti.
    virtual void DrawOverMessages(const Presentation::Canvas& screen) { (void)screen; }

    // Sets this area's hooks for a truck's screen. Called before the screen is created.
    virtual void Equip(Presentation::TruckScreenHooks& hooks) { (void)hooks; }

protected:
    const std::shared_ptr<PagesContext> pages;
};

}  // namespace Pelmora::Bootstrap
