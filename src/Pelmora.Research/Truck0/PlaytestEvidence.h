#pragma once

#include <string_view>

#include "Pelmora.Research/Runs/RunTrace.h"
#include "Pelmora.Research/Truck0/Truck0RepresentativePlaytestScenario.h"

// A playtest file is a JSON document with the reviewed studies behind a proposed balance. Each study ("artifact") has a
// "text" with its result, the "digest" of that text and an "evidenceHash".
namespace Pelmora::Research::PlaytestEvidence {

bool IsIn(std::string_view document);
// Returns the run for `choice.Level` from the playtest file `choice.Document`. A file for players who have passed level
// 99 has eight runs, which take turns: `choice.Passed` tells how often the player has passed level 99.
Truck0RepresentativePlaytestScenario FindScenario(const RunChoice& choice);

}  // namespace Pelmora::Research::PlaytestEvidence
