#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Time/SessionTime.h"

namespace Pelmora::Core::Domain {

// An event as the rules ask for it.
struct RunEventDraft {
    std::string Kind;
    std::string SubjectId;  // empty for none
    std::string Data;       // "key=value" pairs joined by ";"

    RunEventDraft(std::string kind, std::string subjectId = {}, std::string data = {});
};

// Something that the rules want to happen later.
struct ScheduledActionDraft {
    SessionTime DueAt;  // in the run's time, not counted from now
    std::int32_t Priority;
    std::string Kind;
    std::string SubjectId;
    std::string Data;

    ScheduledActionDraft(
        SessionTime dueAt, std::int32_t priority, std::string kind, std::string subjectId = {}, std::string data = {});
};

// What a call to the rules brings about: events now, then actions later. Rules never change the session themselves.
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
