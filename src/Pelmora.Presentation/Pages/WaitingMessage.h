#pragma once

#include <algorithm>
#include <cstdint>

#include "Pelmora.Presentation/Pages/LoadingPageView.h"

namespace Pelmora::Presentation {

// Decides when to show a message such as "Loading": only if the player waits for more than 250 ms, and then long enough
// to read it.
class WaitingMessage {
public:
    // Call this in every frame.
    void Tick(bool isWaiting, std::int64_t nowMilliseconds) {
        now = nowMilliseconds;
        if (!isWaiting) waitsSince = now;
        else if (now - waitsSince > ShowWaitAfterMilliseconds)
            shownUntil = std::max(now, waitsSince + LeastMilliseconds);
    }
    bool IsVisible() const { return now <= shownUntil; }
    // Whether the player needs more time to read the message. The caller should not open another page yet.
    bool IsUnread() const { return IsVisible() && now < waitsSince + LeastMilliseconds; }

private:
    // The message disappears no earlier than 1 second after the player began to wait.
    static constexpr std::int64_t LeastMilliseconds = 1000;

    std::int64_t now = 0, waitsSince = 0, shownUntil = -1;
};

}  // namespace Pelmora::Presentation
