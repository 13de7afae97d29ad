/*
 * Feeds a waiting message a simulated clock in steps of 10 ms and notes when it comes and goes.
 */
#include <gtest/gtest.h>

#include "Pelmora.Presentation/Pages/WaitingMessage.h"

namespace Pelmora::Presentation {
namespace {

TEST(WaitingMessageTests, AppearsOnlyInLongWaitsAndStaysLongEnoughToRead) {
    struct Case {
        int WorkEnds, MessageComes, MessageGoes;  // in milliseconds; 0 for never
    };
    // Work starts at 10, so the message comes 250 ms later, at 260. It stays at least 750 ms,
    // until 1010, even if the work ends at 270.
    for (const auto& [ends, comes, goes] : {Case{240, 0, 0}, {270, 260, 1010}, {1500, 260, 1500}}) {
        WaitingMessage message;
        int came = 0, went = 0;
        for (int now = 0; now < 3000; now += 10) {
            message.Tick(now > 0 && now < ends, now);
            if (message.IsVisible() && !came) came = now;
            if (!message.IsVisible() && came && !went) went = now;
        }
        EXPECT_EQ(came, comes) << ends;
        EXPECT_EQ(went, goes) << ends;
    }
}

}  // namespace
}  // namespace Pelmora::Presentation
