#include <gtest/gtest.h>

#include "Platform.Engine/Phone/Phone.h"

#include "Pelmora.Bootstrap/Fleet.h"

#include "Pelmora.Bootstrap/Support/TruckStage.h"

namespace Pelmora::Bootstrap {
namespace {

using enum Core::Domain::TruckWalletCurrency;
using Core::Domain::TruckUnlockPrice;

// A save holds the price of every unlock. Whoever changes a price adds a line to what was paid before.
TEST(FleetTests, EveryPriceThatWasEverPaidIsAccepted) {
    struct Truck {
        const char* Id;
        bool InitiallyOwned;
        TruckUnlockPrice Price;
        std::vector<TruckUnlockPrice> Earlier;
    };
    const Truck trucks[] = {
        {"truck0", true, {Coin, 0}, {}},
        {"truck1", false, {Gem, 40}, {{Coin, 20'000}}},
        {"truck2", false, {Coin, 20'000}, {}},
    };
    ASSERT_EQ(Fleet::Trucks().size(), std::size(trucks));
    for (std::size_t i = 0; i < std::size(trucks); ++i) {
        const auto& truck = Fleet::Trucks()[i].Content.Registration;
        EXPECT_EQ(truck.TruckId, trucks[i].Id);
        EXPECT_EQ(truck.InitiallyOwned, trucks[i].InitiallyOwned) << truck.TruckId;
        EXPECT_EQ(truck.UnlockPrice, trucks[i].Price) << truck.TruckId;
        EXPECT_EQ(truck.HistoricalUnlockPrices, trucks[i].Earlier) << truck.TruckId;
    }
    EXPECT_THROW(Fleet::Require("truck9"), Platform::KeyNotFoundException);
}

TEST(FleetTests, EveryTruckCanBeBoughtAndFitted) {
    for (const auto& truck : Fleet::Trucks()) {
        TruckPlayerSave save(truck);
        save.BuyEverything();
        EXPECT_EQ(save.Items().size(), static_cast<std::size_t>(truck.Content.Registration.CatalogItemCount));
        EXPECT_EQ(save.Level(), 99) << truck.Id();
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
