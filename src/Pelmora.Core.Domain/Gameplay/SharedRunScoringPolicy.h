#pragma once

#include <cstdint>

// How every truck turns served orders and mistakes into satisfaction, stars, coins and tips.
namespace Pelmora::Core::Domain::SharedRunScoringPolicy {

inline constexpr std::int32_t MaximumSatisfaction = 100;
inline constexpr std::int32_t ScoreUnitsPerProgressPoint = 2;
inline constexpr std::int32_t BaseOrderScoreUnits = 15;
inline constexpr std::int32_t MaximumBaseOrderScoreUnits = 30;
inline constexpr std::int32_t ComplexityScoreUnitsPerComponent = 1;
inline constexpr std::int32_t MistakeScoreDebtUnits = 24;
inline constexpr std::int32_t TimeoutScoreDebtUnits = 24;
inline constexpr std::int32_t OneStarThreshold = 50;
inline constexpr std::int32_t TwoStarThreshold = 75;
inline constexpr std::int32_t ThreeStarThreshold = 100;

// `complexityComponents` is the number of parts in the order minus the number in the truck's simplest order.
std::int32_t CompletedOrderScoreUnits(
    std::int32_t complexityComponents, std::int32_t baseOrderScoreUnits = BaseOrderScoreUnits);
std::int32_t CompletedOrderScoreUnitsFromComponents(
    std::int32_t orderComponentCount, std::int32_t baseComponentCount, std::int32_t baseOrderScoreUnits);

// The satisfaction of the run's customers, 0 to 100.
std::int32_t ProjectSatisfaction(std::int32_t grossScoreUnits, std::int32_t failureDebtUnits);
std::int32_t StarRating(std::int32_t satisfaction);
std::int32_t StarRewardCoins(std::int32_t stars);

// The tip: 2 coins if the customer is served within a quarter of their patience, 1 coin within half, otherwise 0.
std::int32_t TipCoins(std::int64_t elapsedPatienceMilliseconds, std::int64_t effectivePatienceMilliseconds);

}  // namespace Pelmora::Core::Domain::SharedRunScoringPolicy
