/*
 * Checks where the steam puffs above a cooking pot are drawn and how opaque they are at a given
 * cooking time.
 */
#include <gtest/gtest.h>

#include "Pelmora.Truck0.Engine/Gameplay/Truck0SteamView.h"

namespace Pelmora::Truck0::Engine {
namespace {

TEST(Truck0SteamViewTests, PuffsRiseAndFadeHalfACycleApart) {
    const Presentation::TruckArtwork art("Truck0");
    const auto puff = [&](int index, std::int64_t cookingMilliseconds) {
        return Truck0SteamView::At(art, {0, {402, 1171, 321, 384}, cookingMilliseconds}, index);
    };
    // At 1199 milliseconds a puff has all but finished its cycle: it is 120 units higher and
    // almost invisible, which is why the checks below allow a small tolerance.
    const auto starts = puff(0, 0), ends = puff(0, 1199);
    EXPECT_EQ(starts.Area.Y, 1171 + 92);
    EXPECT_EQ(starts.Opacity, 1);
    EXPECT_NEAR(ends.Area.Y, 1171 + 92 - 120, 0.2);
    EXPECT_NEAR(ends.Opacity, 0, 0.001);
    EXPECT_EQ(starts.Art, ends.Art);
    EXPECT_EQ(starts.Area.X, ends.Area.X);
    EXPECT_FLOAT_EQ(puff(1, 0).Opacity, 0.5f) << "half a turn apart";
    EXPECT_EQ(starts.Art, "main0/gas7") << "one puff looks alike on every phone";
    EXPECT_EQ(starts.Area.X, 532.5f);
}

}  // namespace
}  // namespace Pelmora::Truck0::Engine
