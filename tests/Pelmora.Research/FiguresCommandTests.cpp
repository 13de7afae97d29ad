/*
 * Checks two things users read from the research commands. Comparing with an earlier output must
 * repeat the old figures below lines that have changed, and the help must name files that are
 * really in the source tree. The first test captures what the command prints and feeds it back as
 * a file; the second searches the folders on disk.
 */
#include <filesystem>
#include <set>
#include <sstream>

#include <gtest/gtest.h>

#include "Pelmora.Research/Commands.h"
#include "Pelmora.Research/Support/TemporaryFolder.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Files.h"

namespace Pelmora::Research {

TEST(FiguresCommands, CompareShowsEarlierFiguresBelowChangedLines) {
    static constexpr std::string_view Options[] = {"truck", "level", "player", "owned", "balance", "runs", "before"};
    // The fixed options leave one line per level, and the captured output is returned as text.
    const auto compare = [](std::vector<std::string> words) {
        words.insert(words.end(), {"--truck", "truck2", "--player", "casual", "--owned", "nothing"});
        testing::internal::CaptureStdout();
        Commands::Compare(CommandLine(words, Options));
        return testing::internal::GetCapturedStdout();
    };
    const TemporaryFolder temporary;
    const auto file = (temporary.Path / "before.txt").string();
    const auto old = compare({"--runs", "10"});
    Platform::Files::WriteNew(file, old);
    // The same runs give the same figures, so nothing is added to the output.
    EXPECT_EQ(compare({"--runs", "10", "--before", file}), old);
    // The earlier file covers level 1 alone, so levels 2 and 3 have nothing to compare with.
    const auto moreLevels = compare({"--runs", "10", "--level", "1-3", "--before", file});
    EXPECT_NE(moreLevels.find("Not among the earlier figures: 2 of these 3 lines."), std::string::npos) << moreLevels;
    const auto moreRuns = compare({"--runs", "20", "--before", file});
    constexpr std::string_view Items = "nothing";  // as long as "before:"
    const auto lineAt = old.find("    1 casual"), itemsAt = old.find(Items);
    const auto figures = old.substr(itemsAt + Items.size(), 60);
    // Keeps the old figures in their columns. If the items start at column 12, "before:" and 12
    // spaces take up 19 characters, just like the 12 before "nothing" and its own 7.
    const std::string padding(itemsAt - lineAt, ' ');
    EXPECT_NE(moreRuns.find("before:" + padding + figures), std::string::npos) << moreRuns;
}

// For each truck, the help lists the files with its times and prices.
TEST(FiguresCommands, HelpListsOnlyFilesThatExist) {
    const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    // An absolute __FILE__ replaces the build folder in this join, while a relative one is
    // resolved against it. Two folders further up lies the root of the project.
    const auto root = (build / __FILE__).parent_path() / "../..";
    std::set<std::string> files;
    for (const auto* folder : {"src", "resources/data"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(root / folder))
            files.insert(file.path().filename().string());
    for (const auto* truck : Trucks::All()) {
        int named = 0;
        std::istringstream words{std::string(truck->FigureFiles)};
        for (std::string word; words >> word;) {
            if (word.ends_with(',')) word.pop_back();
            // A word with a dot counts as a file name. Only a comma is cut off its end, so a full
            // stop directly after a name would make the lookup fail.
            if (word.find('.') == std::string::npos) continue;
            EXPECT_TRUE(files.contains(word)) << word;
            ++named;
        }
        // Without a minimum, a help text that names no files would pass.
        EXPECT_GE(named, 3) << truck->Id();
    }
}

}  // namespace Pelmora::Research
