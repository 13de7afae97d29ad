#include "Pelmora.Bootstrap/Pages/GlobalPlayerPages.h"

#include <algorithm>

#include "Platform.Base/Log.h"

#include "Pelmora.Bootstrap/Pages/PageAreas.h"
#include "Pelmora.Presentation/Pages/GlobalToastView.h"

namespace Pelmora::Bootstrap {

using Platform::Task;
using Presentation::Canvas;
using Presentation::TruckHomeAction;

GlobalPlayerPages::GlobalPlayerPages(const PlayerServices& player, const PlayerState& state, PagesPlace place,
    std::shared_ptr<Presentation::IPelmoraMusicSession> music, const Core::Domain::ISessionClock& clock)
    : context(std::make_shared<PagesContext>(player, state, place, std::move(music), clock)) {
    context->Areas = CreatePageAreas(context);
}

Task<> GlobalPlayerPages::LoadAsync(std::shared_ptr<PagesContext> context) {
    for (const auto& area : std::vector(context->Areas)) {
        try {
            co_await area->LoadAsync();
        } catch (...) {
            if (context->IsDisposed()) co_return;
            Platform::LogFailure("pages", std::current_exception());
            context->ShowToast("globalPages.serviceUnavailable");
        }
    }
    context->Loaded = true;
}

void GlobalPlayerPages::Tick() {
    if (!context->Loaded) return;
    context->Toast.Tick();
    for (const auto& area : context->Areas) area->Tick();
}

void GlobalPlayerPages::Draw(const Canvas& screen, bool overlaysOnly) {
    if (!context->Loaded) return;
    const auto gates = Gates();
    if (!overlaysOnly) {
        const Presentation::Gui::EnabledScope enabled(gates.PageTakesInput());
        for (const auto& area : context->Areas) area->DrawPage(screen);
    }
    const auto drawMessage = [&] { Presentation::GlobalToastView::Draw(screen, context->Toast); };
    for (const auto& area : context->Areas) area->DrawOverlay(screen);
    // What is said during a question about the cloud save belongs to it, and must not be hidden by it.
    if (!gates.CloudCovers) drawMessage();
    for (const auto& area : context->Areas) area->DrawOverMessages(screen);
    if (gates.CloudCovers) drawMessage();
}

void GlobalPlayerPages::DrawOnHome(const Canvas& home) {
    for (const auto& area : context->Areas) area->DrawOnHome(home);
}

void GlobalPlayerPages::Open(TruckHomeAction button) {
    if (auto* area = context->FindArea(button)) area->Open();
}

void GlobalPlayerPages::Equip(Presentation::TruckScreenHooks& hooks) const {
    for (const auto& area : context->Areas) area->Equip(hooks);
}

bool GlobalPlayerPages::IsSaving() const {
    return std::ranges::any_of(context->Areas, &PageArea::IsSaving);
}

}  // namespace Pelmora::Bootstrap
