#include "Pelmora.Core.Domain/Gameplay/SharedRunScoringPolicy.h"

#include <algorithm>
#include <limits>

#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain::SharedRunScoringPolicy {

using Platform::ArgumentOutOfRangeException;
using Platform::CheckedAdd;
using Platform::CheckedSubtract;

std::int32_t CompletedOrderScoreUnits(std::int32_t complexityComponents, std::int32_t baseOrderScoreUnits) {
    if (complexityComponents < 0) throw ArgumentOutOfRangeException("complexityComponents");
    if (baseOrderScoreUnits < 1 || baseOrderScoreUnits > MaximumResearchBaseOrderScoreUnits)
        throw ArgumentOutOfRangeException("baseOrderScoreUnits");
    return CheckedAdd(complexityComponents * ComplexityScoreUnitsPerComponent, baseOrderScoreUnits);
}

std::int32_t CompletedOrderScoreUnitsFromComponents(std::int32_t orderComponentCount, std::int32_t baseComponentCount,
    std::int32_t baseOrderScoreUnits) {
    if (baseComponentCount < 1) throw ArgumentOutOfRangeException("baseComponentCount");
    if (orderComponentCount < baseComponentCount)
        throw Platform::InvalidOperationException(
            "An order cannot contain fewer components than its truck's base order.");
    return CompletedOrderScoreUnits(CheckedSubtract(orderComponentCount, baseComponentCount), baseOrderScoreUnits);
}

std::int32_t ProjectSatisfaction(std::int32_t grossScoreUnits, std::int32_t failureDebtUnits) {
    if (grossScoreUnits < 0) throw ArgumentOutOfRangeException("grossScoreUnits");
    if (failureDebtUnits < 0) throw ArgumentOutOfRangeException("failureDebtUnits");
    const auto units =
        std::clamp(grossScoreUnits - failureDebtUnits, 0, MaximumSatisfaction * ScoreUnitsPerProgressPoint);
    return units / ScoreUnitsPerProgressPoint;
}

std::int32_t StarRating(std::int32_t satisfaction) {
    if (satisfaction < 0 || satisfaction > MaximumSatisfaction) throw ArgumentOutOfRangeException("satisfaction");
    return (satisfaction >= OneStarThreshold) + (satisfaction >= TwoStarThreshold) +
           (satisfaction >= ThreeStarThreshold);
}

std::int32_t StarRewardCoins(std::int32_t stars) {
    if (stars < 0 || stars > 3) throw ArgumentOutOfRangeException("stars");
    return stars * 5;
}

std::int32_t TipCoins(std::int64_t elapsedPatienceMilliseconds, std::int64_t effectivePatienceMilliseconds) {
    constexpr auto Maximum = std::numeric_limits<std::int64_t>::max() / 4;
    if (elapsedPatienceMilliseconds < 0 || elapsedPatienceMilliseconds > Maximum)
        throw ArgumentOutOfRangeException("elapsedPatienceMilliseconds");
    if (effectivePatienceMilliseconds < 1 || effectivePatienceMilliseconds > Maximum)
        throw ArgumentOutOfRangeException("effectivePatienceMilliseconds");
    if (elapsedPatienceMilliseconds * 4 < effectivePatienceMilliseconds) return 2;
    return elapsedPatienceMilliseconds * 2 < effectivePatienceMilliseconds ? 1 : 0;
}

}  // namespace Pelmora::Core::Domain::SharedRunScoringPolicy
