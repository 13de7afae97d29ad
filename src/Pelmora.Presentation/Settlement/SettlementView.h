#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// The result of a finished run.
struct SettlementViewModel {
    std::string SessionId;  // the run's id; also decides which quote a failed run shows
    int Stars = 0;          // 0 to 3; a run without stars has failed
    std::int64_t OrderIncomeCoins = 0, CollectedTipCoins = 0, StarRewardCoins = 0, TotalCoins = 0;
    std::optional<std::int64_t> RewardedCoins;  // extra coins for watching an ad; none if there is no ad
    bool RewardedClaimed = false;
    std::string TruckIconResourcePath;  // such as "Truck0/end-dialogue/icon-truck0"
    // The run could not be saved. The player can only try to save it again, or leave.
    bool PersistenceFailed = false;
};

enum class SettlementAction { None, Back, Shop, Next, ClaimRewarded, RetryPersistence };

// The dialog after a run, above the truck screen. It grows, the truck on its roof swings, the stars appear one by one,
// and the buttons come last.
namespace SettlementView {

// Draws the dialog and returns the button that the player presses. `elapsedMilliseconds` counts from its appearance.
SettlementAction Draw(const Canvas& screen, const SettlementViewModel& model, std::int64_t elapsedMilliseconds);

float DialogScale(std::int64_t elapsedMilliseconds);
float TruckRotationDegrees(std::int64_t elapsedMilliseconds);
std::int64_t StarRevealAtMilliseconds(int star);
std::int64_t InteractionReadyMilliseconds(int earnedStars);
// The text key of the quote about a failed run. The same run always gets the same quote.
std::string FailureQuoteKey(std::string_view sessionId);

}  // namespace SettlementView

}  // namespace Pelmora::Presentation
