#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Time/SessionTime.h"

namespace Pelmora::Core::Domain {

// The order of actions that are due at the same time: the lowest number comes first.
namespace ScheduledActionPriorities {

inline constexpr std::int32_t DeviceCompletion = 100;
inline constexpr std::int32_t PlayerCommand = 200;
inline constexpr std::int32_t PatienceTimeout = 300;
inline constexpr std::int32_t CustomerRelease = 400;
inline constexpr std::int32_t Arrival = 500;

}  // namespace ScheduledActionPriorities

// A future step of a run, such as a customer's arrival.
struct ScheduledAction {
    std::int64_t Sequence;  // number in the order of scheduling, from 1
    SessionTime DueAt;
    std::int32_t Priority;
    std::string Kind;
    std::string SubjectId;
    std::string Data;
};

}  // namespace Pelmora::Core::Domain
