#pragma once

#include <limits>

namespace Pelmora::Presentation {

// Keeps the trash can open for one second after something was thrown into it. All times are in seconds.
class GameplayTrashFeedback {
public:
    void Show(double now) { visibleUntil = now + 1; }
    void Reset() { visibleUntil = -std::numeric_limits<double>::infinity(); }
    bool IsVisible(double now) const { return now < visibleUntil; }

private:
    double visibleUntil = -std::numeric_limits<double>::infinity();
};

}  // namespace Pelmora::Presentation
