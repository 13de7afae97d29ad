#pragma once

#include <optional>

#include "Pelmora.Bootstrap/Loading/SceneHost.h"
#include "Pelmora.Presentation/Home/TruckHomeView.h"
#include "Pelmora.Presentation/Trucks/TrucksPageView.h"

namespace Pelmora::Bootstrap {

// The host of the home scene: shows home, the trucks and the pages, and turns taps into deeds.
class TruckHomeEntry final : public SceneHost {
public:
    TruckHomeEntry() : SceneHost("home", PagesPlace::Home) {}

    void OnUpdate(double seconds) override;
    void OnGui() override;
    bool MayQuit() const override { return SceneHost::MayQuit() && !saving; }

private:
    // A purchase whose result is not known yet. Trying again sends the very same one, so nobody pays twice.
    struct PendingTruckUnlock {
        std::string OperationId, TruckId;
        std::int64_t ExpectedRevision;
    };

    using Self = std::shared_ptr<TruckHomeEntry>;  // for work that waits
    Self Me() { return std::static_pointer_cast<TruckHomeEntry>(shared_from_this()); }

    Platform::Task<bool> OpenAsync(PlayerState state) override;
    void Rehearse(Presentation::DrawObserver observe) override;
    void OnOpened() override;
    void OnFailed(std::exception_ptr) override;

    bool IsReady() const { return pages && !IsLoading() && failure.empty(); }
    // Home finishes what it began; with nothing pending it may also go elsewhere.
    bool CanAct() const { return IsReady() && !leaving && !saving && pages->Gates().CanResolveHomeSourceOperation(); }
    bool CanNavigate() const { return CanAct() && !pendingUnlock; }

    const std::string& CurrentTruckId() const { return pages->Context().Profile.CurrentTruckId; }

    void RouteMusic();
    Presentation::TruckHomeSnapshot HomeSnapshot() const;
    void DrawHome(const Presentation::Canvas& screen);
    void DrawTrucks(const Presentation::Canvas& screen);
    void CloseTrucks();
    void OpenModule(Core::Domain::TruckContentModule module);

    void SelectTruck(std::string truckId);
    static Platform::Task<> SelectAsync(Self self, std::string truckId);
    void UnlockTruck(std::string truckId);
    static Platform::Task<> UnlockAsync(Self self, PendingTruckUnlock unlock);

    Presentation::TrucksPageView trucks;
    std::optional<PendingTruckUnlock> pendingUnlock;
    std::string failure;
    bool trucksOpen = false;
    bool saving = false;   // a selection or purchase is on its way to the disk
    bool leaving = false;  // the next scene is being loaded
};

}  // namespace Pelmora::Bootstrap
