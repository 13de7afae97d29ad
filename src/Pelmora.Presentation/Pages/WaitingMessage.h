#pragma once

#include <algorithm>
#include <cstdint>

#include "Pelmora.Presentation/Pages/LoadingPageView.h"

namespace Pelmora::Presentation {

// Decides when to show a message such as "Loading". It appears only after 250 ms of waiting, and then stays until one
// second after the waiting began, so that the player can read it.
class WaitingMessage {
public:
    // The caller must call this in every frame.
    void Tick(bool isWaiting, std::int64_t nowMilliseconds) {
        now = nowMilliseconds;
        if (!isWaiting) waitsSince = now;
        else if (now - waitsSince > ShowWaitAfterMilliseconds)
            shownUntil = std::max(now, waitsSince + LeastMilliseconds);
    }
    bool IsVisible() const { return now <= shownUntil; }
    // Whether the player still needs time to read the message. The caller should not open another page meanwhile.
    bool IsUnread() const { return IsVisible() && now < waitsSince + LeastMilliseconds; }

private:
    static constexpr std::int64_t LeastMilliseconds = 1000;  // from the beginning of the wait, not of the message

    std::int64_t now = 0, waitsSince = 0, shownUntil = -1;
};

}  // namespace Pelmora::Presentation
