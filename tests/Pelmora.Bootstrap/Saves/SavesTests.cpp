#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Support/GameTest.h"
#include "Platform.Base/Encoding.h"

// The .gz files in this folder are saves as players have them: a savegame.json, packed with `gzip -n`. Every later
// version of the game must open them. Never change or delete one, but add more when saves can contain something new.
namespace Pelmora::Bootstrap {
namespace {

constexpr auto Advice =
    " is a save that players have, and this game locks them out or takes something from them. Leave the save as it is. "
    "What it names has been changed or taken away: put that back, and make your change as CONTRIBUTING tells under "
    "\"The save\".";

std::string Unpack(const std::filesystem::path& file) {
    const auto packed = Integrations::SaveFolder::Read(file);
    std::size_t size = 0;  // size of the unpacked text: gzip's last four bytes
    for (int byte = 1; byte <= 4; ++byte) size = size << 8 | static_cast<std::uint8_t>(packed[packed.size() - byte]);
    const auto text = Platform::Unzip({packed.begin(), packed.end()}, size);
    return {text.begin(), text.end()};
}

class SavesTests : public GameTest {
protected:
    Ledger::LedgerSnapshot Load() const {
        return Platform::MainQueue::Await(
            Platform::MainQueue::Await(PlayerServices::CreateAsync(folder.Folder))->LoadAsync())
            .Wallet;
    }
    // Starts a run, waits two minutes until it ends, and returns home.
    void PlayARun() const {
        GameStage game(folder.Folder);
        // Waits until the control with this id is visible. Closes the popups that may cover the control.
        const auto waitFor = [&](std::string_view id) {
            return game.WaitUntil([&] {
                for (const auto* inTheWay :
                    {"services.thanks.close", "services.card.close", "firstgift.close", "travel.gameplay.unlock.close"})
                    game.WorldStage::Press(inTheWay);
                return game.Shows(id);
            });
        };
        ASSERT_TRUE(waitFor("home.play")) << game.Text("home.failure.detail");
        ASSERT_TRUE(game.WaitUntil([&] { return !game.WorldStage::Press("home.play") && !game.Shows("home.play"); }));
        ASSERT_TRUE(waitFor("hud.pause"));
        for (int second = 0; second < 130; ++second) game.Wait(1);
        ASSERT_TRUE(waitFor("settlement.back"));
        ASSERT_TRUE(game.Press("settlement.back"));
        ASSERT_TRUE(waitFor("home.play"));
    }
};

TEST_F(SavesTests, EverySaveStillOpensAndKeepsItsContents) {
    // __FILE__ is a path relative to the build folder, which contains the test program.
    const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    for (const auto& file : std::filesystem::directory_iterator((build / __FILE__).parent_path())) {
        if (file.path().extension() != ".gz") continue;
        SCOPED_TRACE(file.path().filename().string() + Advice);
        folder.Put(folder.Store->PrimaryPath(), Unpack(file.path()).c_str());
        try {
            const auto before = Load();
            PlayARun();
            const auto after = Load();
            EXPECT_GT(after.SaveGameRevision, before.SaveGameRevision) << "the run was not saved";
            EXPECT_GE(after.CoinBalance, before.CoinBalance);
            EXPECT_EQ(after.GemBalance, before.GemBalance);
            EXPECT_EQ(after.OwnedTruckIds, before.OwnedTruckIds);
            EXPECT_EQ(after.PurchasedItemIdsByTruck, before.PurchasedItemIdsByTruck);
        } catch (...) {
            ADD_FAILURE() << Platform::Describe(std::current_exception());
        }
    }
}

}  // namespace
}  // namespace Pelmora::Bootstrap
