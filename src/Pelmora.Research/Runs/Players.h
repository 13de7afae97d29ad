#pragma once

#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Random/IRandomSource.h"
#include "Pelmora.Research/Runs/TruckResearch.h"

namespace Pelmora::Research {

// Somebody who looks up now and then, does at once all there is to do, and sometimes presses just anything. So every
// truck can be played.
struct GlancingPlayer {
    std::int32_t CarelessPercent;
    std::int32_t ShortestPauseMilliseconds, LongestPauseMilliseconds;

    // As careful and as quick as chance has it.
    static GlancingPlayer Draw(Core::Domain::IRandomSource& random);

    SimulatedRun Play(const TruckResearch& truck, std::unique_ptr<Core::Domain::TruckRun> run,
        Core::Domain::IRandomSource& random, const ObserveRun& observe = {}) const;
};

// Everybody whom research lets play.
namespace Players {

// Those who most resemble people, from the one who fares worst to the one who fares best.
std::vector<std::string> UsualFor(const TruckResearch& truck);

// The player with this id. A stranger to the truck fails with an ArgumentException.
PlayRun Require(const TruckResearch& truck, const std::string& id);

// Names them all, each with what they model.
std::string Describe();

}  // namespace Players
}  // namespace Pelmora::Research
