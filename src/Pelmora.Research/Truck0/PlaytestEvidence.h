#pragma once

#include <string_view>

#include "Pelmora.Research/Runs/RunTrace.h"
#include "Pelmora.Research/Truck0/Truck0RepresentativePlaytestScenario.h"

// What was reviewed before a playtest, as one document: "candidateFingerprint", and each artifact with its "text", the
// "digest" of that and its "evidenceHash".
namespace Pelmora::Research::PlaytestEvidence {

bool IsIn(std::string_view document);
// The run to be tried out at the level. For what comes after the last one there are several: each pass leads to the next.
Truck0RepresentativePlaytestScenario FindScenario(const RunChoice& choice);

}  // namespace Pelmora::Research::PlaytestEvidence
