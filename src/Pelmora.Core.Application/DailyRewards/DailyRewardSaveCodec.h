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
    std::shared_ptr<const Domain::DailyRewardState> State;  // null if the save contains no daily tasks yet
    std::int64_t Revision = 0;                              // number of changes so far
};

// Stores the events and claims of the current day in the save. Reading replays them and throws if they break the rules.
namespace DailyRewardSaveCodec {

// Returns the daily tasks in the save. Throws an InvalidDataException if they are damaged or break the rules of
// DailyRewardPolicy.
DailyRewardSaveRecord Read(const SaveGamePayloadDocument& document,
    const Domain::TablesOf<Domain::DailyRewardTasks>& tables = Domain::DailyRewardTasks::Tables());
void Write(SaveGamePayloadDocument& document, const DailyRewardSaveRecord& record);

// Returns the event as JSON text, in the form in which the save stores all events of a day.
std::string WriteSingleEvent(const Domain::DailyRewardEvent& event);
// Reads a text from WriteSingleEvent. Returns none if the text contains no event, several events or a claimed reward.
// Throws an InvalidDataException if the text is damaged.
std::optional<Domain::DailyRewardEvent> ReadSingleEvent(std::string_view stateJson);

}  // namespace DailyRewardSaveCodec

}  // namespace Pelmora::Core::Application
