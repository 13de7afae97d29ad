#pragma once

#include <string>
#include <vector>

#include "Pelmora.Research/Runs/TruckResearch.h"

// Everybody whom research lets play.
namespace Pelmora::Research::Players {

// Those who resemble people, from the one who fares worst to the one who fares best. Each stands for many: "casual-7" is
// the seventh of them, with luck, slips and habits of their own, and "casual" the first.
const std::vector<std::string>& Usual();
// The one with this number; players who are no people have none, and remain themselves.
std::string Number(const std::string& id, std::int64_t number);
// All of them without a number: "casual" for "casual-7".
std::string KindOf(const std::string& id);

// The player with this id plays a run that has just begun to its end. A stranger to the truck fails with an
// ArgumentException.
SimulatedRun Play(const TruckResearch& truck, const std::string& id, std::unique_ptr<Core::Domain::TruckRun> run,
    const ObserveRun& observe);

// Names them all, each with what they model.
std::string Describe();

}  // namespace Pelmora::Research::Players
