#pragma once

#include <cstdint>

#include "Pelmora.Core.Application/Navigation/NavigationClock.h"

namespace Pelmora::Core::Application {

// The bar of a loading page: it glides to each reported progress without a jerk and never goes back.
class LoadingProgressPresentation {
public:
    static constexpr int FullRangeMilliseconds = 500;
    static constexpr int MinimumTransitionMilliseconds = 120;

    explicit LoadingProgressPresentation(const Domain::ISessionClock& clock) : clock(clock) {}

    // From 0 to 1; a lower one than before changes nothing.
    void ReportProgress(double progress);
    // Without gliding.
    void SnapToTarget();

    // What the bar shows now.
    double Value();

private:
    void Advance(std::int64_t now);

    NavigationClock clock;
    double value = 0, target = 0;
    double velocity = 0;  // per millisecond
    // The running transition.
    double origin = 0, initialVelocity = 0;
    std::int64_t startedAt = 0;
    int duration = 0;
};

}  // namespace Pelmora::Core::Application
