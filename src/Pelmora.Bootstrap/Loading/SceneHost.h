#pragma once

#include <exception>
#include <memory>
#include <string>

#include "Pelmora.Bootstrap/Loading/SceneLoadingPresenter.h"
#include "Pelmora.Bootstrap/Pages/GlobalPlayerPages.h"
#include "Platform.Base/Tasks/Cancellation.h"
#include "Platform.Engine/Scenes/Component.h"

namespace Pelmora::Bootstrap {

// Loads a scene behind the loading page: first the player, then the pages, then the scene's own screen. When the scene
// closes, its tasks are cancelled, but changes to the save are still written.
class SceneHost : public Platform::Component, public std::enable_shared_from_this<SceneHost> {
public:
    void OnStart() final;
    void OnUpdate(double seconds) override;
    void OnDestroy() final;

    // Whether everything that the player did in this scene is saved.
    virtual bool MayQuit() const { return !pages || !pages->IsSaving(); }

    // For tests: receives everything that is drawn.
    Presentation::DrawObserver Observe;

    // The texts in the player's language; null until the save is loaded.
    const Core::Application::RuntimeLocalizationService* Localization() const {
        return pages ? &pages->Context().Localization : nullptr;
    }

protected:
    // `name` is the name of the scene in the log.
    SceneHost(std::string name, PagesPlace place, int depth = 0)
        : Component(depth), name(std::move(name)), place(place) {}

    // Creates the scene's screen. False if another scene is being loaded instead.
    virtual Platform::Task<bool> OpenAsync(PlayerState state) = 0;
    // Draws the screen once, invisibly, to find the pictures that it needs. They are loaded before the loading page
    // closes.
    virtual void Rehearse(Presentation::DrawObserver observe) = 0;
    // Called when the loading page has closed.
    virtual void OnOpened() = 0;
    virtual void OnFailed(std::exception_ptr failure) = 0;

    const SceneRequest& Request() const { return loading->Request; }
    bool IsLoading() const { return loading->IsVisible(); }
    bool IsClosed() const { return lifetime.IsCancellationRequested(); }

    std::shared_ptr<PlayerServices> player;
    std::unique_ptr<GlobalPlayerPages> pages;
    std::shared_ptr<Presentation::IPelmoraMusicSession> music;

private:
    Platform::Task<> StartAsync();

    const std::string name;
    const PagesPlace place;
    Platform::CancellationSource lifetime;
    std::shared_ptr<SceneLoadingPresenter::Session> loading;
};

}  // namespace Pelmora::Bootstrap
