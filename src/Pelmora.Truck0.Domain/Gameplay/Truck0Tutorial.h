#pragma once

#include <cstdint>
#include <string_view>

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

inline constexpr std::string_view Version = "truck0-first-run-tutorial.v1";
// The fingerprint of every tutorial run depends on this: never change it.
inline constexpr std::string_view SourceFingerprint =
    "376ef01853e057ae266e26c741cdea6a71f22a86710f937a24ee66d5c591190d";
inline constexpr std::int64_t CustomerPatienceMilliseconds = 30'000;
inline constexpr std::int64_t HandFrameMilliseconds = 200;

// What to do next in a run in which this has happened.
Truck0TutorialStep CurrentStep(const Truck0BaseRamenRules& rules, const Core::Domain::RunEventList& events);
// Which of its two pictures the pointing hand shows.
std::int32_t HandFrameAt(std::int64_t sessionMilliseconds);

}  // namespace Truck0Tutorial
}  // namespace Pelmora::Truck0::Domain
