#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Research/Runs/RandomPlay.h"

// Runs that somebody wants to study, as documents to be kept and passed on. The burger and the bundt-cake truck have
// them.
namespace Pelmora::Research::Studies {

// The run of a usual player at this level. The document's fingerprint tells when a figure was changed by hand.
std::string Write(std::string_view truckId, std::int32_t level, std::int64_t seed);
// Plays the run of a document.
PlayedRun Play(std::string_view json);

}  // namespace Pelmora::Research::Studies
