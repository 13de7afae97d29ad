#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Research/Truck0/ReviewedArtifact.h"
#include "Pelmora.Research/Truck0/Truck0RepresentativePlaytestScenario.h"

namespace Pelmora::Research {

// The studies behind a balance of the ramen truck: the search for patience and penalties, its audit, the earlier search
// that it is based on, and the levels at which players buy their items.
struct Truck0PlaytestEvidence {
    std::string CandidateFingerprint;
    ReviewedArtifact Search, Audit, Parent, Ownership;
};

// A balance that has passed its audit and that testers shall now try. It says how customers come and wait at levels 6
// to 99, and which items a player owns at each level.
class Truck0RepresentativePlaytestManifest {
public:
    static constexpr std::array RepresentativeLevels{6, 15, 24, 35, 51, 67, 76, 90, 99};

    // Throws an InvalidDataException unless the artifacts are complete and exactly as reviewed.
    static Truck0RepresentativePlaytestManifest Parse(const Truck0PlaytestEvidence& evidence);

    // Returns the run for testers. Throws an ArgumentOutOfRangeException unless `level` is in RepresentativeLevels.
    Truck0RepresentativePlaytestScenario CreateScenario(std::int32_t level) const;
    const Truck0RepresentativePlaytestBand& RequireAuditedBand(std::int32_t level) const;
    const std::shared_ptr<const Truck0::Application::Truck0ShopGameplayLoadout>& RequireBalancedLoadout(
        std::int32_t level) const;

private:
    using Loadout = std::shared_ptr<const Truck0::Application::Truck0ShopGameplayLoadout>;

    std::string candidateFingerprint, evidenceHash;
    std::vector<Truck0RepresentativePlaytestBand> bands;  // one for each level, from level 6
    std::vector<Loadout> loadouts;  // one for each level, from level 1
};

}  // namespace Pelmora::Research
