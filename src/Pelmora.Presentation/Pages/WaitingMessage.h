#pragma once

#include <algorithm>
#include <cstdint>

#include "Pelmora.Presentation/Pages/LoadingPageView.h"

namespace Pelmora::Presentation {

// Whether something that takes time needs a message: most of it is over before anybody wonders, but a message that has
// come stays until it could be read.
class WaitingMessage {
public:
    // Call it every frame.
    void Tick(bool isWaiting, std::int64_t nowMilliseconds) {
        now = nowMilliseconds;
        if (!isWaiting) restedAt = now;
        else if (now - restedAt > PatienceMilliseconds) shownUntil = std::max(now, restedAt + LeastMilliseconds);
    }
    bool IsVisible() const { return now <= shownUntil; }
    // Whoever opens another page waits for as long as this.
    bool IsUnread() const { return IsVisible() && now < restedAt + LeastMilliseconds; }

private:
    static constexpr std::int64_t LeastMilliseconds = 1000;  // with the time before it comes

    std::int64_t now = 0, restedAt = 0, shownUntil = -1;
};

}  // namespace Pelmora::Presentation
