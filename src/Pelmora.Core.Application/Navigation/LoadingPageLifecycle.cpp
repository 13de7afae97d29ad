/*
 * Leads a loading page from Show to one of three ends. Complete, Cancel and Fail work only while
 * loading, so a second end throws. If the minimum time is not over yet, the page stays visible in
 * a waiting state until Tick finds that it is.
 */
#include "Pelmora.Core.Application/Navigation/LoadingPageLifecycle.h"

#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

namespace {

// Valid only for the three waiting states: Cancelling is 3 and becomes Cancelled, 6. Loading would
// wrongly become Failing.
LoadingPageState AfterMinimum(LoadingPageState waiting) {
    return static_cast<LoadingPageState>(static_cast<int>(waiting) + 3);
}

}  // namespace

LoadingPageLifecycle::LoadingPageLifecycle(const Domain::ISessionClock& clock, int minimumVisibleMilliseconds)
    : clock(clock), minimumVisible(minimumVisibleMilliseconds) {
    if (minimumVisible < 0) throw Platform::ArgumentOutOfRangeException("minimumVisibleMilliseconds");
}

void LoadingPageLifecycle::Show() {
    if (IsVisible()) throw Platform::InvalidOperationException("A loading page is already visible.");
    shownAt = clock.ReadMilliseconds();
    failureCode.clear();
    progress = 0;
    state = LoadingPageState::Loading;
}

void LoadingPageLifecycle::ReportProgress(double value) {
    // Written as a negation so that NaN, which fails every comparison, is rejected too.
    if (!(value >= 0 && value <= 1)) throw Platform::ArgumentOutOfRangeException("progress");
    RequireLoading();
    progress = value;
}

void LoadingPageLifecycle::Complete() {
    RequireLoading();
    // Comes before the change of progress, because reading the clock can throw.
    End(LoadingPageState::AwaitingMinimumDisplay);
    progress = 1;
}

void LoadingPageLifecycle::Cancel() {
    RequireLoading();
    End(LoadingPageState::Cancelling);
}

void LoadingPageLifecycle::Fail(std::string code) {
    if (Platform::IsBlank(code)) throw Platform::ArgumentException("A stable failure code is required.", "failureCode");
    RequireLoading();
    End(LoadingPageState::Failing);
    failureCode = std::move(code);
}

void LoadingPageLifecycle::Tick() {
    // Reads the clock in every state, so a clock that goes back throws even while the page is
    // hidden.
    const bool over = IsMinimumOver();
    if (over && IsVisible() && state != LoadingPageState::Loading) state = AfterMinimum(state);
}

void LoadingPageLifecycle::RequireLoading() const {
    if (state != LoadingPageState::Loading)
        throw Platform::InvalidOperationException("There is no active loading operation.");
}

void LoadingPageLifecycle::End(LoadingPageState waiting) {
    state = IsMinimumOver() ? AfterMinimum(waiting) : waiting;
}

}  // namespace Pelmora::Core::Application
