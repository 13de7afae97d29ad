#pragma once

namespace Pelmora::Core::Application {

enum class RewardedAdSessionState { Ready, Showing, ClosedAwaitingReward, Rewarded, Failed };

// The state of one rewarded ad. The ad network may report the reward only after the player has closed the ad.
class RewardedAdSession {
public:
    using enum RewardedAdSessionState;

    RewardedAdSessionState State() const { return state; }
    bool IsRewarded() const { return state == Rewarded; }

    // Marks the ad as shown. Returns false if it was not ready.
    bool BeginShow() { return Move(state == Ready, Showing); }
    // Marks the reward as earned. Returns false if it was earned before or cannot be earned now.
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
