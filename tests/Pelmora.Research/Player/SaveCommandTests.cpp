#include <gtest/gtest.h>

#include "Pelmora.Research/Commands.h"
#include "Pelmora.Research/Support/TemporaryFolder.h"
#include "Platform.Base/Errors.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Research {

namespace {

// What the command prints.
std::string Save(const std::vector<std::string>& words) {
    static constexpr std::string_view Options[] = {"truck", "level", "owned", "coins", "gems"};
    testing::internal::CaptureStdout();
    try {
        Commands::Save(CommandLine(words, Options, 1));
    } catch (const Platform::Exception& refusal) {
        testing::internal::GetCapturedStdout();
        return refusal.what();
    }
    return testing::internal::GetCapturedStdout();
}

}  // namespace

// The save that the developer plays with is only changed on purpose.
TEST(SaveCommand, ChangesTheSaveThatIsMeant) {
    const TemporaryFolder temporary;
    const auto made = Save({"--truck", "truck0", "--level", "12", "--owned", "e0-0,d0", "--coins", "5", "--gems", "7"});
    const auto root = made.substr(0, made.find('\n'));
    EXPECT_EQ(Save({root}), "5 coins, 7 gems\ntruck0: level 12, owned d0,e0-0\n");
    EXPECT_EQ(Save({root, "--truck", "truck2", "--level", "3"}),
        "5 coins, 7 gems\ntruck0: level 12, owned d0,e0-0\ntruck2: level 3, owned \n");
    EXPECT_EQ(
        Save({root, "--truck", "truck2", "--owned", "e0-1"}), "The shop has e0-1 from level 28 on, not at level 3.");
    EXPECT_EQ(Save({root, "--truck", "truck3", "--level", "3"}), "The game does not have the bundt-cake truck yet.");
    EXPECT_EQ(Save({"--truck", "truck3"}), "The game does not have the bundt-cake truck yet.");
    EXPECT_EQ(Save({"--truck", "truck1", "--level", "100"}), "--level takes 1 to 99, not 100.");
    EXPECT_EQ(temporary.Entries().size(), 1) << "no save is left that nobody asked for";

    Platform::Phone::SetDataFolder(temporary.Path / "game");
    std::filesystem::create_directory(temporary.Path / "game");
    const auto own = (temporary.Path / "game/player-v1").string();
    std::filesystem::rename(root, own);
    EXPECT_TRUE(Save({own + "/", "--coins", "6"}).starts_with("This is the save that you play with."));
    EXPECT_TRUE(Save({"mine", "--coins", "6"}).starts_with("6 coins, 7 gems\n"));
    Platform::Phone::SetDataFolder(std::nullopt);
}

}  // namespace Pelmora::Research
