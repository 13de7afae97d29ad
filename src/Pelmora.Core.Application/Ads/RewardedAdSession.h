#pragma once

namespace Pelmora::Core::Application {

enum class RewardedAdSessionState { Ready, Showing, ClosedAwaitingReward, Rewarded, Failed };

// One showing of a rewarded ad. The reward may come before or after the ad is closed, and once earned it stays.
class RewardedAdSession {
public:
    using enum RewardedAdSessionState;

    RewardedAdSessionState State() const { return state; }
    bool IsRewarded() const { return state == Rewarded; }

    // Whether the ad was ready to be shown.
    bool BeginShow() { return Move(state == Ready, Showing); }
    // Whether the reward was earned just now.
    bool OnRewarded() { return Move(state == Showing || state == ClosedAwaitingReward, Rewarded); }
    void OnClosed() { Move(state == Showing, ClosedAwaitingReward); }
    void OnFailed() { Move(state != Rewarded, Failed); }

private:
    bool Move(bool isAllowed, RewardedAdSessionState next) {
        if (isAllowed) state = next;
        return isAllowed;
    }

    RewardedAdSessionState state = Ready;
};

}  // namespace Pelmora::Core::Application
