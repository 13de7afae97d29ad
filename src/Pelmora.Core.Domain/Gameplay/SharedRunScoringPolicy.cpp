/*
 * Scores a run in a chain of functions without stored state. The parts of an order become score
 * units, the units minus the debt become satisfaction, satisfaction becomes stars and stars become
 * coins. Tips stand apart from this chain and depend on waiting time alone. The caller adds up
 * units and debt between the calls.
 */
#include "Pelmora.Core.Domain/Gameplay/SharedRunScoringPolicy.h"

#include <algorithm>
#include <limits>

#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain::SharedRunScoringPolicy {

using Platform::CheckedAdd;
using Platform::CheckedSubtract;
using Platform::RequireAtLeast;
using Platform::RequireRange;

std::int32_t CompletedOrderScoreUnits(std::int32_t complexityComponents, std::int32_t baseOrderScoreUnits) {
    RequireAtLeast(complexityComponents, 0, "complexityComponents");
    RequireRange(baseOrderScoreUnits, 1, MaximumBaseOrderScoreUnits, "baseOrderScoreUnits");
    // With the default base, an order with 3 extra parts gives 3 * 1 + 15 = 18 units, or 9 points
    // of satisfaction.
    return CheckedAdd(complexityComponents * ComplexityScoreUnitsPerComponent, baseOrderScoreUnits);
}

std::int32_t CompletedOrderScoreUnitsFromComponents(
    std::int32_t orderComponentCount, std::int32_t baseComponentCount, std::int32_t baseOrderScoreUnits) {
    RequireAtLeast(baseComponentCount, 1, "baseComponentCount");
    if (orderComponentCount < baseComponentCount)
        throw Platform::InvalidOperationException(
            "An order cannot contain fewer components than its truck's base order.");
    return CompletedOrderScoreUnits(CheckedSubtract(orderComponentCount, baseComponentCount), baseOrderScoreUnits);
}

std::int32_t ProjectSatisfaction(std::int32_t grossScoreUnits, std::int32_t failureDebtUnits) {
    RequireAtLeast(grossScoreUnits, 0, "grossScoreUnits");
    RequireAtLeast(failureDebtUnits, 0, "failureDebtUnits");
    // Debt beyond the gross score gives 0, and units above 200 are cut off. The division drops an
    // odd unit: 37 units give 18.
    const auto units =
        std::clamp(grossScoreUnits - failureDebtUnits, 0, MaximumSatisfaction * ScoreUnitsPerProgressPoint);
    return units / ScoreUnitsPerProgressPoint;
}

std::int32_t StarRating(std::int32_t satisfaction) {
    RequireRange(satisfaction, 0, MaximumSatisfaction, "satisfaction");
    // Each threshold reached counts as 1, so a satisfaction of 80 gives 1 + 1 + 0 = 2 stars.
    return (satisfaction >= OneStarThreshold) + (satisfaction >= TwoStarThreshold) +
        (satisfaction >= ThreeStarThreshold);
}

std::int32_t StarRewardCoins(std::int32_t stars) {
    RequireRange(stars, 0, 3, "stars");
    return stars * 5;
}

std::int32_t TipCoins(std::int64_t elapsedPatienceMilliseconds, std::int64_t effectivePatienceMilliseconds) {
    // Keeps the multiplication by 4 below from overflowing.
    constexpr auto Maximum = std::numeric_limits<std::int64_t>::max() / 4;
    RequireRange(elapsedPatienceMilliseconds, 0, Maximum, "elapsedPatienceMilliseconds");
    RequireRange(effectivePatienceMilliseconds, 1, Maximum, "effectivePatienceMilliseconds");
    // Multiplies instead of dividing, so nothing is rounded. With a patience of 20000 ms, 4999 ms
    // earns 2 coins, 5000 ms earns 1 and 10000 ms earns 0.
    if (elapsedPatienceMilliseconds * 4 < effectivePatienceMilliseconds) return 2;
    return elapsedPatienceMilliseconds * 2 < effectivePatienceMilliseconds ? 1 : 0;
}

}  // namespace Pelmora::Core::Domain::SharedRunScoringPolicy
