#include "Pelmora.Truck1.Application/Shop/Truck1ShopCatalog.h"

#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Localization/PlayerTextCatalogs.h"

namespace Pelmora::Truck1::Application {

TEST(Truck1ShopCatalog, PromisesWhatTheTextsSay) {
    for (const auto& item : Truck1ShopCatalog::Today()->Items())
        EXPECT_EQ(Core::Application::EnglishText("truck1.shop." + item.ItemId + ".description"), item.Description);
}

}  // namespace Pelmora::Truck1::Application
