#pragma once

#include <chrono>
#include <functional>
#include <optional>
#include <ratio>

#include "Pelmora.Core.Application/Persistence/SaveGameEnvelope.h"

namespace Pelmora::Core::Application {

// A time in steps of 100 nanoseconds, which is the precision of stored times.
using UtcTime = std::chrono::sys_time<std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>>;
// Returns the current time. Must work on any thread.
using UtcClock = std::function<UtcTime()>;

// The time at which the player's progress last changed. It helps the player choose between two saves.
namespace SaveDisplayMetadata {

inline constexpr std::string_view Node = "saveDisplay";

// Returns `candidate` with the time of its last progress: now if the progress is new, else the time in `previous`.
// Without a clock, returns `candidate` unchanged.
SaveGame Stamp(const SaveGame& previous, const SaveGame& candidate, const UtcClock& displayUtcNow);
// Whether two saves contain different progress or belong to different players.
bool ProgressDiffers(const SaveGame& a, const SaveGame& b);
// Returns the time at which the save's progress last changed; none if there is no save or no readable time.
std::optional<UtcTime> ReadUtc(const SaveGame& envelope);

}  // namespace SaveDisplayMetadata

}  // namespace Pelmora::Core::Application
