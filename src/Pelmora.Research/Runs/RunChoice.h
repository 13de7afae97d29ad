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

// Which run is played, and by whom: all that it takes to play it again, by figures or by hand.
struct RunChoice {
    static constexpr std::string_view GameBalance = "game";

    std::string TruckId;
    std::int32_t Level = 1;
    std::int64_t Passed = 0;  // how often before, at the last level, which goes on with other customers
    std::int64_t Seed = 1;    // 1 is what a player meets who is new at the level, 2 their second try …
    std::string Owned;      // what somebody called these items, if they did
    std::vector<std::string> PurchasedItemIds;
    std::string PlayerId;
    std::string Balance{GameBalance};  // what a study is called, or the file of its document
    std::string Document;              // what stands in that file

    bool IsOfTheGame() const { return Balance == GameBalance; }
    bool HasDocument() const { return !Document.empty(); }
    // Whether the study itself says what there is to cook with. Variants of the game's balance leave it to the player.
    bool DecidesItems() const;
    // How far a player is who meets this run.
    Core::Application::TruckProgressState Progress() const;
    // The options that choose it for any tool that knows the truck: "--level 12 --seed 1 --owned e0-0,d3 --balance game".
    std::string Words() const;
};

// The items that the choice calls by a word: "usual" for those that people own who come to its level, or as ReadPurchases
// has it.
std::vector<std::string> FindPurchases(const TruckResearch& truck, const RunChoice& run);

// The options that say which run is to be played. All tools have the same ones, and the same defaults, which they say
// aloud: somebody new at level 1, and elsewhere what usual players own when they come there.
class RunOptions {
public:
    static constexpr std::string_view Names[] = {"truck", "level", "passed", "seed", "owned", "balance"};
    static constexpr CommandLine::Range AllLevels{1, 99}, AllSeeds{1, 2'000'000'000};
    // Explains them.
    static const char* const Help;

    // Fails with an ArgumentException for what no truck could play. Some commands take several levels.
    explicit RunOptions(const CommandLine& line, bool hasSeveralLevels = false);

    // The run that was asked for; which truck it is, the caller knows.
    RunChoice For(const TruckResearch& truck) const;
    // The same before anybody has bought anything, at the first of the levels.
    RunChoice WithNothing(const TruckResearch& truck) const;

    const CommandLine::Range Levels;
    const std::optional<std::string> Owned;

private:
    RunChoice choice;
    bool namesLevel, namesSeed;  // else a document may say them
};

}  // namespace Pelmora::Research
