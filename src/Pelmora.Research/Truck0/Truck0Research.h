/*
 * Declares how the ramen truck takes part in code that handles a truck through ITruckResearch: a
 * run is created from a seed, level and purchases, or rebuilt from a trace, and can then be played
 * and checked.
 */
#pragma once

#include "Pelmora.Research/Runs/ITruckResearch.h"
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenRunFixture.h"

namespace Pelmora::Research {

// The ramen truck's runs.
class Truck0Research final : public ITruckResearch {
public:
    // What the game plays at this level with these purchases.
    static Truck0::Domain::BaseRamenRunFixture CreateFixture(
        std::int32_t level, std::span<const std::string> purchasedItemIds);

    const Core::Application::TruckContent& Content() const override;

    std::unique_ptr<Core::Domain::TruckRun> Create(Core::Domain::RunSessionId id, std::uint64_t seed,
        std::int32_t level, std::span<const std::string> purchasedItemIds) const override;
    // Unlike Create, this takes no purchases.
    BeginRun AtLevel(std::int32_t level, std::uint64_t seed) const override;
    std::unique_ptr<Core::Domain::TruckRun> Rebuild(const RunTrace& trace) const override;

    // `run` is const, so the player acts through `press`.
    void PlayWell(const Core::Domain::TruckRun& run, const Press& press) const override;
    // The span owns nothing: the array and its texts must outlive the caller's use.
    std::span<const char* const> CommandKinds() const override;
    std::span<const char* const> Targets() const override;

    void Check(const Core::Domain::TruckRun& run) const override;
};

}  // namespace Pelmora::Research
