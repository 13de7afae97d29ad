/*
 * Builds the drafts that the rules hand to RunSession, and checks them here, before they reach the
 * event list or the scheduler.
 */
#include "Pelmora.Core.Domain/Gameplay/RunRuleEffects.h"

#include "Pelmora.Core.Domain/Gameplay/StableIdentifier.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Domain {

// The kind is required, the subject may be empty, and the data is stored as given.
RunEventDraft::RunEventDraft(std::string kind, std::string subjectId, std::string data)
    : Kind(StableIdentifier::Require(std::move(kind), "kind")),
      SubjectId(StableIdentifier::RequireOptional(std::move(subjectId), "subjectId")), Data(std::move(data)) {}

ScheduledActionDraft::ScheduledActionDraft(
    SessionTime dueAt, std::int32_t priority, std::string kind, std::string subjectId, std::string data)
    : DueAt(dueAt), Priority(priority), Data(std::move(data)) {
    // Checked before the kind and the subject, so a negative priority is reported first; 0 is
    // allowed.
    if (priority < 0)
        throw Platform::ArgumentOutOfRangeException("priority", "Scheduled action priority cannot be negative.");
    Kind = StableIdentifier::Require(std::move(kind), "kind");
    SubjectId = StableIdentifier::RequireOptional(std::move(subjectId), "subjectId");
}

}  // namespace Pelmora::Core::Domain
