/*
 * Pins two fingerprints and the seeds that lead to a habit, so that a change to either does not go
 * unnoticed.
 */
#include <gtest/gtest.h>

#include "Pelmora.Research/Simulation/PlayerStrategy.h"
#include "Pelmora.Research/Simulation/SharedVisibleAbilityProfile.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Research {

TEST(SharedVisibleAbilityProfile, KeepsItsFingerprintAndRefusesSuperhumanSpeed) {
    EXPECT_EQ(SharedVisibleAbilityProfile::Typical().Fingerprint(),
        "2faf7cf1d241772f5bf85d0269de6a4bf6bccff04274856b46574f5a12f6b558");
    EXPECT_EQ(SharedVisibleAbilityProfile::Skilled().Fingerprint(),
        "0b12b3c5f102f82bb6903cf840b15b1b992abededaa3f31afa0f557d8c0cd273");
    EXPECT_THROW(SharedVisibleAbilityProfile("hasty", {99, 100, 0, 0, 1}), Platform::ArgumentOutOfRangeException);
}

TEST(PreproductionStrategy, SeedDecidesWhoCooksAhead) {
    // Lists the exceptions by seed: nine of the hundred do not adopt the habit at 900. A mere
    // count would still pass if other seeds took their place.
    std::vector<int> waiting;
    for (int seed = 0; seed < 100; ++seed)
        if (!PreproductionStrategy::Adopts(static_cast<std::uint64_t>(seed), 900)) waiting.push_back(seed);
    EXPECT_EQ(waiting, (std::vector{31, 32, 39, 42, 43, 73, 79, 89, 95}));
}

}  // namespace Pelmora::Research
