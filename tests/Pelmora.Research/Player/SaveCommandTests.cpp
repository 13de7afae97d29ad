/*
 * Gives the save command lists of words, as a developer would type them, and compares the text
 * that comes back. Save parses the words, captures stdout and turns a refusal into its message, so
 * that success and failure are both plain strings. Within a test, the calls build on each other:
 * each finds the save as the earlier ones left it, and after some refusals a further call shows
 * that nothing was changed. The first test also moves its save to where the game looks for it, to
 * try the name "mine".
 */
#include <gtest/gtest.h>

#include "Pelmora.Research/Commands.h"
#include "Pelmora.Research/Support/TemporaryFolder.h"
#include "Platform.Base/Errors.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Research {

namespace {

// Returns what the command prints, or the message of its exception.
std::string Save(const std::vector<std::string>& words) {
    static constexpr std::string_view Options[] = {"truck", "level", "owned", "coins", "gems", "trucks", "places"};
    testing::internal::CaptureStdout();
    try {
        Commands::Save(CommandLine(words, Options, 2));
    } catch (const Platform::Exception& refusal) {
        // Ends the capture and drops what was printed before the refusal. Without this, the next
        // CaptureStdout would abort the test program.
        testing::internal::GetCapturedStdout();
        return refusal.what();
    }
    return testing::internal::GetCapturedStdout();
}

}  // namespace

// Developers must call the save that they play with "mine". The command refuses the path of this save, so that
// developers do not change it by mistake.
TEST(SaveCommand, ShowsAndChangesTheGivenSave) {
    const TemporaryFolder temporary;
    const auto made = Save({"--truck", "truck0", "--level", "12", "--owned", "e0-0,d0", "--coins", "5", "--gems", "7"});
    // The first line printed for a new save is its folder, which the later calls take as their
    // first word.
    const auto root = made.substr(0, made.find('\n'));
    EXPECT_EQ(Save({root}), "5 coins, 7 gems\ntruck0: level 12, with d0,e0-0\n");
    // What is not named stays: coins, gems and truck0 are as before, and truck2 joins them at
    // level 3.
    EXPECT_EQ(Save({root, "--truck", "truck2", "--level", "3"}),
        "5 coins, 7 gems\ntruck0: level 12, with d0,e0-0\ntruck2: level 3, with nothing\n");
    EXPECT_EQ(
        Save({root, "--truck", "truck2", "--owned", "e0-1"}), "The shop has e0-1 from level 28 on, not at level 3.");
    EXPECT_EQ(Save({root, "--truck", "truck3", "--level", "3"}),
        "This player cannot be given the bundt-cake truck. Without a folder, \"save\" makes a player who has it.");
    EXPECT_EQ(Save({"--truck", "truck1", "--level", "100"}), "--level takes 1 to 99, not 100.");
    // The one entry is the save made at the top. The refused call above had no folder and would
    // have made a second one.
    EXPECT_EQ(temporary.Entries().size(), 1) << "no save is left that nobody asked for";

    Platform::Phone::SetDataFolder(temporary.Path / "game");
    std::filesystem::create_directory(temporary.Path / "game");
    const auto own = (temporary.Path / "game/player-v1").string();
    std::filesystem::rename(root, own);
    EXPECT_TRUE(Save({own + "/", "--coins", "6"}).starts_with("This is the save that you play with."));
    EXPECT_TRUE(Save({"mine", "--coins", "6"}).starts_with("6 coins, 7 gems\n"));
    const std::string fresh = "0 coins, 0 gems\ntruck0: level 1, with nothing\n";
    // With "new", the former save moves into a numbered folder inside the save's own folder. It
    // still opens by its path, with the 6 coins it had.
    EXPECT_EQ(Save({"mine", "new"}), fresh + "The old save is in " + own + "/old-1\n");
    EXPECT_TRUE(Save({own + "/old-1"}).starts_with("6 coins, 7 gems\n"));
    // As old-1 is taken, the second replacement goes to old-2 and the first old save is kept.
    EXPECT_EQ(Save({"mine", "new"}), fresh + "The old save is in " + own + "/old-2\n");
    Platform::Phone::SetDataFolder(std::nullopt);
}

TEST(SaveCommand, CreatesANewSaveInAnyFolder) {
    const TemporaryFolder temporary;
    const auto folder = (temporary.Path / "players/new").string();
    // Neither the folder nor its parent exists yet. Reading is refused, while "new" creates both.
    EXPECT_EQ(Save({folder}), "There is no save that can be used in " + folder + ".");
    EXPECT_EQ(Save({folder, "new"}), "0 coins, 0 gems\ntruck0: level 1, with nothing\n");
    const auto usual = Save({folder, "--truck", "truck0", "--level", "12", "--owned", "usual"});
    // Which items are usual is not fixed here, only that there are some and that the list begins
    // with a "d". The complete text is kept to compare the save with later.
    EXPECT_NE(usual.find("level 12, with d"), std::string::npos) << usual;
    EXPECT_EQ(Save({folder}), usual);
    // A sign makes the amount a change, not a balance: a new player has 0 coins and cannot lose 5.
    EXPECT_EQ(Save({folder, "new", "--coins", "-5"}), "The player has 0 coins.");
    EXPECT_EQ(Save({folder}), usual) << "what is refused changes nothing";
    EXPECT_EQ(Save({folder + "2", "new", "--level", "100"}), "--level takes 1 to 99, not 100.");
    // The level is refused before anything is created on disk.
    EXPECT_FALSE(std::filesystem::exists(folder + "2"));
    // No truck is named, so the level goes to truck0. The former save becomes old-1, which shows
    // that the refused "new" above had not moved it away.
    EXPECT_EQ(Save({folder, "new", "--level", "12"}),
        "0 coins, 0 gems\ntruck0: level 12, with nothing\nThe old save is in " + folder + "/old-1\n")
        << "for the truck that the player drives";
}

TEST(SaveCommand, AddsAndSubtractsMoneyAndSetsTrucksAndLocations) {
    const TemporaryFolder temporary;
    const auto made = Save({"--truck", "truck1", "--coins", "5", "--gems", "7"});
    const auto root = made.substr(0, made.find('\n'));
    const std::string trucks = "truck0: level 1, with nothing\ntruck1: level 1, with nothing\n";
    // 5 + 10 gives 15 coins and 7 - 3 gives 4 gems.
    EXPECT_EQ(Save({root, "--coins", "+10", "--gems", "-3", "--places", "location1"}),
        "15 coins, 4 gems\n" + trucks + "location1\n");
    EXPECT_EQ(Save({root, "--coins", "-16"}), "The player has 15 coins.");
    EXPECT_EQ(Save({root, "--coins", "ten"}), "--coins takes a number, also +500 or -500, not ten.");
    EXPECT_EQ(Save({root, "--trucks", "truck7"}), "--trucks does not know truck7.");
    // Level 30 is past level 28, from which the shop has e0-1, so that the missing e0-0 is what
    // counts. The 1 coin in the same call must not be written either.
    EXPECT_EQ(Save({root, "--truck", "truck1", "--level", "30", "--owned", "e0-1", "--coins", "1"}),
        "Nobody can buy e0-1 without e0-0.");
    // Both options replace whole lists: truck1 goes, truck2 comes at level 1, and "nothing" takes
    // location1 away.
    EXPECT_EQ(Save({root, "--trucks", "truck0,truck2", "--places", "nothing"}),
        "15 coins, 4 gems\ntruck0: level 1, with nothing\ntruck2: level 1, with nothing\n")
        << "nothing was changed with what was refused";
}

// The game does not have the bundt-cake truck yet. Only a test save made for this truck contains it.
TEST(SaveCommand, CreatesSavesForATruckThatTheGameLacks) {
    const TemporaryFolder temporary;
    const auto made = Save({"--truck", "truck3", "--level", "20", "--owned", "e0-0,d0", "--coins", "1"});
    const auto root = made.substr(0, made.find('\n'));
    // The 1000 gems are there although --gems was not given when the save was made.
    const std::string changed = "1 coins, 1000 gems\ntruck0: level 1, with nothing\ntruck3: level 20, with e4-0\n";
    // Without --truck, the change goes to truck3, not to truck0. The list replaces e0-0 and d0
    // instead of adding to them, and the level stays 20.
    EXPECT_EQ(Save({root, "--owned", "e4-0"}), changed);
    const auto elsewhere = temporary.Path / "elsewhere";
    // A save must not depend on where its folder is: after the move, it reads the same.
    std::filesystem::rename(root, elsewhere);
    EXPECT_EQ(Save({elsewhere}), changed);
}

}  // namespace Pelmora::Research
