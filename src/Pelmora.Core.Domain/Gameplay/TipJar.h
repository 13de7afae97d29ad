#pragma once

#include <cstdint>

#include "Pelmora.Core.Domain/Time/SessionTime.h"

namespace Pelmora::Core::Domain {

// The tip jar on a truck's counter. It holds four tips until the player collects them; further tips are lost. While it
// is full, the player is reminded every five seconds.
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
    // If the result is Filled, the caller must schedule a reminder to empty the jar, at the time NextReminder().
    Added Add(std::int32_t coins, SessionTime now);

    // Call this when a reminder is due. Returns false if the player has emptied the jar in the meantime. If true, the
    // caller must schedule the next reminder at NextReminder().
    bool Remind(SessionTime now);
    SessionTime NextReminder() const { return nextReminder; }

    void Collect();
    // Empties the jar without collecting the tips. At the end of a run, the remaining tips are lost.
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
