#pragma once

#include "Pelmora.Bootstrap/Loading/SceneHost.h"
#include "Pelmora.Presentation/Home/TruckHomeView.h"

namespace Pelmora::Bootstrap {

// The host of the home scene: shows the home page with the other pages over it, and loads a truck's scene when the
// player presses PLAY or SHOP.
class TruckHomeEntry final : public SceneHost {
public:
    TruckHomeEntry() : SceneHost("home", PagesPlace::Home) {}

    void OnUpdate(double seconds) override;
    void OnGui() override;

private:
    Platform::Task<bool> OpenAsync(PlayerState state) override;
    void Rehearse(Presentation::DrawObserver observe) override;
    void OnOpened() override;
    void OnFailed(std::exception_ptr) override;

    bool IsReady() const { return pages && !IsLoading() && failure.empty(); }
    bool CanNavigate() const { return IsReady() && pages->Gates().CanNavigateHome(); }

    void RouteMusic();
    // Returns the id of the button that the player pressed; empty if none.
    std::string_view DrawHome(const Presentation::Canvas& screen);
    void DrawFailure(const Presentation::Canvas& screen);
    void Act(std::string_view button);
    void OpenModule(Core::Domain::TruckContentModule module);

    std::string failure;
    bool leaving = false;  // the next scene is being loaded
};

}  // namespace Pelmora::Bootstrap
