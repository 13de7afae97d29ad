#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Pages/GlobalPlayerPages.h"

#include "Pelmora.Bootstrap/Support/TruckPlayerSave.h"

namespace Pelmora::Bootstrap {
namespace {

using Platform::MainQueue::Await;

TEST(PlayerServicesTests, ASceneReadsThePlayerOnce) {
    TruckPlayerSave save(Fleet::Require("truck1"));
    save.Disk->Reads = 0;
    const auto state = Await(PlayerServices::LoadAsync(save.Player));
    GlobalPlayerPages pages(*save.Player, state, PagesPlace::Truck, Presentation::NullPelmoraMusicSession::Instance());
    Await(pages.LoadAsync());
    const auto truck = save.Player->SourceOf("truck1", state);
    EXPECT_EQ(save.Disk->Reads, 1);
    EXPECT_EQ(truck.Progress.State.TruckLevel, 1);
    EXPECT_EQ(truck.Wallet.OwnedTruckIds, (std::vector<std::string>{"truck0", "truck1"}));
}

}  // namespace
}  // namespace Pelmora::Bootstrap
