#include "Pelmora.Truck2.Application/Shop/Truck2ShopCatalog.h"

#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Localization/PlayerTextCatalogs.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Truck2::Application {

TEST(Truck2ShopCatalog, PromisesWhatTheTextsSay) {
    for (const auto& item : Truck2ShopCatalog::CreateV1()->Items())
        EXPECT_EQ(Core::Application::EnglishText(item.DescriptionKey()), item.Description);
}

TEST(Truck2ShopCatalog, KeepsEveryTableThatSavesReferTo) {
    const auto catalog = Truck2ShopCatalog::CreateV1();
    EXPECT_EQ(catalog->Fingerprint(), "039b0aff6bed7adc51001b92e61909ca1a5ea714fa1ba6be73fc5a1a5bdb27fa");
    ASSERT_EQ(catalog->HistoricalCatalogs().size(), 1u);
    const auto older = catalog->HistoricalCatalogs()[0];
    EXPECT_EQ(older->Fingerprint(), "b26ff15dc9fa1c49c1d85dc96e33f8f01cda3331915fcde353d29aa3c957fa87");
    EXPECT_TRUE(older->HistoricalCatalogs().empty());
}

TEST(Truck2ShopCatalog, KnowsToppingsBoughtFromTheOlderTable) {
    const auto catalog = Truck2ShopCatalog::CreateV1();
    EXPECT_EQ(catalog->CanonicalOwnedItemId("e2"), "e2-0");
    EXPECT_EQ(catalog->Require("e5").ItemId, "e5-0");
    EXPECT_EQ(Truck2ShopCatalog::CreatePreRebalanceForReplay()->Require("e5").Price, 7);

    const std::vector<std::string> owned{"e2-1", "e2"};
    EXPECT_EQ(catalog->RequireOwned(owned).size(), 2u) << "the second step stands on the topping of old";
    const std::vector<std::string> missing{"e2-1"};
    EXPECT_THROW(catalog->RequireOwned(missing), Platform::InvalidOperationException);
}

}  // namespace Pelmora::Truck2::Application
