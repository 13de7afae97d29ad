#pragma once

#include <string>

namespace Pelmora::Core::Application {

enum class RewardedAdSessionState { Ready, Showing, ClosedAwaitingReward, Rewarded, Failed, Retired };

// One showing of a rewarded ad. The reward may come before or after the ad is closed, and once earned it stays.
class RewardedAdSession {
public:
    explicit RewardedAdSession(std::string operationId);

    const std::string& OperationId() const { return operationId; }
    RewardedAdSessionState State() const { return state; }
    bool IsRewarded() const { return state == RewardedAdSessionState::Rewarded; }

    // Whether the ad was ready to be shown.
    bool BeginShow();
    // Whether the reward was earned just now.
    bool OnRewarded();
    void OnClosed();
    void OnFailed();
    void Retire();

private:
    std::string operationId;
    RewardedAdSessionState state = RewardedAdSessionState::Ready;
};

}  // namespace Pelmora::Core::Application
