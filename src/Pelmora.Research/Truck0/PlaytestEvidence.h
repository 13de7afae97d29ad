#pragma once

#include <string_view>

#include "Pelmora.Research/Runs/RunTrace.h"
#include "Pelmora.Research/Truck0/Truck0RepresentativePlaytestScenario.h"

// A playtest file: a balance file with the reviewed results of the studies ("artifacts") from which the balance comes.
// The JSON document has a "candidateFingerprint" and, for each artifact, its "text", the "digest" of that text and its
// "evidenceHash".
namespace Pelmora::Research::PlaytestEvidence {

bool IsIn(std::string_view document);
// Returns the run to play at the chosen level. After level 99 there are several runs; choice.Passed selects one of
// them.
Truck0RepresentativePlaytestScenario FindScenario(const RunChoice& choice);

}  // namespace Pelmora::Research::PlaytestEvidence
