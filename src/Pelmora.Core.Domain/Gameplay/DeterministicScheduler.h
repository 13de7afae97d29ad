#pragma once

#include <cstdint>
#include <optional>
#include <set>

#include "Pelmora.Core.Domain/Gameplay/RunRuleEffects.h"
#include "Pelmora.Core.Domain/Gameplay/ScheduledAction.h"

namespace Pelmora::Core::Domain {

// By time, then by priority, then in the order of scheduling.
struct ScheduledActionComparer {
    bool operator()(const ScheduledAction& a, const ScheduledAction& b) const;
};

// What is still to happen in a run, handed out one by one in an order that depends on nothing else.
class DeterministicScheduler {
public:
    std::size_t Count() const { return pending.size(); }
    void Schedule(ScheduledActionDraft draft, SessionTime currentTime);

    // Each takes the first action off when it is due by the time asked for.
    std::optional<ScheduledAction> TryTakeThrough(SessionTime time);
    std::optional<ScheduledAction> TryTakeBefore(SessionTime time);
    // What comes before a command of that time: of the same instant, only the work of devices.
    std::optional<ScheduledAction> TryTakeBeforeCommand(SessionTime commandTime);

    void Clear() { pending.clear(); }

private:
    std::optional<ScheduledAction> TakeFirst();

    std::set<ScheduledAction, ScheduledActionComparer> pending;
    std::int64_t nextSequence = 1;
};

}  // namespace Pelmora::Core::Domain
