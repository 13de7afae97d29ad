#include "Pelmora.Truck1.Application/Shop/Truck1ShopCatalog.h"

#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Localization/PlayerTextCatalogs.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Truck1::Application {

TEST(Truck1ShopCatalog, PromisesWhatTheTextsSay) {
    for (const auto& item : Truck1ShopCatalog::CreateV1()->Items())
        EXPECT_EQ(Core::Application::EnglishText("truck1.shop." + item.ItemId + ".description"), item.Description);
}

TEST(Truck1ShopCatalog, KeepsEveryTableThatSavesReferTo) {
    const auto catalog = Truck1ShopCatalog::CreateV1();
    EXPECT_EQ(catalog->Fingerprint(), "48dcecc50029ab20a0a0340629c7ede61dc0967248d3603f6b7b5a641d99131e");
    EXPECT_EQ(catalog->RequirePurchase("e0-0").AvailableAtLevel, 1);
    EXPECT_THROW(catalog->Require("e14"), Platform::KeyNotFoundException);

    ASSERT_EQ(catalog->HistoricalCatalogs().size(), 1u);
    EXPECT_EQ(catalog->HistoricalCatalogs()[0]->Fingerprint(),
        "a07e80fd59b3036ea339b75236ad11add482f94c973795e240a9a801c8b84cda");
}

}  // namespace Pelmora::Truck1::Application
