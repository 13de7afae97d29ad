/*
 * Counts tips into and out of the jar. Filling it sets the first reminder time, and each
 * successful Remind sets the next until the jar is emptied.
 */
#include "Pelmora.Core.Domain/Gameplay/TipJar.h"

namespace Pelmora::Core::Domain {

using Platform::CheckedAdd;

TipJar::Added TipJar::Add(std::int32_t coins, SessionTime now) {
    if (IsFull()) {
        lostCoins = CheckedAdd(lostCoins, coins);
        return Added::Lost;
    }
    pendingCoins = CheckedAdd(pendingCoins, coins);
    ++pendingCount;
    if (!IsFull()) return Added::Kept;
    nextReminder = now.Add(ReminderMilliseconds);
    return Added::Filled;
}

bool TipJar::Remind(SessionTime now) {
    // Drops reminders of an earlier filling: if the jar fills at 1000, is emptied and fills again
    // at 3000, the reminder at 6000 is refused because 8000 is now due.
    if (!IsFull() || now != nextReminder) return false;
    ++reminderCount;
    nextReminder = now.Add(ReminderMilliseconds);
    return true;
}

void TipJar::Collect() {
    collectedCoins = CheckedAdd(collectedCoins, pendingCoins);
    Clear();
}

void TipJar::Clear() {
    pendingCount = 0;
    pendingCoins = 0;
}

}  // namespace Pelmora::Core::Domain
