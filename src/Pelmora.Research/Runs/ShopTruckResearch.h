#pragma once

#include "Pelmora.Research/Runs/ITruckResearch.h"

namespace Pelmora::Research {

// A truck whose runs depend on nothing but what its player has bought: the level only opens the shop.
struct ShopTruck {
    using Run = Core::Domain::TruckRun;
    using CreateRun = std::unique_ptr<Run>(
        Core::Domain::RunSessionId id, std::uint64_t seed, std::span<const std::string> purchasedItemIds);

    Core::Application::TruckContent Content;
    CreateRun* Create;
    // As in ITruckResearch.
    void (*PlayWell)(const Run& run, const Press& press);
    std::span<const char* const> CommandKinds, Targets;
    void (*Check)(const Run& run);
};

class ShopTruckResearch final : public ITruckResearch {
public:
    explicit ShopTruckResearch(ShopTruck truck) : truck(std::move(truck)) {}

    const Core::Application::TruckContent& Content() const override { return truck.Content; }
    std::unique_ptr<Core::Domain::TruckRun> Create(Core::Domain::RunSessionId id, std::uint64_t seed, std::int32_t,
        std::span<const std::string> purchasedItemIds) const override {
        return truck.Create(std::move(id), seed, purchasedItemIds);
    }
    // With all that the shop has offered so far.
    BeginRun AtLevel(std::int32_t level, std::uint64_t seed) const override;
    std::unique_ptr<Core::Domain::TruckRun> Rebuild(const RunTrace& trace) const override;

    void PlayWell(const Core::Domain::TruckRun& run, const Press& press) const override { truck.PlayWell(run, press); }
    std::span<const char* const> CommandKinds() const override { return truck.CommandKinds; }
    std::span<const char* const> Targets() const override { return truck.Targets; }
    void Check(const Core::Domain::TruckRun& run) const override { truck.Check(run); }

private:
    const ShopTruck truck;
};

}  // namespace Pelmora::Research
