#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Persistence/SaveGamePayloadDocument.h"
#include "Pelmora.Core.Domain/DailyRewards/DailyRewardState.h"

namespace Pelmora::Core::Application {

// The current day's tasks and rewards, as the save stores them.
struct DailyRewardSaveRecord {
    std::shared_ptr<const Domain::DailyRewardState> State;  // null before the first day
    std::int64_t Revision = 0;                              // number of changes so far
};

// Stores the events and claims of the current day in the save. Reading replays them, so that a day which the
// rules do not allow is refused.
namespace DailyRewardSaveCodec {

// Throws an InvalidDataException if the stored day is damaged or breaks the rules of DailyRewardPolicy.
DailyRewardSaveRecord Read(const SaveGamePayloadDocument& document,
    const Domain::TablesOf<Domain::DailyRewardTasks>& tables = Domain::DailyRewardTasks::Tables());
void Write(SaveGamePayloadDocument& document, const DailyRewardSaveRecord& record);

// WriteSingleEvent stores an event as a day that contains nothing else. ReadSingleEvent returns none if the day has
// other content, and throws an InvalidDataException if the text is not a valid day.
std::optional<Domain::DailyRewardEvent> ReadSingleEvent(std::string_view stateJson);
std::string WriteSingleEvent(const Domain::DailyRewardEvent& event);

}  // namespace DailyRewardSaveCodec

}  // namespace Pelmora::Core::Application
