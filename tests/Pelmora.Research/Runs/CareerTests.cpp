#include <gtest/gtest.h>

#include "Pelmora.Research/Runs/Career.h"
#include "Pelmora.Research/Trucks.h"

namespace Pelmora::Research {

TEST(Career, EarnsLevelsAndWhatTheShopSells) {
    for (const auto* truck : Trucks::All()) {
        SCOPED_TRACE(truck->Id());
        const auto career = PlayCareer(*truck, "attentive", 20, 1);
        ASSERT_EQ(career.size(), 20u);
        std::size_t bought = 0;
        for (const auto& run : career) bought += run.BoughtItemIds.size();
        EXPECT_GT(bought, 0u);
        EXPECT_GT(career.back().Level, 5);
    }
}

}  // namespace Pelmora::Research
