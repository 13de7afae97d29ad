#include <algorithm>
#include <iostream>

#include "Pelmora.Research/Commands.h"
#include "Pelmora.Research/Runs/Players.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Log.h"

namespace Pelmora::Research {

namespace {

constexpr const char* Usage = R"(Plays the trucks by the game's own rules, without a screen, and tells how people fare.

  items           lists what a truck's shop sells, and what each item is worth
  compare         shows how players fare by level: with nothing, with what people own who come there, with everything
  show            tells one of these runs step by step: what was ordered, done and missed, and where the time went
  career          lets one player go on from level 1, run after run, and shop as people do
  record          writes a run down: who played it, and all that happened
  replay FILE...  plays written-down runs again and tells whether they still go alike
  figures         writes down all figures of a balance
  fuzz            plays random runs at all levels and looks for broken rules
  save            makes a save to try things out with; "save FOLDER" shows and changes one, "save FOLDER new" begins it

Which level is too hard, for whom, and why?

  tools/runs compare --level 1-12 --truck truck0
  tools/runs show --level 4 --truck truck0 --player unhurried

Which burger item is too dear, and what does another figure change?

  tools/runs items --truck truck2 | tee /tmp/before.txt
  (change what you like, in the files below; what a shop sells takes a new table if it is to stay, as CONTRIBUTING says)
  tools/runs items --truck truck2 --before /tmp/before.txt

Options:

)";

constexpr const char* FurtherOptions = R"(  --player NAME   one of those below
  --runs N        how many: more make the figures surer
  --before FILE   what "compare" or "items" printed earlier: shows under each line what has changed
  --ads N         for "career": after how many of 100 passed runs an ad is watched, which pays as in the game
  --coins N, --gems N, --trucks IDS, --places IDS
                  for "save", which changes only what is said: +500 gives, -500 takes; places are location0, location1
                  and so on. There --level and --owned are for the truck that the player drives, unless --truck names one

"save" tells the folder of what it made. To play with that, copy it to DIR/pelmora/player-v1 and start the game with
XDG_DATA_HOME=DIR ./play. For the save that you play with yourself, the folder is "mine".

Where patience, times and prices stand:

)";

// The files of each truck, and the balances that it knows.
std::string DescribeFigures() {
    std::string files, balances = "\nBalances beside the game's:\n";
    for (const auto* truck : Trucks::All()) {
        const auto add = [&](std::string& list, std::string_view text) {
            list.append("  ").append(truck->Id()).append("  ").append(text) += '\n';
        };
        add(files, truck->FigureFiles);
        for (const auto& balance : truck->Balances)
            add(balances, std::string(balance.Name) + ": " + std::string(balance.About));
    }
    return files + balances + '\n';
}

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
    std::size_t MostWords = 0;
};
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
    const bool asksForHelp = words.empty() || std::ranges::find(words, "--help") != words.end();
    const auto* const command = asksForHelp ? std::end(All) : std::ranges::find(All, words.front(), &Command::Name);
    if (command != std::end(All))
        return command->Run(CommandLine(words.subspan(1), command->Options, command->MostWords));
    if (!asksForHelp) std::cerr << "There is no command " << words.front() << ".\n\n";
    (asksForHelp ? std::cout : std::cerr)
        << Usage << RunOptions::Help << FurtherOptions << DescribeFigures() << Players::Describe();
    return asksForHelp ? 0 : 2;
}

}  // namespace
}  // namespace Pelmora::Research

int main(int count, char** words) {
    try {
        const std::vector<std::string> arguments(words + 1, words + count);
        return Platform::ExitCode(Pelmora::Research::Run(arguments));
    } catch (const std::exception& error) {
        std::cerr << Pelmora::Research::CommandLine::Explain(error) << '\n';
    }
    return 1;
}
