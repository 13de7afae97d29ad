#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Persistence/TruckProgressState.h"
#include "Pelmora.Research/CommandLine.h"

namespace Pelmora::Research {

struct TruckResearch;

// A run and its simulated player. The same choice always gives the same run. A person who plays it meets the same
// customers.
struct RunChoice {
    static constexpr std::string_view GameBalance = "game";

    std::string TruckId;
    std::int32_t Level = 1;
    std::int64_t Passed = 0;  // how often the player has passed level 99; changes the customers there
    std::int64_t Seed = 1;  // selects the customers; on the ramen truck, 1 is the first try at the level
    std::string Owned;  // value of the option --owned: "usual", or item ids such as "e0-0,d3"; may be empty
    std::vector<std::string> PurchasedItemIds;
    std::string PlayerId;
    std::string Balance{GameBalance};  // name of the set of times, prices and rules, or path of its file
    std::string Document;  // text of the file that `Balance` names; empty if `Balance` is not a path

    bool IsOfTheGame() const { return Balance == GameBalance; }
    bool HasDocument() const { return !Document.empty(); }
    // Whether `Balance` also decides which items the player owns, as playtest files and some older balances do.
    bool DecidesItems() const;
    // Returns the progress that a player's save must have so that the game starts this run.
    Core::Application::TruckProgressState Progress() const;
    // Returns the command-line options for this run: "--level 12 --seed 1 --owned e0-0,d3 --balance game".
    std::string Words() const;
};

// Returns the ids of the items that the player owns in this run. If run.Owned is "usual", these are the items that at
// least half of the players own when they reach the level. For all other texts in run.Owned, see ReadPurchases.
std::vector<std::string> FindPurchases(const TruckResearch& truck, const RunChoice& run);

// The command-line options that choose a run. All tools have the same options and defaults: level 1, seed 1 and the
// items that players usually own at the level.
class RunOptions {
public:
    static constexpr std::string_view Names[] = {"truck", "level", "passed", "seed", "owned", "balance"};
    static constexpr CommandLine::Range AllLevels{1, 99}, AllSeeds{1, 2'000'000'000};
    static const char* const Help;

    // Throws an ArgumentException for values that no truck allows. With `hasSeveralLevels`, --level may be a range.
    explicit RunOptions(const CommandLine& line, bool hasSeveralLevels = false);

    // Returns the chosen run on this truck, with the items that the player owns.
    RunChoice For(const TruckResearch& truck) const;
    // Returns the run of a player without items. If --level is a range, the run has its first level.
    RunChoice WithNoItems(const TruckResearch& truck) const;

    const CommandLine::Range Levels;
    const std::optional<std::string> Owned;

private:
    RunChoice choice;
    bool namesLevel, namesSeed;  // whether --level and --seed are given; if not, the balance file may set them
};

}  // namespace Pelmora::Research
