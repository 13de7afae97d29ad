#pragma once

#include <cstdint>

#include "Pelmora.Core.Domain/Time/SessionTime.h"

namespace Pelmora::Core::Domain {

// The jar on a truck's counter: it holds four tips until the player collects them, loses what no longer fits, and
// reminds the player every five seconds while it is full.
class TipJar {
public:
    static constexpr std::int32_t Capacity = 4;
    static constexpr std::int64_t ReminderMilliseconds = 5000;

    std::int32_t PendingCount() const { return pendingCount; }
    std::int32_t PendingCoins() const { return pendingCoins; }
    std::int32_t CollectedCoins() const { return collectedCoins; }
    std::int32_t LostCoins() const { return lostCoins; }
    std::int32_t ReminderCount() const { return reminderCount; }
    bool IsFull() const { return pendingCount == Capacity; }

    enum class Added { Lost, Kept, Filled };
    // After Filled the truck schedules its reminder action at NextReminder().
    Added Add(std::int32_t coins, SessionTime now);

    // To be asked by the truck's reminder action. False for one that was left over from before the jar was emptied;
    // after true the next action is due at NextReminder().
    bool Remind(SessionTime now);
    SessionTime NextReminder() const { return nextReminder; }

    void Collect();
    // What is still in the jar when the run ends is nobody's.
    void Clear();

private:
    std::int32_t pendingCount = 0;
    std::int32_t pendingCoins = 0;
    std::int32_t collectedCoins = 0;
    std::int32_t lostCoins = 0;
    std::int32_t reminderCount = 0;
    SessionTime nextReminder;
};

}  // namespace Pelmora::Core::Domain
