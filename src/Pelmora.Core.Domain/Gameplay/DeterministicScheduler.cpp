/*
 * Keeps the pending actions in a sorted set, so that the next one is the first element. The
 * TryTake methods look only at that element and differ just in the limit they compare it with;
 * TakeFirst then removes it.
 */
#include "Pelmora.Core.Domain/Gameplay/DeterministicScheduler.h"

#include <tuple>

namespace Pelmora::Core::Domain {

bool ScheduledActionComparer::operator()(const ScheduledAction& a, const ScheduledAction& b) const {
    // Sequence is different for each action. Without it, the set would drop an action with the
    // same time and priority as another.
    return std::tie(a.DueAt, a.Priority, a.Sequence) < std::tie(b.DueAt, b.Priority, b.Sequence);
}

void DeterministicScheduler::Schedule(ScheduledActionDraft draft, SessionTime currentTime) {
    // An action due exactly now is allowed.
    if (draft.DueAt < currentTime)
        throw Platform::InvalidOperationException("A scheduled action cannot be placed in the past.");
    pending.insert({nextSequence, draft.DueAt, draft.Priority, std::move(draft.Kind), std::move(draft.SubjectId),
        std::move(draft.Data)});
    ++nextSequence;
}

std::optional<ScheduledAction> DeterministicScheduler::TryTakeThrough(SessionTime time) {
    if (pending.empty() || pending.begin()->DueAt > time) return std::nullopt;
    return TakeFirst();
}

std::optional<ScheduledAction> DeterministicScheduler::TryTakeBefore(SessionTime time) {
    if (pending.empty() || pending.begin()->DueAt >= time) return std::nullopt;
    return TakeFirst();
}

std::optional<ScheduledAction> DeterministicScheduler::TryTakeBeforeCommand(SessionTime commandTime) {
    if (pending.empty()) return std::nullopt;
    const auto& first = *pending.begin();
    // At the same time as the command, an action goes first only if its priority value is smaller
    // than PlayerCommand.
    if (std::tie(first.DueAt, first.Priority) >= std::tie(commandTime, ScheduledActionPriorities::PlayerCommand))
        return std::nullopt;
    return TakeFirst();
}

std::optional<ScheduledAction> DeterministicScheduler::TakeFirst() {
    // The set must not be empty. Elements in a set are const, so the node is extracted to move the
    // action out.
    return std::move(pending.extract(pending.begin()).value());
}

}  // namespace Pelmora::Core::Domain
