/*
 * Runs the command line tool for simulated players. main hands the arguments to Run, which prints
 * the help or finds the first word in the table of commands and calls that command's function with
 * the remaining words. The help is put together from fixed texts and from what the trucks and
 * players say about themselves. Errors arrive in main as exceptions and end there as one message
 * and exit code 1.
 */
#include <algorithm>
#include <iostream>

#include "Pelmora.Research/Commands.h"
#include "Pelmora.Research/Runs/Players.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Log.h"

namespace Pelmora::Research {

namespace {

constexpr const char* Usage = R"(Simulates players on each truck with the game's rules and shows their results.

  items           lists what a truck's shop sells, and what each item is worth
  compare         shows the results by level: with no items, with typical items and with all items sold by then
  show            tells one of these runs step by step: what was ordered, done and missed, and where the time went
  career          simulates one player from level 1 onwards, who also buys items
  record          prints a recording of a run, for "replay"
  replay FILE...  replays recorded runs and tells whether the result has changed
  figures         prints the settings of a balance, to edit and to use with --balance FILE
  fuzz            plays random runs at all levels and looks for broken rules
  save            creates a test save; "save FOLDER" shows or changes one; "save FOLDER new" begins a new player there
                  and keeps the old files in FOLDER/old-1, old-2 and so on

Which level is too hard, for whom, and why?

  tools/runs compare --level 1-12 --truck truck0
  tools/runs show --level 4 --truck truck0 --player unhurried

Which burger item is too dear, and what does another figure change?

  tools/runs items --truck truck2 | tee /tmp/before.txt
  (edit the files below; before you commit a change to a released shop, move it to a new table, as CONTRIBUTING says)
  tools/runs items --truck truck2 --before /tmp/before.txt

Options:

)";

constexpr const char* FurtherOptions =
    R"(  --player NAME   a name from the list below (default casual; "compare" shows the first five)
  --runs N        number of runs; more are more exact (default 400 for "compare", 1000 for "items", 30 for "career",
                  10000 for "fuzz")
  --before FILE   earlier output of "compare" or "items": shows what has changed under each line
  --ads N         for "career": percentage of passed runs after which the player watches a bonus ad (default 0)
  --coins N, --gems N
                  for "save": 500 sets the amount, +500 adds, -500 subtracts (default unchanged)
  --trucks IDS, --places IDS
                  for "save": all trucks and travel locations that the player has, such as truck0,truck2 and
                  location0,location3, or "nothing" (default unchanged)

In "save", --level and --owned have no default. They change the player's current truck, or the one in --truck.

"save" prints the new save's folder. To play it, copy that folder to DIR/pelmora/player-v1 and run
XDG_DATA_HOME=DIR ./play. To change your own save, use "mine" as FOLDER.

Files with patience, times and prices:

)";

// Returns the part of the help text about each truck's patience, times and prices: the files with the game's figures,
// then the names of other sets of figures for --balance. `withOld` also lists older sets.
std::string DescribeFigures(bool withOld) {
    // The first list needs no heading, because FurtherOptions ends with the one for it. The second
    // brings its own, which is printed even if no balance follows.
    std::string files, balances = "\nBalances other than \"game\":\n";
    for (const auto* truck : Trucks::All()) {
        const auto add = [&](std::string& list, std::string_view text) {
            list.append("  ").append(truck->Id()).append("  ").append(text) += '\n';
        };
        // Each truck adds one line to the first list, but a line for each balance to the second.
        // The two lists grow side by side, so one pass over the trucks is enough.
        add(files, truck->FigureFiles);
        for (const auto& balance : truck->Balances)
            if (withOld || !balance.IsOld) add(balances, std::string(balance.Name) + ": " + std::string(balance.About));
    }
    return files + balances + '\n';
}

void PrintHelp(std::ostream& out, bool withOld = false) {
    // The order matters: Usage ends with the heading "Options:", which RunOptions::Help continues,
    // and FurtherOptions ends with the heading for the files that DescribeFigures lists first.
    out << Usage << RunOptions::Help << FurtherOptions << DescribeFigures(withOld) << Players::Describe(withOld);
    if (!withOld) out << "\nOlder balances and players: tools/runs --help-all\n";
}

// The names are written without the leading dashes. Commands that play one chosen run share this
// list.
constexpr std::string_view OneRun[] = {"truck", "level", "passed", "player", "owned", "seed", "balance"};
constexpr std::string_view CompareOptions[] = {
    "truck", "level", "passed", "player", "owned", "seed", "balance", "runs", "before"};
constexpr std::string_view ItemsOptions[] = {"truck", "player", "balance", "runs", "before"};
constexpr std::string_view CareerOptions[] = {"truck", "player", "seed", "balance", "runs", "ads"};
constexpr std::string_view FuzzOptions[] = {"truck", "seed", "runs"};
constexpr std::string_view SaveOptions[] = {"truck", "level", "owned", "coins", "gems", "trucks", "places"};

struct Command {
    std::string_view Name;
    int (*Run)(const CommandLine& line);
    std::span<const std::string_view> Options;
    // How many words besides options the command may get. It stays 0 unless the table sets it:
    // "save" has 2, for a folder and "new".
    std::size_t MostWords = 0;
};
// A new command needs an entry here and a line in Usage, which is not made from this table. The
// spans point to the arrays above, which live as long as the program.
constexpr Command All[] = {
    {"compare", Commands::Compare, CompareOptions},
    {"items", Commands::Items, ItemsOptions},
    {"show", Commands::Show, OneRun},
    {"record", Commands::Record, OneRun},
    {"replay", Commands::Replay, {}, 1000},
    {"career", Commands::Career, CareerOptions},
    {"figures", Commands::WriteFigures, OneRun},
    {"fuzz", Commands::Fuzz, FuzzOptions},
    {"save", Commands::Save, SaveOptions, 2},
};

int Run(std::span<const std::string> words) {
    // Searches all words, so "compare --help" prints the help and does not start a comparison.
    const auto has = [&](const char* option) { return std::ranges::find(words, option) != words.end(); };
    // The check for no words must come before words.front() below, which needs at least one.
    if (words.empty() || has("--help") || has("--help-all")) {
        PrintHelp(std::cout, has("--help-all"));
        return 0;
    }
    // Only the first word can be the command, and it must match exactly: "--truck truck0 compare"
    // is answered with "There is no command --truck."
    const auto* const command = std::ranges::find(All, words.front(), &Command::Name);
    if (command != std::end(All))
        return command->Run(CommandLine(words.subspan(1), command->Options, command->MostWords));
    // Goes to the error stream with the help, so that a pipe or file that takes the results stays
    // empty after a mistyped command.
    std::cerr << "There is no command " << words.front() << ".\n\n";
    PrintHelp(std::cerr);
    // Differs from the 0 after requested help and from the 1 that main returns after an exception.
    return 2;
}

}  // namespace
}  // namespace Pelmora::Research

int main(int count, char** words) {
    try {
        // Leaves out the program's name in words[0], so that the command comes first. Run gets
        // only a span of these strings, so the vector must live until Run returns.
        const std::vector<std::string> arguments(words + 1, words + count);
        return Platform::ExitCode(Pelmora::Research::Run(arguments));
    } catch (const std::exception& error) {
        std::cerr << Pelmora::Research::CommandLine::Explain(error) << '\n';
    }
    return 1;
}
