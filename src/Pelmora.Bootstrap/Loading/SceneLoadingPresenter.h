#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Navigation/LoadingProgressPresentation.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Pelmora.Presentation/Canvas/EngineUnscaledSessionClock.h"
#include "Platform.Base/Tasks/Cancellation.h"
#include "Platform.Engine/Scenes/World.h"

namespace Pelmora::Bootstrap {

namespace Scenes {
inline const std::string Start = "00_Bootstrap";
inline const std::string Home = "10_Shell";
inline const std::string Gameplay = "20_Gameplay";
}  // namespace Scenes

// Options that a scene passes to the next scene.
struct SceneRequest {
    Core::Domain::TruckContentModule StartMode = Core::Domain::TruckContentModule::Gameplay;
    std::string Notice;  // text key of a message that the home page shows
};

// Covers the screen and blocks all presses while a scene or page is loading. At the start of the game, the loading page
// appears at once; later after 250 ms, for at least 300 ms.
class SceneLoadingPresenter final : public Platform::Component {
public:
    // One period of loading. It outlives the scene that started it.
    class Session : public std::enable_shared_from_this<Session> {
    public:
        Session();

        bool IsVisible() const { return visible; }
        // Moves the progress bar, from 0 to 1. A lower value than before is ignored.
        void ReportProgress(double value) { progress.ReportProgress(value); }
        // Loads the pictures that the new screen shows first, then closes the loading page.
        Platform::Task<> CompleteAsync(std::vector<std::string> pictures);
        // Closes the loading page. If it appeared after the usual 250 ms, first fills its progress bar, unless loading has
        // `failed`, and keeps it until the player has seen it for 300 ms.
        Platform::Task<> FinishAsync(bool failed = false);
        void End() { visible = false; }

        SceneRequest Request;
        std::function<void()> GoBack;  // if set, the loading page has a back button that calls it

    private:
        friend class SceneLoadingPresenter;
        static constexpr std::int64_t MinimumVisibleMilliseconds = 300, FullBarMilliseconds = 50;
        void Draw();

        Presentation::EngineUnscaledSessionClock clock;
        Core::Application::LoadingProgressPresentation progress{clock};
        const std::vector<std::string> illustrations;
        bool visible = true;
        // Milliseconds from the start of loading until the loading page appeared; -1 if it has not appeared yet.
        std::int64_t appearedAfter = -1;
    };

    SceneLoadingPresenter() : Component(-19000) {}

    // Returns the running loading session, or starts one if there is none.
    static std::shared_ptr<Session> BeginInitialization();
    // Whether the player sees the loading page. In the first 250 ms of loading, it is still hidden.
    static bool IsPageSeen();
    // Loads a scene behind the loading page. Ignored while another scene is being loaded. If loading fails, the player
    // returns to home and gets a message.
    static void LoadScene(std::string scene, SceneRequest request = {});
    // Loads the home scene and shows the message `notice`, a text key. If another scene is being loaded, home is loaded
    // after it.
    static void LoadHome(std::string notice);

    void OnGui() override;
    void OnDestroy() override;

private:
    static SceneLoadingPresenter& Current();
    static Platform::Task<> LoadSceneAsync(std::string scene, SceneRequest request);

    std::shared_ptr<Session> session;
    bool isLoadingScene = false;
    std::optional<std::string> homeNotice;  // if set, the home scene is loaded next, with this message
};

}  // namespace Pelmora::Bootstrap
