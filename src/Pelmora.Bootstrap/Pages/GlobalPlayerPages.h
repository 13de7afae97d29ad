#pragma once

#include "Pelmora.Bootstrap/Loading/OperationLoadingPresenter.h"
#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Bootstrap/Player/PlayerServices.h"

namespace Pelmora::Bootstrap {

// The pages and messages that lie over a screen of the game. Home has one set of them with every page; a truck's screen
// has another that shows only what may come up while the player cooks.
//
// This front keeps the order of things; what happens on a page is the business of its area.
class GlobalPlayerPages {
public:
    GlobalPlayerPages(const PlayerServices& player, const PlayerState& state, PagesPlace place,
        std::shared_ptr<Presentation::IPelmoraMusicSession> music,
        const Core::Domain::ISessionClock& clock = Presentation::EngineUnscaledSessionClock::Shared());
    ~GlobalPlayerPages() { context->Dispose(); }
    GlobalPlayerPages(const GlobalPlayerPages&) = delete;

    Platform::Task<> LoadAsync() { return context->LoadAsync(); }
    void Tick();
    void Draw(const Presentation::Canvas& screen);

    // The buttons at home that lead to the pages, and what they do.
    std::vector<Presentation::HomeButton> Buttons() const;
    void Open(std::string_view buttonId);
    void Equip(Presentation::TruckScreenHooks& hooks) const;

    PageGates Gates() const { return context->Gates(); }
    bool IsSaving() const;
    PagesContext& Context() { return *context; }
    template <class T>
    T& Area() const {
        return context->Area<T>();
    }

private:
    std::shared_ptr<PagesContext> context;
    std::optional<Core::Application::OperationWaitState::Lease> wait;  // while the player has to
    Presentation::ToastPlace placeOfToast = Presentation::ToastPlace::Bottom;
};

}  // namespace Pelmora::Bootstrap
