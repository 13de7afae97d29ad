#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Research/Truck0/ReviewedArtifact.h"
#include "Pelmora.Research/Truck0/Truck0RepresentativePlaytestScenario.h"

namespace Pelmora::Research {

// What a balance for the time after the last level was found by: a search in three stages, and a long career played
// with its result.
struct Truck0PostCapEvidence {
    std::string CandidateFingerprint;
    ReviewedArtifact Discovery, Confirmation, Holdout, LongRun;
    // Of what people's remarks have made of it.
    std::string AdjustedCandidateFingerprint, AdjustedEvidenceHash;
};

// Eight ways in which customers may come once the ramen truck has reached its last level, for people to try out.
class Truck0PostCapPlaytestManifest {
public:
    // Fails with an InvalidDataException unless the artifacts are those that were reviewed, and complete. All runs are
    // played with the given truck.
    static Truck0PostCapPlaytestManifest Parse(const Truck0PostCapEvidence& evidence,
        std::shared_ptr<const Truck0::Application::Truck0ShopGameplayLoadout> gameplayLoadout);

    std::int32_t TemplateCount() const { return static_cast<std::int32_t>(scenarios.size()); }
    const Truck0RepresentativePlaytestScenario& CreateScenario(std::int32_t templateIndex) const;

private:
    std::vector<Truck0RepresentativePlaytestScenario> scenarios;
};

}  // namespace Pelmora::Research
