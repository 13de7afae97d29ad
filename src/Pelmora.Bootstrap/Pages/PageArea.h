#pragma once

#include "Platform.Base/Tasks/Task.h"

#include "Pelmora.Bootstrap/Pages/PageGates.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Bootstrap {

// One concern of the global pages, such as the settings or the celebrations: a page of its own, something that lies
// over the pages, or work between frames. An area that the game does not have is simply not added.
class PageArea {
public:
    virtual ~PageArea() = default;

    // Adds what of its state keeps the player from acting elsewhere.
    virtual void Report(PageGates& gates) const { (void)gates; }
    // Reads what it needs before the pages open. Should that fail, the player is told and the pages open without it.
    virtual Platform::Task<> LoadAsync() { co_return; }
    virtual void Tick() {}
    // Draws its page while that is the open one.
    virtual void DrawPage(const Presentation::Canvas& page) { (void)page; }
    // Draws what it lays over the open page.
    virtual void DrawOverlay(const Presentation::Canvas& screen) { (void)screen; }
};

}  // namespace Pelmora::Bootstrap
