#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Research/Truck0/ReviewedArtifact.h"
#include "Pelmora.Research/Truck0/Truck0RepresentativePlaytestScenario.h"

namespace Pelmora::Research {

// The studies that chose how customers come and wait after level 99: a search in three stages, and long simulated
// careers that tested its result.
struct Truck0PostCapEvidence {
    std::string CandidateFingerprint;
    ReviewedArtifact Discovery, Confirmation, Holdout, LongRun;
    // Hashes of the customers' times, as changed after a playtest, and of the study about them.
    std::string AdjustedCandidateFingerprint, AdjustedEvidenceHash;
};

// Eight runs for testers to try at the ramen truck after level 99. They differ in how customers come and wait.
class Truck0PostCapPlaytestManifest {
public:
    // Creates the runs from the results of the studies, with the equipment in `gameplayLoadout`. Throws an
    // InvalidDataException if a result is incomplete or was changed after its review.
    static Truck0PostCapPlaytestManifest Parse(const Truck0PostCapEvidence& evidence,
        std::shared_ptr<const Truck0::Application::Truck0ShopGameplayLoadout> gameplayLoadout);

    std::int32_t TemplateCount() const { return static_cast<std::int32_t>(scenarios.size()); }
    const Truck0RepresentativePlaytestScenario& CreateScenario(std::int32_t templateIndex) const;

private:
    std::vector<Truck0RepresentativePlaytestScenario> scenarios;
};

}  // namespace Pelmora::Research
