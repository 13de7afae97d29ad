#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Research/Truck0/ReviewedArtifact.h"
#include "Pelmora.Research/Truck0/Truck0RepresentativePlaytestScenario.h"

namespace Pelmora::Research {

// What a balance for the ramen truck was found by: a search for its patience and penalties, the audit of the result, the
// earlier search that it goes back to, and how players get to their equipment.
struct Truck0PlaytestEvidence {
    std::string CandidateFingerprint;
    ReviewedArtifact Search, Audit, Parent, Ownership;
};

// A balance that has passed its audit and waits for people to try it out: for every level from 6 on how customers come
// and wait, and for every level what a player owns by then.
class Truck0RepresentativePlaytestManifest {
public:
    static constexpr std::array RepresentativeLevels{6, 15, 24, 35, 51, 67, 76, 90, 99};

    // Fails with an InvalidDataException unless the artifacts are those that were reviewed, and complete.
    static Truck0RepresentativePlaytestManifest Parse(const Truck0PlaytestEvidence& evidence);

    // The run to be tried out at one of the representative levels.
    Truck0RepresentativePlaytestScenario CreateScenario(std::int32_t level) const;
    const Truck0RepresentativePlaytestBand& RequireAuditedBand(std::int32_t level) const;
    const std::shared_ptr<const Truck0::Application::Truck0ShopGameplayLoadout>& RequireBalancedLoadout(
        std::int32_t level) const;

private:
    using Loadout = std::shared_ptr<const Truck0::Application::Truck0ShopGameplayLoadout>;

    std::string candidateFingerprint, evidenceHash;
    std::vector<Truck0RepresentativePlaytestBand> bands;  // from level 6 on
    std::vector<Loadout> loadouts;  // from level 1 on
};

}  // namespace Pelmora::Research
