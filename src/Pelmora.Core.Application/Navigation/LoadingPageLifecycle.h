#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Application/Navigation/NavigationClock.h"

namespace Pelmora::Core::Application {

// The order matters: each way to wait for the minimum time is three before the state that follows it.
enum class LoadingPageState {
    Hidden,
    Loading,
    AwaitingMinimumDisplay,
    Cancelling,
    Failing,
    Completed,
    Cancelled,
    Failed,
};

// Whether a loading page shows, from the start of some work to its end. A page that would only flash up may be kept for
// a minimum time. It can be shown again after each end.
class LoadingPageLifecycle {
public:
    explicit LoadingPageLifecycle(const Domain::ISessionClock& clock, int minimumVisibleMilliseconds = 0);

    void Show();
    void ReportProgress(double progress);
    void Complete();
    void Cancel();
    void Fail(std::string failureCode);
    // Ends the minimum time; call it every frame while the page is visible.
    void Tick();

    LoadingPageState State() const { return state; }
    bool IsVisible() const { return state >= LoadingPageState::Loading && state <= LoadingPageState::Failing; }
    double Progress() const { return progress; }
    const std::string& FailureCode() const { return failureCode; }

private:
    void RequireLoading() const;
    bool IsMinimumOver() { return clock.ReadMilliseconds() - shownAt >= minimumVisible; }
    void End(LoadingPageState waiting);

    NavigationClock clock;
    int minimumVisible;
    std::int64_t shownAt = 0;
    LoadingPageState state = LoadingPageState::Hidden;
    double progress = 0;
    std::string failureCode;
};

}  // namespace Pelmora::Core::Application
