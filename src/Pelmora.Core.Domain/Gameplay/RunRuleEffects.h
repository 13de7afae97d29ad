#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Time/SessionTime.h"

namespace Pelmora::Core::Domain {

// An event that the truck's rules want to record. RunSession adds the number and the time.
struct RunEventDraft {
    std::string Kind;
    std::string SubjectId;  // empty for none
    std::string Data;       // "key=value" pairs joined by ";"

    RunEventDraft(std::string kind, std::string subjectId = {}, std::string data = {});
};

// An action that the truck's rules schedule for later in the run.
struct ScheduledActionDraft {
    SessionTime DueAt;  // time since the start of the run, not from now
    std::int32_t Priority;
    std::string Kind;
    std::string SubjectId;
    std::string Data;

    ScheduledActionDraft(
        SessionTime dueAt, std::int32_t priority, std::string kind, std::string subjectId = {}, std::string data = {});
};

// The result of a call to a truck's rules: events to record now and actions for later. RunSession applies both.
struct RunRuleEffects {
    std::vector<RunEventDraft> Events;
    std::vector<ScheduledActionDraft> ScheduledActions;

    void Emit(std::string kind, std::string subjectId = {}, std::string data = {}) {
        Events.emplace_back(std::move(kind), std::move(subjectId), std::move(data));
    }
    void Schedule(std::int64_t dueAtMilliseconds, std::int32_t priority, std::string kind, std::string subjectId = {},
        std::string data = {}) {
        ScheduledActions.emplace_back(
            SessionTime(dueAtMilliseconds), priority, std::move(kind), std::move(subjectId), std::move(data));
    }
};

}  // namespace Pelmora::Core::Domain
