/*
 * Checks that the positions for a truck's kitchen come from a named list in the presentation JSON,
 * and that a missing or too short list is refused.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Pelmora.Presentation/Truck/TruckArtwork.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Presentation {

TEST(TruckArtworkTests, EachPartOfTheKitchenNeedsAPosition) {
    const auto shelf = Core::Application::CanonicalJson::Parse(R"({"origins":[{"x":453,"y":1600}]})");
    // Gives the message of the exception, so that the two refusals can be told apart.
    const auto failure = [&](const char* name, std::size_t count) {
        return Platform::FailureOf([&] { TruckArtwork::Places(shelf, name, count); });
    };
    EXPECT_EQ(TruckArtwork::Places(shelf, "origins", 1)[0].X, 453);
    EXPECT_EQ(failure("origins", 2), "A truck's presentation lists 1 origins, and its kitchen has 2.");
    EXPECT_EQ(failure("pots", 4), "A truck's presentation has no list of pots.");
}

}  // namespace Pelmora::Presentation
