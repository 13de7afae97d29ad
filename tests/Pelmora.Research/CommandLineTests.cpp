/*
 * Checks the messages a user gets for a wrong command line or a balance file that does not fit.
 * The first test parses lists of words and reads one number from them. The second spoils a valid
 * balance file in one place at a time and has the resulting exception explained.
 */
#include <gtest/gtest.h>

#include "Pelmora.Research/CommandLine.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Research {

TEST(CommandLine, RefusesUnknownOptionsAndWrongNumbers) {
    // Static, so that the lambda can use it without capturing it.
    static constexpr std::string_view Options[] = {"level", "seed"};
    const auto read = [](std::vector<std::string> words) {
        // The 1 lets one word stand before the options, such as "file"; a second one is refused.
        // Only the level is read as a number, so "x" as the seed goes unnoticed.
        return Platform::FailureOf([&] { CommandLine(words, Options, 1).FindNumber("level", {1, 99}); });
    };
    EXPECT_EQ(read({"file", "--level", "99", "--seed", "x"}), "none");
    EXPECT_EQ(read({"file", "truck0"}), "truck0 does not belong here; options begin with --.");
    EXPECT_EQ(read({"--levle", "3"}), "There is no --levle here, only --level --seed.");
    EXPECT_EQ(read({"--level"}), "--level needs a value.");
    EXPECT_EQ(read({"--level", "3-5"}), "--level takes one number here.");
    // Both limits belong to the range, so 0 and 100 are the nearest wrong values. "-3" is taken as
    // a value, because options begin with two dashes.
    for (const std::string wrong : {"0", "100", "-3", "twelve", "5-3", "1-2-3", ""})
        EXPECT_EQ(read({"--level", wrong}), "--level takes 1 to 99, not " + wrong + ".");
}

TEST(CommandLine, ExplainsWhyABalanceFileIsRefused) {
    const auto& truck = Trucks::Require("truck2");
    // Replaces the first match in a freshly written file. Text put after "baseArrivalMilliseconds"
    // lands directly before its number, so 6500 becomes -6500 or 36500. If the text to replace is
    // absent, replace throws std::out_of_range and the test fails.
    const auto refusal = [&](std::string_view from, std::string_view to) {
        RunChoice choice{.TruckId = truck.Id(), .Balance = "figures.json", .Document = truck.WriteFigures({})};
        choice.Document.replace(choice.Document.find(from), from.size(), to);
        try {
            truck.OpenStudy(choice);
        } catch (const Platform::Exception& why) {
            return CommandLine::Explain(why);
        }
        return std::string("none");
    };
    // With "-", the interval is negative. With "3", it is 36.5 s: too long for a wave of five customers in one run.
    for (const char* more : {"-", "3"})
        EXPECT_EQ(refusal("baseArrivalMilliseconds\": ", "baseArrivalMilliseconds\": " + std::string(more)),
            "Invalid Burger research parameters or ownership. Specified argument was out of the range of valid values. "
            "(baseArrivalMilliseconds)");
    // Field names are case-sensitive.
    EXPECT_EQ(
        refusal("\"seed\"", "\"Seed\""), "Unknown or noncanonical Burger research field. There is no field \"Seed\".");
    EXPECT_EQ(refusal("\"catalogFingerprint\": \"", "\"catalogFingerprint\": \"0"),
        "Burger research source/schema does not match this catalog. The shop or the rules have changed since it was "
        "written: let \"figures\" write a new one.");
}

}  // namespace Pelmora::Research
