#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Presentation/Trucks/TrucksPageView.h"

namespace Pelmora::Bootstrap {

// The page of all trucks, where the player chooses one or buys another.
class TrucksArea final : public PageArea {
public:
    explicit TrucksArea(std::shared_ptr<PagesContext> pages) : PageArea(std::move(pages)), view(this->pages->Clock) {}

    std::optional<Presentation::HomeButton> Button() const override {
        return Presentation::HomeButton{.Id = "home.trucks", .Picture = "Shared/UI/btn-trucks"};
    }
    void DrawPage(const Presentation::Canvas& page) override;
    std::string_view Music() const override { return pages->Truck().Music; }

    void Report(PageGates& gates) const override;

private:
    // The purchase of a truck whose result is not known yet. A retry sends the same operation id, so that the player
    // pays only once.
    struct PendingTruckUnlock {
        std::string OperationId, TruckId;
        std::int64_t ExpectedRevision;
    };

    Presentation::TrucksPageSnapshot Trucks() const;
    void Close();
    Platform::Task<> SelectAsync(std::string truckId);
    void Unlock(const std::string& truckId);
    Platform::Task<> UnlockAsync(PendingTruckUnlock unlock);

    Presentation::TrucksPageView view;
    std::optional<PendingTruckUnlock> pendingUnlock;
};

}  // namespace Pelmora::Bootstrap
