#pragma once

#include "Pelmora.Research/Runs/ITruckResearch.h"

namespace Pelmora::Research {

// The ice-cream truck's runs.
class Truck1Research final : public ITruckResearch {
public:
    std::string_view TruckId() const override { return "truck1"; }

    BeginRun AtLevel(std::int32_t level, std::uint64_t seed) const override;
    BeginRun AtRandom(std::uint64_t seed, Core::Domain::IRandomSource& random) const override;
    std::unique_ptr<Core::Domain::TruckRun> Rebuild(const RunTrace& trace) const override;

    void PlayWell(const Core::Domain::TruckRun& run, const Press& press) const override;
    std::span<const char* const> CommandKinds() const override;
    std::span<const char* const> Targets() const override;

    void Check(const Core::Domain::TruckRun& run) const override;
};

}  // namespace Pelmora::Research
