#pragma once

#include "Pelmora.Research/Runs/ShopTruckResearch.h"

namespace Pelmora::Research {

// The burger truck's runs.
class Truck2Research final : public ShopTruckResearch {
public:
    Truck2Research();

    void PlayWell(const Core::Domain::TruckRun& run, const Press& press) const override;
    std::span<const char* const> CommandKinds() const override;
    std::span<const char* const> Targets() const override;
    void Check(const Core::Domain::TruckRun& run) const override;

private:
    std::unique_ptr<Core::Domain::TruckRun> Create(
        Core::Domain::RunSessionId id, std::uint64_t seed, PurchasedItems items) const override;
};

}  // namespace Pelmora::Research
