#pragma once

#include "Pelmora.Bootstrap/Loading/OperationLoadingPresenter.h"
#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Bootstrap/Player/PlayerServices.h"

namespace Pelmora::Bootstrap {

// The pages, popups and messages over a screen of the game. Over a truck's screen there are only popups and messages.
//
// Most of the work is done by classes such as SettingsArea and TravelArea, which this class calls in the right order.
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

    // The home buttons that open pages. When the player presses one, call Open with its id.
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
    std::optional<Core::Application::OperationWaitState::Lease> wait;  // shows the waiting ring
    Presentation::ToastPlace placeOfToast = Presentation::ToastPlace::Bottom;
};

}  // namespace Pelmora::Bootstrap
