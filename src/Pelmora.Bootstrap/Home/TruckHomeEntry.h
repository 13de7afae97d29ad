#pragma once

#include <optional>

#include "Pelmora.Bootstrap/Loading/SceneLoadingPresenter.h"
#include "Pelmora.Bootstrap/Pages/GlobalPlayerPages.h"
#include "Pelmora.Bootstrap/QuitGuard.h"
#include "Pelmora.Presentation/Home/TruckHomeView.h"
#include "Pelmora.Presentation/Trucks/TrucksPageView.h"

namespace Pelmora::Bootstrap {

// The host of the home scene: opens the player's progress behind the loading page, then shows home, the trucks and the
// pages, and turns taps into deeds.
class TruckHomeEntry final : public Platform::Component,
                             public QuitGuard,
                             public std::enable_shared_from_this<TruckHomeEntry> {
public:
    void OnStart() override;
    void OnUpdate(double seconds) override;
    void OnGui() override;
    void OnDestroy() override;
    bool MayQuit() const override { return !saving && !(player && player->IsSaving()); }

    // Looks at what is drawn; for tests.
    Presentation::DrawObserver Observe;

private:
    // A purchase whose result is not known yet. Trying again sends the very same one, so nobody pays twice.
    struct PendingTruckUnlock {
        std::string OperationId, TruckId;
        std::int64_t ExpectedRevision;
    };

    static Platform::Task<> StartAsync(std::shared_ptr<TruckHomeEntry> self);
    bool IsReady() const { return profile && pages && !loading->IsVisible() && failure.empty(); }
    // Home finishes what it began; with nothing pending it may also go elsewhere.
    bool CanAct() const { return IsReady() && !leaving && !saving && pages->Gates().CanResolveHomeSourceOperation(); }
    bool CanNavigate() const { return CanAct() && !pendingUnlock; }

    void RouteMusic();
    Presentation::TruckHomeSnapshot HomeSnapshot() const;
    void DrawHome(const Presentation::Canvas& screen);
    void DrawTrucks(const Presentation::Canvas& screen);
    void OpenModule(Core::Domain::TruckContentModule module);

    void SelectTruck(std::string truckId);
    static Platform::Task<> SelectAsync(std::shared_ptr<TruckHomeEntry> self, std::string truckId);
    void UnlockTruck(std::string truckId);
    static Platform::Task<> UnlockAsync(std::shared_ptr<TruckHomeEntry> self, PendingTruckUnlock unlock);

    bool Owns(std::string_view truckId) const;
    int StarsOf(const Core::Domain::TruckRegistration& truck) const;

    Platform::CancellationSource lifetime;
    std::shared_ptr<SceneLoadingPresenter::Session> loading;
    std::shared_ptr<Presentation::IPelmoraMusicSession> music;
    std::shared_ptr<PlayerServices> player;
    std::optional<Core::Application::TruckPlayerProfileSnapshot> profile;
    std::unique_ptr<GlobalPlayerPages> pages;
    Presentation::TrucksPageView trucks;
    std::optional<PendingTruckUnlock> pendingUnlock;
    std::string failure;
    bool trucksOpen = false;
    bool saving = false;   // a selection or purchase is on its way to the disk
    bool leaving = false;  // the next scene is being loaded
};

}  // namespace Pelmora::Bootstrap
