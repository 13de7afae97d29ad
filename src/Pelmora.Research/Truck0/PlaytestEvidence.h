#pragma once

#include <string_view>

#include "Pelmora.Research/Runs/RunTrace.h"
#include "Pelmora.Research/Truck0/Truck0RepresentativePlaytestScenario.h"

// A playtest file is a JSON document with the reviewed studies behind a proposed balance. Each study ("artifact") has a
// "text" with its result, the "digest" of that text and an "evidenceHash".
namespace Pelmora::Research::PlaytestEvidence {

bool IsIn(std::string_view document);
// Returns the run at the chosen level. After level 99, there are eight runs: choice.Passed selects one.
Truck0RepresentativePlaytestScenario FindScenario(const RunChoice& choice);

}  // namespace Pelmora::Research::PlaytestEvidence
