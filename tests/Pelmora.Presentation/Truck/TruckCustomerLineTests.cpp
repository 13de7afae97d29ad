/*
 * Plays a queue of two customers at chosen times and checks where they are drawn. The line keeps
 * its state between updates, so the order of the calls matters, and a new target position does not
 * take effect at once.
 */
#include <cmath>

#include <gtest/gtest.h>

#include "Pelmora.Presentation/Support/Stage.h"
#include "Pelmora.Presentation/Truck/TruckCustomerLine.h"

namespace Pelmora::Presentation {
namespace {

TEST(TruckCustomerLineTests, ServedCustomerLeavesBeforeTheQueueMovesUp) {
    using enum GameplayCustomerMood;
    TruckCustomerLine line;
    std::vector<TruckCustomer> customers{{{1, Waiting, 816}}, {{2, Waiting, 1237}}};
    Stage stage([&](const Canvas& page) { line.DrawBodies(page, nullptr); });
    const auto bodies = [&](std::int64_t now) {
        // Drawing is given no time, so the line must be updated before it is painted.
        line.Update(now, customers);
        // For each customer: the last digit of the picture's name, which depends on the mood, and the X position.
        std::vector<std::pair<std::string, float>> seen;
        // Undoes the placement on the page: a customer at 816 is drawn at (816 + 29.5) * 0.5 =
        // 422.75. Rounding removes float errors.
        for (const auto& body : stage.Paint())
            seen.emplace_back(body.Id.substr(body.Id.size() - 1), std::round(body.Rect.X / 0.5f - 29.5f));
        return seen;
    };
    using Bodies = std::vector<std::pair<std::string, float>>;
    EXPECT_EQ(bodies(1000), (Bodies{{"2", 816}, {"2", 1237}}));

    customers = {{{1, Served, 816}, 1000}, {{2, Waiting, 816}}};
    // Served at 1000, the first customer stays until 2500. The second already has 816 as its
    // target but waits at 1237, and is still there at 2999.
    EXPECT_EQ(bodies(2499), (Bodies{{"3", 816}, {"2", 1237}}));
    EXPECT_EQ(bodies(2500), (Bodies{{"2", 1237}}));
    EXPECT_EQ(bodies(2999), (Bodies{{"2", 1237}}));
    const auto moving = bodies(3100);
    EXPECT_LT(moving.at(0).second, 1237);
    EXPECT_GT(moving.at(0).second, 816);
    EXPECT_EQ(bodies(4000).at(0).second, 816);
}

}  // namespace
}  // namespace Pelmora::Presentation
