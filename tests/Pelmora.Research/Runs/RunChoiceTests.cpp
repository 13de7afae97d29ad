/*
 * Turns command-line words into a RunChoice and back. RunOptions reads the words, and For fits
 * them to a truck: it fills in what is missing and refuses items that the shop does not have at
 * that level. Words then spells the choice out as options again, which lets the tests compare
 * whole choices as text. When the balance is a file, missing options come from there instead of
 * the defaults.
 */
#include <gtest/gtest.h>

#include "Pelmora.Research/Runs/RunChoice.h"
#include "Pelmora.Research/Support/TemporaryFolder.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Failure.h"
#include "Platform.Base/Files.h"

namespace Pelmora::Research {

TEST(RunOptions, DescribeTheChosenRunAndRefuseUnavailableItems) {
    const auto& truck = Trucks::Require("truck2");
    const auto choose = [&](std::vector<std::string> words) {
        return RunOptions(CommandLine(words, RunOptions::Names)).For(truck);
    };
    const auto run = choose({"--level", "12", "--seed", "3", "--owned", "e0-0,d3"});
    EXPECT_EQ(run.PurchasedItemIds, (std::vector<std::string>{"e0-0", "d3"}));
    EXPECT_EQ(run.Words(), "--level 12 --seed 3 --owned e0-0,d3 --balance game");
    EXPECT_EQ(choose({}).Words(), "--level 1 --seed 1 --owned nothing --balance game");
    // With this balance and no items given, --owned is left out of the words, whereas the game's
    // balance says "nothing" above.
    EXPECT_EQ(choose({"--balance", "study"}).Words(), "--level 1 --seed 1 --balance study");

    const auto refusal = [&](const std::string& owned) {
        return Platform::FailureOf([&] { choose({"--level", "12", "--owned", owned}); });
    };
    EXPECT_EQ(refusal("e99"), "The shop of truck2 has no e99.");
    EXPECT_EQ(refusal("e1"), "The shop has e1 from level 22 on, not at level 12.");
    // The shop has d3 at level 12, as the first choice shows, so the message names the second
    // item.
    EXPECT_EQ(refusal("d3,e0-1"), "The shop has e0-1 from level 28 on, not at level 12.");
}

// With --passed 2, the player has already passed level 99 twice.
TEST(RunOptions, RepeatingLevel99BringsOtherCustomers) {
    const auto& truck = Trucks::Require("truck0");
    const auto choose = [&](std::vector<std::string> words) {
        // Fixes the items, so that the runs compared below differ in --passed alone.
        words.insert(words.end(), {"--owned", "nothing"});
        return RunOptions(CommandLine(words, RunOptions::Names)).For(truck);
    };
    // This is the seed that the run really uses. It is not the --seed option, which is 1 for both
    // runs compared below.
    const auto seedOf = [&](const RunChoice& run) { return truck.Begin(run)->Session().Provenance().RunSeed; };
    const auto third = choose({"--level", "99", "--passed", "2"});
    EXPECT_EQ(third.Words(), "--level 99 --passed 2 --seed 1 --owned nothing --balance game");
    EXPECT_NE(seedOf(third), seedOf(choose({"--level", "99"})));
    EXPECT_EQ(Platform::FailureOf([&] { choose({"--level", "98", "--passed", "2"}); }),
        "--passed goes with --level 99: all other levels are passed once.");
}

TEST(RunOptions, MissingOptionsComeFromTheBalanceFile) {
    const TemporaryFolder folder;
    const auto file = (folder.Path / "study.json").string();
    const auto& truck = Trucks::Require("truck3");
    const auto choose = [&](std::vector<std::string> words) {
        return RunOptions(CommandLine(words, RunOptions::Names)).For(truck);
    };
    // The file keeps the level, seed and items of the choice along with the figures.
    Platform::Files::WriteNew(file, truck.WriteFigures(choose({"--level", "20", "--seed", "5", "--owned", "e0-0,d3"})));
    // Items from the file come back as d3,e0-0, while those from the command line keep the order
    // in which they were typed.
    EXPECT_EQ(choose({"--balance", file}).Words(), "--level 20 --seed 5 --owned d3,e0-0 --balance " + file);
    EXPECT_EQ(choose({"--balance", file}).Owned, "d3,e0-0");
    // Words on the command line win over the file: seed and items change, and level 20 stays.
    EXPECT_EQ(choose({"--balance", file, "--seed", "2", "--owned", "nothing"}).Words(),
        "--level 20 --seed 2 --owned nothing --balance " + file);
}

}  // namespace Pelmora::Research
