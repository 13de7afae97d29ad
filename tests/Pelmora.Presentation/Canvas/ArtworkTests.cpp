/*
 * Lists the numbered pictures with their expected sizes and lets ArtworkSizes compare them with
 * the real ones. The test passes if no problem is reported.
 */
#include <string>

#include <gtest/gtest.h>

#include "Pelmora.Presentation/Canvas/ArtworkSizes.h"

namespace Pelmora::Presentation {
namespace {

// The game chooses these pictures by number at run time, so the tests of views do not draw all of them.
TEST(ArtworkTests, EachPictureInASeriesHasTheRightSize) {
    std::vector<ArtworkSizes::Entry> pictures;
    // Numbers start at 0, so a count of 6 for "load-c" means load-c0 to load-c5.
    const auto add = [&](const std::string& prefix, int count, ArtworkSizes::Size size) {
        for (int index = 0; index < count; ++index) pictures.emplace_back(prefix + std::to_string(index), size);
    };
    // Twelve guests with five pictures each, from c0-0 to c11-4.
    for (int guest = 0; guest < 12; ++guest) add("Truck0/customer/c" + std::to_string(guest) + "-", 5, {465, 441});
    add("Truck0/gameplay/tipjar/tipjar-coin", 4, {241, 264});
    add("GlobalPages/Celebration/party-popper/popper", 12, {600, 800});
    add("GlobalPages/Loading/load-c", 6, {250, 230});
    add("GlobalPages/Loading/load-f", 12, {250, 230});
    // The order matters: the index is the number in the file name, so c3 must be 118 by 124.
    const ArtworkSizes::Size confetti[] = {
        {94, 112}, {112, 117}, {82, 83}, {118, 124}, {101, 109}, {115, 110}, {99, 92}, {101, 105}};
    for (int piece = 0; piece < 8; ++piece)
        pictures.emplace_back("GlobalPages/Celebration/confetti/c" + std::to_string(piece), confetti[piece]);
    EXPECT_EQ(ArtworkSizes({"", "missing or changed: "}, pictures).Problems(), std::vector<std::string>{});
}

}  // namespace
}  // namespace Pelmora::Presentation
