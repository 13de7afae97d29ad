#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Research/Truck0/ReviewedArtifact.h"
#include "Pelmora.Research/Truck0/Truck0RepresentativePlaytestScenario.h"

namespace Pelmora::Research {

// The results of the balance studies that chose the figures for a Truck0RepresentativePlaytestManifest.
struct Truck0PlaytestEvidence {
    std::string CandidateFingerprint;
    ReviewedArtifact Search;  // the study that chose the customers' patience and the penalties
    ReviewedArtifact Audit;  // the study that checked the patience and the penalties that the study `Search` chose
    ReviewedArtifact Parent;  // the study that chose how often customers come, and their extra patience for big orders
    ReviewedArtifact Ownership;  // levels at which players buy their items
};

// A balance for testers to try. It sets how customers come and wait at levels 6 to 99, and which items a player owns at
// each level.
class Truck0RepresentativePlaytestManifest {
public:
    static constexpr std::array RepresentativeLevels{6, 15, 24, 35, 51, 67, 76, 90, 99};

    // Throws an InvalidDataException if `evidence` is incomplete or was changed after its review.
    static Truck0RepresentativePlaytestManifest Parse(const Truck0PlaytestEvidence& evidence);

    // Returns the run for testers. Throws an ArgumentOutOfRangeException unless `level` is in RepresentativeLevels.
    Truck0RepresentativePlaytestScenario CreateScenario(std::int32_t level) const;
    const Truck0RepresentativePlaytestBand& RequireAuditedBand(std::int32_t level) const;
    const std::shared_ptr<const Truck0::Application::Truck0ShopGameplayLoadout>& RequireBalancedLoadout(
        std::int32_t level) const;

private:
    using Loadout = std::shared_ptr<const Truck0::Application::Truck0ShopGameplayLoadout>;

    std::string candidateFingerprint, evidenceHash;
    std::vector<Truck0RepresentativePlaytestBand> bands;  // the balance of each level, from level 6
    std::vector<Loadout> loadouts;  // one for each level, from level 1
};

}  // namespace Pelmora::Research
