#pragma once

#include <exception>
#include <memory>
#include <string>

#include "Pelmora.Bootstrap/Loading/SceneLoadingPresenter.h"
#include "Pelmora.Bootstrap/Pages/GlobalPlayerPages.h"
#include "Platform.Base/Tasks/Cancellation.h"
#include "Platform.Engine/Scenes/Component.h"

namespace Pelmora::Bootstrap {

// Opens a scene behind the loading page: the player first, then the pages, then the screen that the scene is for. When
// it goes, what it started ends with it, except for what is being saved.
class SceneHost : public Platform::Component, public std::enable_shared_from_this<SceneHost> {
public:
    void OnStart() final;
    void OnUpdate(double seconds) override;
    void OnDestroy() final;

    // Whether nothing that the player did here still has to reach the save.
    virtual bool MayQuit() const { return !pages || !pages->IsSaving(); }

    // Looks at what is drawn; for tests.
    Presentation::DrawObserver Observe;

    // The player's language, as soon as it is known.
    const Core::Application::RuntimeLocalizationService* Localization() const {
        return pages ? &pages->Context().Localization : nullptr;
    }

protected:
    // `name` is what the log calls the scene.
    SceneHost(std::string name, PagesPlace place, int depth = 0)
        : Component(depth), name(std::move(name)), place(place) {}

    // Makes the screen of the scene; false when another scene is on its way instead.
    virtual Platform::Task<bool> OpenAsync(PlayerState state) = 0;
    // Draws the screen once, unseen, so that its pictures are there when the loading page goes.
    virtual void Rehearse(Presentation::DrawObserver observe) = 0;
    // The loading page has gone.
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
