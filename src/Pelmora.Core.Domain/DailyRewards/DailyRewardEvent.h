#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/DailyRewards/DailyRewardDay.h"
#include "Platform.Base/EnumNames.h"
#include "Platform.Base/SharedText.h"

namespace Pelmora::Core::Domain {

// The player's actions that count for the daily tasks. Saves store the numbers of these values.
enum class DailyRewardEventKind { CheckIn, RoundCompleted, VerifiedPostGameReward, PermanentTruckStarUpgrade };

constexpr auto EnumMembers(DailyRewardEventKind) {
    using enum DailyRewardEventKind;
    return std::array{Platform::EnumMember{CheckIn, "CheckIn"}, Platform::EnumMember{RoundCompleted, "RoundCompleted"},
        Platform::EnumMember{VerifiedPostGameReward, "VerifiedPostGameReward"},
        Platform::EnumMember{PermanentTruckStarUpgrade, "PermanentTruckStarUpgrade"}};
}

// An event that may count towards the daily tasks, such as a finished run.
struct DailyRewardEvent {
    static constexpr std::int32_t MaximumPermanentTruckStars = 5;

    DailyRewardDay Day;
    Platform::SharedText Id;
    DailyRewardEventKind Kind;
    Platform::SharedText TruckId;  // empty for a check-in
    bool Won;
    std::int32_t Stars;
    std::int32_t PreviousTruckStars;
    std::int32_t CurrentTruckStars;

    DailyRewardEvent(DailyRewardDay day, std::string id, DailyRewardEventKind kind, std::string truckId, bool won,
        std::int32_t stars, std::int32_t previousTruckStars, std::int32_t currentTruckStars);

    static DailyRewardEvent CheckIn(DailyRewardDay day, std::string id);
    static DailyRewardEvent RoundCompleted(
        DailyRewardDay day, std::string id, std::string truckId, bool won, std::int32_t stars);
    static DailyRewardEvent VerifiedPostGameReward(DailyRewardDay day, std::string id, std::string truckId);
    static DailyRewardEvent PermanentTruckStarUpgrade(
        DailyRewardDay day, std::string id, std::string truckId, std::int32_t previousStars, std::int32_t currentStars);

    // Whether all fields except the id are equal.
    bool Matches(const DailyRewardEvent& other) const;
};

}  // namespace Pelmora::Core::Domain
