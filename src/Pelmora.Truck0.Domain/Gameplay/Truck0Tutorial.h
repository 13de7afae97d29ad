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

// Guides a new player through the first ramen. The player may do the steps in any order.
namespace Truck0Tutorial {

inline constexpr std::string_view Version = "truck0-first-run-tutorial.v1";
// The fingerprint of every tutorial run depends on this text: never change it.
inline constexpr std::string_view SourceFingerprint =
    "376ef01853e057ae266e26c741cdea6a71f22a86710f937a24ee66d5c591190d";
inline constexpr std::int64_t CustomerPatienceMilliseconds = 30'000;
inline constexpr std::int64_t HandFrameMilliseconds = 200;

// Returns the player's next step. `events` are all events of the run so far.
Truck0TutorialStep CurrentStep(const Truck0BaseRamenRules& rules, const Core::Domain::RunEventList& events);
// Returns which of the pointing hand's two pictures to show at this time: 0 or 1.
std::int32_t HandFrameAt(std::int64_t sessionMilliseconds);

}  // namespace Truck0Tutorial
}  // namespace Pelmora::Truck0::Domain
