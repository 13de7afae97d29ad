/*
 * Plays 50 random runs on each truck; some must end without a star and some with three, so that
 * random presses reach both good and bad results.
 */
#include <gtest/gtest.h>

#include "Pelmora.Research/Runs/RandomPlay.h"
#include "Pelmora.Research/Trucks.h"

namespace Pelmora::Research {

// For more runs, use `tools/runs fuzz --runs N`.
TEST(RandomPlay, FindsNoBrokenRuleOnAnyTruck) {
    for (const auto* truck : Trucks::All()) {
        SCOPED_TRACE(truck->Id());
        const auto summary = PlayAtRandom(*truck, 1, 50);
        EXPECT_GT(summary.RunsByStars[0], 0);
        EXPECT_GT(summary.RunsByStars[3], 0);
        // Another seed must lead to another outcome.
        EXPECT_NE(summary.OutcomeHash, PlayAtRandom(*truck, 2, 50).OutcomeHash);
    }
}

}  // namespace Pelmora::Research
