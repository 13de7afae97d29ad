#include <filesystem>
#include <set>

#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Support/TruckStage.h"
#include "Pelmora.Truck3.Engine/Truck3Description.h"
#include "Platform.Engine/Phone/Phone.h"
#include "Platform.Engine/Resources/Resources.h"

namespace Pelmora::Bootstrap {
namespace {

// Also the truck that is not in the fleet yet.
std::vector<Presentation::TruckDescription> AllTrucks() {
    auto trucks = Fleet::Trucks();
    trucks.push_back(Truck3::Engine::Truck3Description());
    return trucks;
}

// What saves hold of a truck: its price when it was unlocked, and the fingerprint of the shop table that each item was
// bought from. Whoever changes a price or a shop adds to these lists, and takes nothing away.
struct TruckInSaves {
    std::string Id;
    bool InitiallyOwned = false;
    std::vector<std::string> Prices;      // today's, then the earlier ones
    std::vector<std::string> ShopTables;  // from the oldest to today's
};
const TruckInSaves InSaves[] = {
    {"truck0", true, {"0 Coin"},
        {"5a4c8b8e0e049a3a3e4d902ce06b0314fa5dc8217902b24d60a11806696dedac",
            "f6c4779a8351debf255d7b0d1547e6e604082951449291ffc149dac30ced060a",
            "d2307916ebe6411db98e4d0e0c425dcea8c7d571e32618a6aef3af808d699164"}},
    {"truck1", false, {"40 Gem", "20000 Coin"},
        {"a07e80fd59b3036ea339b75236ad11add482f94c973795e240a9a801c8b84cda",
            "48dcecc50029ab20a0a0340629c7ede61dc0967248d3603f6b7b5a641d99131e"}},
    {"truck2", false, {"20000 Coin"},
        {"b26ff15dc9fa1c49c1d85dc96e33f8f01cda3331915fcde353d29aa3c957fa87",
            "039b0aff6bed7adc51001b92e61909ca1a5ea714fa1ba6be73fc5a1a5bdb27fa"}},
    {"truck3", true, {"0 Coin"}, {"31a1661b6a28c250d9c8362e23d47bd743db05a64e017bf2ab81b44a8f7092a7"}},
};

TEST(FleetTests, EveryTruckStaysAsSavesKnowIt) {
    for (const auto& truck : AllTrucks()) {
        SCOPED_TRACE("InSaves, above, must say of " + truck.Id() + " what is true today");
        const auto line = std::ranges::find(InSaves, truck.Id(), &TruckInSaves::Id);
        const auto known = line == std::end(InSaves) ? TruckInSaves() : *line;

        const auto& [registration, tables, today] = truck.Content;
        EXPECT_EQ(registration.InitiallyOwned, known.InitiallyOwned);
        std::vector<std::string> prices;
        const auto add = [&](const Core::Domain::TruckUnlockPrice& price) {
            prices.push_back(std::to_string(price.Amount) + " " + Platform::EnumName(price.Currency));
        };
        add(registration.UnlockPrice);
        std::ranges::for_each(registration.HistoricalUnlockPrices, add);
        EXPECT_EQ(prices, known.Prices);

        std::vector<std::string> fingerprints;
        for (const auto& table : tables) {
            fingerprints.push_back(table->Fingerprint());
            // What was sold once stays on the shelf, if need be under another name.
            std::set<std::string_view> kept;
            for (const auto& itemId : table->ItemIds()) kept.insert(today->RequirePurchase(itemId).ItemId);
            EXPECT_EQ(kept.size(), table->ItemIds().size());
        }
        EXPECT_EQ(fingerprints, known.ShopTables);
    }
    EXPECT_THROW(Fleet::Require("truck9"), Platform::KeyNotFoundException);
}

TEST(FleetTests, EveryTruckAndItemHasItsTextsAndPictures) {
    const auto expectText = [](const std::string& key) {
        EXPECT_TRUE(Core::Application::PlayerTextCatalogs::English().contains(key)) << "resources/texts lacks " << key;
    };
    const auto expectPicture = [](const std::string& path) {
        EXPECT_TRUE(std::filesystem::exists(Platform::Resources::Root() / (path + ".png")))
            << "resources/pictures lacks " << path;
    };
    for (const auto& truck : Fleet::Trucks()) {
        expectText("trucks." + truck.Id() + ".name");
        if (!truck.Content.Registration.InitiallyOwned) expectText("trucks." + truck.Id() + ".description");
        for (const auto& path : {truck.Home.BackgroundPath, truck.Home.TitlePath, truck.CardPath}) expectPicture(path);
    }
    for (const auto& truck : AllTrucks()) {
        expectPicture(truck.SettlementIconPath);
        for (const auto& itemId : truck.Content.Catalog->ItemIds()) {
            expectText(truck.Content.Catalog->DescriptionKey(itemId));
            expectPicture(truck.Pictures + "/shop/" + itemId);
        }
    }
}

TEST(FleetTests, EveryTruckCanBeBoughtAndFitted) {
    for (const auto& truck : Fleet::Trucks()) {
        TruckPlayerSave save(truck);
        save.BuyEverything();
        EXPECT_EQ(save.Items().size(), static_cast<std::size_t>(truck.Content.Registration.CatalogItemCount));
        EXPECT_EQ(save.Level(), 99) << truck.Id();

        const TruckStage stage(truck, {.Player = save.Source()});
        std::set<std::string> shown;
        for (const auto& one : stage.Drawn()) shown.insert(one.Id);
        for (const auto& itemId : save.Items()) {
            if (!itemId.starts_with('d')) continue;
            const auto picture = truck.Pictures + "/gameplay/deco/t" + truck.Id().substr(5) + "-" + itemId;
            EXPECT_TRUE(shown.contains(picture)) << "The kitchen has no place for " << picture;
        }
    }
}

TEST(FleetTests, EveryControlShowsOnEveryScreen) {
    const auto usual = Platform::Phone::Screen().Size();
    for (const Platform::Vec2 size : {Platform::Vec2{1280, 1024}, {2400, 1000}}) {
        Platform::Phone::SetScreen(size);
        for (const auto& truck : Fleet::Trucks()) {
            TruckPlayerSave save(truck);
            save.BuyEverything();
            const TruckStage stage(truck, {.Player = save.Source()});
            for (const auto& one : stage.Drawn()) {
                if (one.Kind != "hit") continue;
                const auto from = one.Matrix.Apply(one.Rect.Position());
                const auto to = one.Matrix.Apply({one.Rect.XMax(), one.Rect.YMax()});
                EXPECT_TRUE(from.X >= 0 && from.Y >= 0 && to.X <= size.X && to.Y <= size.Y)
                    << truck.Id() << " " << one.Id << " at " << size.X << "x" << size.Y;
            }
        }
    }
    Platform::Phone::SetScreen(usual);
}

}  // namespace
}  // namespace Pelmora::Bootstrap
