#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// What a finished run has earned.
struct SettlementViewModel {
    std::string SessionId;  // of the run: chooses what the cooks say about a failed one
    int Stars = 0;          // 0 to 3; a run without stars has failed
    std::int64_t OrderIncomeCoins = 0, CollectedTipCoins = 0, StarRewardCoins = 0, TotalCoins = 0;
    std::optional<std::int64_t> RewardedCoins;  // for watching an ad, where there are ads
    bool RewardedClaimed = false;
    std::string TruckIconResourcePath;  // "Truck0/end-dialogue/icon-truck0"
    // The run is not in the save: until it is, the player can only save it again or leave.
    bool PersistenceFailed = false;
};

enum class SettlementAction { None, Back, Shop, Next, ClaimRewarded, RetryPersistence };

// The dialog that ends a run, over the truck screen. It grows, the truck on its roof swings, and the stars pop up one
// after the other; then come the buttons.
namespace SettlementView {

// What the player pressed, given the time since the dialog appeared.
SettlementAction Draw(const Canvas& screen, const SettlementViewModel& model, std::int64_t elapsedMilliseconds);

float DialogScale(std::int64_t elapsedMilliseconds);
float TruckRotationDegrees(std::int64_t elapsedMilliseconds);
std::int64_t StarRevealAtMilliseconds(int star);
std::int64_t InteractionReadyMilliseconds(int earnedStars);
// The text key of what is said about a failed run; one run always gets the same.
std::string FailureQuoteKey(std::string_view sessionId);

}  // namespace SettlementView

}  // namespace Pelmora::Presentation
