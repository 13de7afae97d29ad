#include "Pelmora.Core.Application/Navigation/LoadingProgressPresentation.h"

#include <algorithm>
#include <cmath>

namespace Pelmora::Core::Application {

void LoadingProgressPresentation::ReportProgress(double progress) {
    if (!(progress >= 0 && progress <= 1)) throw Platform::ArgumentOutOfRangeException("progress");
    const auto now = clock.ReadMilliseconds();
    Advance(now);
    if (progress <= target) return;
    target = progress;
    origin = value;
    startedAt = now;
    duration =
        std::max(MinimumTransitionMilliseconds, static_cast<int>(std::ceil((target - origin) * FullRangeMilliseconds)));
    // A moving bar keeps its speed when the target changes. But above 3 times the average speed, the curve in Advance
    // would overshoot the target.
    initialVelocity = std::min(velocity, (target - origin) * 3 / duration);
}

void LoadingProgressPresentation::SnapToTarget() {
    value = target;
    velocity = 0;
}

double LoadingProgressPresentation::Value() {
    Advance(clock.ReadMilliseconds());
    return value;
}

// Moves the bar: it begins with its initial speed, slows down smoothly and stops at the target.
void LoadingProgressPresentation::Advance(std::int64_t now) {
    if (value == target) return;
    const double t = static_cast<double>(now - startedAt) / duration;
    if (t >= 1) {
        value = target;
        velocity = 0;
        return;
    }
    const double distance = target - origin, push = initialVelocity * duration;
    // A cubic Hermite curve: its slope is `push` at the start and 0 at the target.
    const double eased = origin + (3 * t * t - 2 * t * t * t) * distance + (t * t * t - 2 * t * t + t) * push;
    value = std::min(target, std::max(value, eased));
    velocity = std::max(0.0, ((6 * t - 6 * t * t) * distance + (3 * t * t - 4 * t + 1) * push) / duration);
}

}  // namespace Pelmora::Core::Application
