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

// The names of the game's scenes.
namespace Scenes {
inline const std::string Start = "00_Bootstrap";
inline const std::string Home = "10_Shell";
inline const std::string Gameplay = "20_Gameplay";
}  // namespace Scenes

// What the scene that opens a loading page tells the scene that closes it.
struct SceneRequest {
    Core::Domain::TruckContentModule StartMode = Core::Domain::TruckContentModule::Gameplay;
    std::string Notice;  // key of a text that home shows the player
};

// Lies over everything while the player waits for a scene or a page, and takes every press. At first the window keeps its
// picture: only what takes longer is worth a page of its own, which then stays long enough to be seen.
class SceneLoadingPresenter final : public Platform::Component {
public:
    // One time of waiting. It outlives the scene that began it.
    class Session : public std::enable_shared_from_this<Session> {
    public:
        Session();

        bool IsVisible() const { return visible; }
        // The bar never goes back.
        void ReportProgress(double value) { progress.ReportProgress(value); }
        // Prepares the pictures that the screen below shows first, then gives way to it.
        Platform::Task<> CompleteAsync(std::vector<std::string> pictures);
        // Gives way to what comes now, once whoever saw the page come has seen what it is, and its bar full unless the work
        // has failed. The page with which the game starts holds nobody up.
        Platform::Task<> FinishAsync(bool failed = false);
        void End() { visible = false; }

        SceneRequest Request;
        std::function<void()> GoBack;  // for a player who need not wait: the page then has a button for it

    private:
        friend class SceneLoadingPresenter;
        static constexpr std::int64_t MinimumVisibleMilliseconds = 300, FullBarMilliseconds = 50;
        void Draw();

        Presentation::EngineUnscaledSessionClock clock;
        Core::Application::LoadingProgressPresentation progress{clock};
        const std::vector<std::string> illustrations;
        bool visible = true;
        std::int64_t seenSince = -1;  // the page itself
    };

    SceneLoadingPresenter() : Component(-19000) {}

    // Goes on with the waiting that the last scene began, or begins it.
    static std::shared_ptr<Session> BeginInitialization();
    // Whether the page is there, and not the picture that the window kept.
    static bool IsPageSeen();
    // Changes the scene behind the page, one at a time: while one is on its way, others are ignored. When the new scene
    // cannot be opened, the player lands at home and is told so.
    static void LoadScene(std::string scene, SceneRequest request = {});
    // The same for a journey home that must not get lost: it follows the scene that is on its way.
    static void LoadHome(std::string notice);

    void OnGui() override;
    void OnDestroy() override;

private:
    static SceneLoadingPresenter& Current();
    static Platform::Task<> LoadSceneAsync(std::string scene, SceneRequest request);

    std::shared_ptr<Session> session;
    bool changes = false;  // a scene is on its way
    std::optional<std::string> nextNotice;  // after it, the player goes home with this one
};

}  // namespace Pelmora::Bootstrap
