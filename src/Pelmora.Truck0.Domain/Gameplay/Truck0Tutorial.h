#pragma once

#include <cstdint>

#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"

namespace Pelmora::Truck0::Domain {

enum class Truck0TutorialStep : std::int32_t {
    Disabled,
    StartNoodles,
    PlaceBowl,
    AddBroth,
    WaitForNoodles,
    CollectNoodles,
    ServePlate,
    PourTea,
    Completed,
    WaitForCustomer,
};

// Leads a new player through their first ramen. It only watches: what has been done once, in whatever order, is not
// asked for again.
namespace Truck0Tutorial {

inline constexpr std::int64_t HandFrameMilliseconds = 200;

// What to do next in a run in which this has happened.
Truck0TutorialStep CurrentStep(const Truck0BaseRamenRules& rules, const Core::Domain::RunEventList& events);
// Which of its two pictures the pointing hand shows.
std::int32_t HandFrameAt(std::int64_t sessionMilliseconds);

}  // namespace Truck0Tutorial
}  // namespace Pelmora::Truck0::Domain
