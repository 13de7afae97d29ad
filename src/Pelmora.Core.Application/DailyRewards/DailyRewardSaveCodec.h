#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Persistence/SaveGamePayloadDocument.h"
#include "Pelmora.Core.Domain/DailyRewards/DailyRewardState.h"

namespace Pelmora::Core::Application {

// The current day's tasks as the save holds them.
struct DailyRewardSaveRecord {
    std::shared_ptr<const Domain::DailyRewardState> State;  // null before the first day
    std::int64_t Revision = 0;                              // counts the changes
};

// Keeps the current day's tasks in the save. Whoever reads them lets the day happen again.
namespace DailyRewardSaveCodec {

// Fails with an InvalidDataException when the node breaks its format or the policy's rules.
DailyRewardSaveRecord Read(const SaveGamePayloadDocument& document,
    const Domain::TablesOf<Domain::DailyRewardTasks>& tables = Domain::DailyRewardTasks::Tables());
void Write(SaveGamePayloadDocument& document, const DailyRewardSaveRecord& record);

// The text of a day with nothing but one event, the form in which an event is kept by itself. Any other day's text
// has none; what is no day's text at all is an InvalidDataException.
std::optional<Domain::DailyRewardEvent> ReadSingleEvent(std::string_view stateJson);
std::string WriteSingleEvent(const Domain::DailyRewardEvent& event);

}  // namespace DailyRewardSaveCodec

}  // namespace Pelmora::Core::Application
