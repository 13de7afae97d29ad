/*
 * Moves one rewarded ad through its states. It can be shown once, and the reward may arrive before
 * or after the ad is closed. Rewarded is final: no later close, failure or retirement changes it.
 */
#include "Pelmora.Core.Application/Ads/RewardedAdSession.h"

#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using enum RewardedAdSessionState;

RewardedAdSession::RewardedAdSession(std::string id) : operationId(std::move(id)) {
    if (Platform::IsBlank(operationId) || Platform::Utf16Length(operationId) > 128)
        throw Platform::ArgumentException("A bounded original operation identity is required.");
}

bool RewardedAdSession::BeginShow() {
    if (state != Ready) return false;
    state = Showing;
    return true;
}

bool RewardedAdSession::OnRewarded() {
    if (state != Showing && state != ClosedAwaitingReward) return false;
    state = Rewarded;
    return true;
}

// Closing an ad that has failed or is already rewarded changes nothing; only a shown ad goes on to
// wait for its reward.
void RewardedAdSession::OnClosed() {
    if (state == Showing) state = ClosedAwaitingReward;
}

void RewardedAdSession::OnFailed() {
    if (state != Rewarded && state != Retired) state = Failed;
}

void RewardedAdSession::Retire() {
    if (state != Rewarded) state = Retired;
}

}  // namespace Pelmora::Core::Application
