#pragma once

#include <limits>

namespace Pelmora::Presentation {

// Keeps the trash can open for a second after something went into it. Times are in seconds of real time.
class GameplayTrashFeedback {
public:
    void Show(double now) { visibleUntil = now + 1; }
    void Reset() { visibleUntil = -std::numeric_limits<double>::infinity(); }
    bool IsVisible(double now) const { return now < visibleUntil; }

private:
    double visibleUntil = -std::numeric_limits<double>::infinity();
};

}  // namespace Pelmora::Presentation
