/*
 * Checks that an adjustment by player support replaces values and does not add to them: 1200 coins
 * become 5000, not 6200. What the request does not name, here the gems, stays as it was. The save
 * remembers the request, so applying it again writes nothing.
 */
#include "Pelmora.Core.Application/Cloud/CloudAdminDecisions.h"
#include "Pelmora.Ledger/Support/LedgerFixture.h"

namespace Pelmora::Ledger {

using namespace Core::Application;

TEST_F(LedgerFixture, PlayerSupportSetsCoinsAndTruckLevelsOnce) {
    Give(1200);
    Give(30, TruckWalletCurrency::Gem);
    const auto request = CloudAdminAdjustment::Parse(
        R"({"coins":5000,"truckLevels":{"truck0":1,"truck1":7}})", std::string(64, 'a'), "v1");
    Await(Ledger.ApplyAdminAdjustmentAsync(request));
    const auto after = Load();
    EXPECT_EQ(after.CoinBalance, 5000);
    EXPECT_EQ(after.GemBalance, 30);
    const auto document = Document();
    EXPECT_EQ(document.TryGetInt64({"trucks", "truck1", "progress"}, "truckLevel"), 7);
    EXPECT_FALSE(document.Find({"trucks", "truck0"}));  // truck0 had level 1 already
    EXPECT_TRUE(CloudAdminDecisions::Contains(document, request));
    Await(Ledger.ApplyAdminAdjustmentAsync(request));
    EXPECT_EQ(Load().SaveGameRevision, after.SaveGameRevision);
    const auto applyEmptyRequest = [&] {
        // The empty request has the same 64-character id as the one already applied, but it is
        // still refused and not taken for a repeat.
        return Ledger.ApplyAdminAdjustmentAsync(CloudAdminAdjustment::Parse("{}", std::string(64, 'a'), "v1"));
    };
    EXPECT_EQ(Failure(applyEmptyRequest), "A nonempty protected command is required.");
}

}  // namespace Pelmora::Ledger
