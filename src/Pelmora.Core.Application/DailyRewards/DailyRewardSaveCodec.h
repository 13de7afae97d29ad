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

// Stores the events and claims of the current day in the save. Reading replays them and throws if they break the rules.
namespace DailyRewardSaveCodec {

// Throws an InvalidDataException if the stored day is damaged or breaks the rules of DailyRewardPolicy.
DailyRewardSaveRecord Read(const SaveGamePayloadDocument& document,
    const Domain::TablesOf<Domain::DailyRewardTasks>& tables = Domain::DailyRewardTasks::Tables());
void Write(SaveGamePayloadDocument& document, const DailyRewardSaveRecord& record);

// Returns the event as JSON text, in the form in which the save stores all events of a day.
std::string WriteSingleEvent(const Domain::DailyRewardEvent& event);
// Returns the event in a text from WriteSingleEvent. Returns none for the text of any other day: one without events,
// with several events or with a claimed reward. Throws an InvalidDataException if the text is damaged.
std::optional<Domain::DailyRewardEvent> ReadSingleEvent(std::string_view stateJson);

}  // namespace DailyRewardSaveCodec

}  // namespace Pelmora::Core::Application
