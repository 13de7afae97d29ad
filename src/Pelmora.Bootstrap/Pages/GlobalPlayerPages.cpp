#include "Pelmora.Bootstrap/Pages/GlobalPlayerPages.h"

#include <algorithm>

#include "Pelmora.Bootstrap/Loading/SceneLoadingPresenter.h"
#include "Pelmora.Bootstrap/Pages/PageAreas.h"
#include "Pelmora.Bootstrap/Services/ServiceScreens.h"
#include "Pelmora.Presentation/Pages/GlobalToastView.h"

namespace Pelmora::Bootstrap {

using Presentation::Canvas;

GlobalPlayerPages::GlobalPlayerPages(const PlayerServices& player, const PlayerState& state, PagesPlace place,
    std::shared_ptr<Presentation::IPelmoraMusicSession> music, const Core::Domain::ISessionClock& clock)
    : context(std::make_shared<PagesContext>(player, state, place, std::move(music), clock)) {
    context->Areas = CreatePageAreas(context);
}

void GlobalPlayerPages::Tick() {
    if (!context->Loaded) return;
    context->Toast.Tick();
    for (const auto& area : context->Areas) area->Tick();
    // Hides the waiting ring while the player sees the loading page, an ad or a popup such as the list of accounts.
    const bool isWaiting = (Gates().IsBusy() || context->HostWorks()) && !SceneLoadingPresenter::IsPageSeen() &&
        !ServiceScreens::Current()->IsOpen();
    if (!isWaiting) wait.reset();
    else if (!wait) wait = OperationLoadingPresenter::Begin();
}

void GlobalPlayerPages::Draw(const Canvas& screen) {
    if (!context->Loaded) return;
    const auto gates = Gates();
    // If a popup of the online services is open, the player's press has opened that popup instead of a page.
    const bool mayOpenPage = gates.Working && !ServiceScreens::Current()->IsOpen();
    // Without Await(), all buttons of a page that loads slowly would ignore presses for 0.5 seconds after it appears.
    if (mayOpenPage) Presentation::Gui::Await();
    if (context->Page) {
        const Presentation::Gui::EnabledScope enabled(gates.PageTakesInput());
        context->Page->DrawPage(screen);
    }
    const auto drawMessage = [&] {
        const bool isAtTop = gates.CloudCovers || gates.SettingsOpen;
        const auto place = isAtTop ? Presentation::ToastPlace::Top
            : context->Page        ? context->Page->PlaceOfToast()
                                   : context->PlaceOfToast();
        if (place != placeOfToast) context->Toast.SlideInAgain();
        placeOfToast = place;
        Presentation::GlobalToastView::Draw(screen, context->Toast, place);
    };
    for (const auto& area : context->Areas) area->DrawOverlay(screen);
    // Messages are usually drawn behind the confetti, but in front of an open question about the cloud save.
    if (!gates.CloudCovers) drawMessage();
    for (const auto& area : context->Areas) area->DrawOverMessages(screen);
    if (gates.CloudCovers) drawMessage();
}

std::vector<Presentation::HomeButton> GlobalPlayerPages::Buttons() const {
    std::vector<Presentation::HomeButton> buttons;
    for (const auto& area : context->Areas)
        if (const auto button = area->Button()) buttons.push_back(*button);
    return buttons;
}

void GlobalPlayerPages::Open(std::string_view buttonId) {
    for (const auto& area : context->Areas)
        if (const auto button = area->Button(); button && button->Id == buttonId) return area->Open();
}

void GlobalPlayerPages::Equip(Presentation::TruckScreenHooks& hooks) const {
    for (const auto& area : context->Areas) area->Equip(hooks);
}

bool GlobalPlayerPages::IsSaving() const {
    return std::ranges::any_of(context->Areas, &PageArea::IsSaving);
}

}  // namespace Pelmora::Bootstrap
