#pragma once

#include <cstdint>

#include "Pelmora.Core.Application/Navigation/NavigationClock.h"

namespace Pelmora::Core::Application {

// The progress bar of a loading page. It moves smoothly to each reported progress and never goes back.
class LoadingProgressPresentation {
public:
    static constexpr int FullRangeMilliseconds = 500;
    static constexpr int MinimumTransitionMilliseconds = 120;

    explicit LoadingProgressPresentation(const Domain::ISessionClock& clock) : clock(clock) {}

    // `progress` is between 0 and 1. A lower value than before changes nothing.
    void ReportProgress(double progress);
    // Shows the last reported progress at once, without an animation.
    void SnapToTarget();

    // The progress that the bar shows now.
    double Value();

private:
    void Advance(std::int64_t now);

    NavigationClock clock;
    double value = 0, target = 0;
    double velocity = 0;  // progress per millisecond
    // The running animation.
    double origin = 0, initialVelocity = 0;  // progress and velocity at the start
    std::int64_t startedAt = 0;
    int duration = 0;  // in milliseconds
};

}  // namespace Pelmora::Core::Application
