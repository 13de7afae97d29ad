#pragma once

#include <chrono>
#include <functional>
#include <optional>
#include <ratio>

#include "Pelmora.Core.Application/Persistence/SaveGameEnvelope.h"

namespace Pelmora::Core::Application {

// A moment in steps of 100 nanoseconds, as stored times have them.
using UtcTime = std::chrono::sys_time<std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>>;
// Gives the current time; any thread may ask.
using UtcClock = std::function<UtcTime()>;

// The time at which the player's progress last changed, kept in the save for the choice between two saves.
namespace SaveDisplayMetadata {

inline constexpr std::string_view Node = "saveDisplay";

// The envelope to write in place of the candidate: with the clock's time when progress differs from the previous
// save, else with the previous time. A clock that fails leaves no time; without a clock nothing is changed.
SaveGame Stamp(const SaveGame& previous, const SaveGame& candidate, const UtcClock& displayUtcNow);
// Whether the player has more, less or other progress in one of two saves than in the other.
bool ProgressDiffers(const SaveGame& a, const SaveGame& b);
// The stored time, or none where there is no save or no readable time.
std::optional<UtcTime> ReadUtc(const SaveGame& envelope);

}  // namespace SaveDisplayMetadata

}  // namespace Pelmora::Core::Application
