#pragma once

#include <cstdint>
#include <optional>
#include <set>

#include "Pelmora.Core.Domain/Gameplay/RunRuleEffects.h"
#include "Pelmora.Core.Domain/Gameplay/ScheduledAction.h"

namespace Pelmora::Core::Domain {

// Orders actions by their time, then by priority, then by the order in which they were scheduled.
struct ScheduledActionComparer {
    bool operator()(const ScheduledAction& a, const ScheduledAction& b) const;
};

// The actions that are still to come in a run. Their order is always the same, so that a replay gives the same run.
class DeterministicScheduler {
public:
    std::size_t Count() const { return pending.size(); }
    void Schedule(ScheduledActionDraft draft, SessionTime currentTime);

    // Removes and returns the next action if it is due at `time` or before; otherwise none.
    std::optional<ScheduledAction> TryTakeThrough(SessionTime time);
    // Removes and returns the next action if it is due before `time`; otherwise none.
    std::optional<ScheduledAction> TryTakeBefore(SessionTime time);
    // Removes and returns the next action if it comes before a player's command at `commandTime`; otherwise none.
    std::optional<ScheduledAction> TryTakeBeforeCommand(SessionTime commandTime);

    void Clear() { pending.clear(); }

private:
    std::optional<ScheduledAction> TakeFirst();

    std::set<ScheduledAction, ScheduledActionComparer> pending;
    std::int64_t nextSequence = 1;
};

}  // namespace Pelmora::Core::Domain
