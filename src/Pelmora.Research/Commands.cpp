#include "Pelmora.Research/Commands.h"

#include <algorithm>
#include <cstdio>
#include <functional>
#include <iostream>

#include <unistd.h>

#include "Pelmora.Research/Runs/Career.h"
#include "Pelmora.Research/Runs/Comparison.h"
#include "Pelmora.Research/Runs/ItemValue.h"
#include "Pelmora.Research/Runs/Players.h"
#include "Pelmora.Research/Runs/Purchases.h"
#include "Pelmora.Research/Runs/RandomPlay.h"
#include "Pelmora.Research/Runs/RunReplay.h"
#include "Pelmora.Research/Runs/RunStory.h"
#include "Pelmora.Research/Runs/RunTraceFile.h"
#include "Pelmora.Research/Truck0/Truck0TraceFixtureRegistry.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

using Platform::ArgumentException;

namespace {

constexpr CommandLine::Range RunCounts{1, 100'000'000};

// Prints the share of the work that is done (0 to 1) as a percentage, but only if stderr is a terminal.
void ShowProgress(double done) {
    if (isatty(STDERR_FILENO)) std::fprintf(stderr, done < 1 ? "\r%3.0f%%" : "\r    \r", 100 * done);
}

// Calls `work` for the truck in --truck; without that option, for each truck. If a truck does not support the other
// options, prints why and continues with the next truck. Returns the exit code 0.
int ForTrucks(const CommandLine& line, const std::function<void(const TruckResearch& truck)>& work) {
    if (const auto id = line.Find("truck")) {
        work(Trucks::Require(id));
        return 0;
    }
    for (const auto* truck : Trucks::All()) {
        if (truck != Trucks::All().front()) std::cout << '\n';
        try {
            work(*truck);
        } catch (const ArgumentException& refusal) {
            std::cout << CommandLine::Explain(refusal) << '\n';
        } catch (const Platform::InvalidDataException& refusal) {  // for example: --balance is a file of another truck
            std::cout << CommandLine::Explain(refusal) << '\n';
        }
    }
    return 0;
}

std::string ReadFile(const std::string& file) {
    auto text = Platform::Files::Read(file);
    if (!text) throw Platform::FileNotFoundException("There is no file " + file + ".");
    return *std::move(text);
}

// Returns a text such as "18 of 20 come there, after 11 runs, with e0-0,d3": how many players reach a level, the median
// of their runs, and their usual items.
std::string TellArrivals(const Arrivals& arrivals) {
    const auto runs = arrivals.Runs[arrivals.Runs.size() / 2];
    return std::to_string(arrivals.Runs.size()) + " of " + std::to_string(Arrivals::Careers) + " come there, after " +
        std::to_string(runs) + (runs == 1 ? " run, with " : " runs, with ") +
        (arrivals.UsualItemIds.empty() ? "nothing" : Platform::Join(arrivals.UsualItemIds, ","));
}

// Returns the rows of "compare". Each kind of player has three rows for each level: without items, with the items that
// most such players own there, and with all items on offer. --player limits this to one kind of player, --owned to one
// choice of items.
std::vector<Comparison::Row> ListRows(const CommandLine& line, const RunOptions& options, const TruckResearch& truck) {
    auto run = options.WithNoItems(truck);
    const auto& shop = truck.OpenStudy(run).Shop;
    const auto lastLevel = std::max(run.Level, static_cast<std::int32_t>(options.Levels.second));
    const auto chosenPlayer = line.Find("player");
    const bool hasFixedItems = run.DecidesItems();
    const auto owned = hasFixedItems ? std::vector{run.Owned}
        : options.Owned              ? std::vector{*options.Owned}
                                     : std::vector<std::string>{"nothing", "usual", "offered"};
    std::vector<Comparison::Row> rows;
    for (const auto& player : chosenPlayer ? std::vector{*chosenPlayer} : Players::Usual()) {
        run.PlayerId = player;
        // Simulates players from level 1 on, to find out with which items they usually arrive at each level. This is
        // not needed if the balance sets the items.
        const auto arrivalsByLevel = hasFixedItems ? std::vector<Arrivals>() : FindArrivals(truck, run, lastLevel);
        for (auto level = run.Level; level <= lastLevel; ++level)
            for (const auto& items : owned) {
                const auto* const arrivals =
                    arrivalsByLevel.empty() ? nullptr : &arrivalsByLevel[static_cast<std::size_t>(level - 1)];
                const bool isUsual = items == "usual";
                const bool isUnreached = arrivals && arrivals->Runs.empty();
                // If no such player reaches the level, their usual items are unknown, so there is no row "usual". The
                // other rows then appear only if the user has asked for this kind of player with --player.
                if (isUnreached && (isUsual || !chosenPlayer)) continue;
                auto& [choice, record, remark] = rows.emplace_back(run);
                choice.Level = level;
                choice.Owned = items;
                if (hasFixedItems) continue;
                choice.PurchasedItemIds = isUsual ? arrivals->UsualItemIds : ReadPurchases(items, shop, level);
                if (isUsual) remark = TellArrivals(*arrivals);
            }
    }
    std::ranges::stable_sort(rows, {}, [](const auto& row) { return row.Choice.Level; });
    return rows;
}

std::string TitleOf(const TruckResearch& truck, const RunChoice& run) {
    return "The " + std::string(truck.Name) + " (" + truck.Id() + "), played by \"" + run.PlayerId +
        "\": " + run.Words() + '\n';
}

// Returns the earlier output in the --before file; empty without that option. The caller must read it before the long
// simulation, so that a wrong file is refused at once.
std::string ReadEarlierOutput(const CommandLine& line) {
    const auto file = line.Find("before");
    if (!file) return "";
    auto figures = ReadFile(*file);
    // With "--before FILE > FILE", the shell empties the file before this program starts.
    if (figures.empty()) throw ArgumentException(*file + " is empty.");
    return figures;
}

// Prints a truck's table and, below each changed line, the same line of `before`, the earlier output. The first
// `nameWords` words identify a line.
void PrintTable(const TruckResearch& truck, const std::string& table, std::size_t nameWords, std::string_view before) {
    constexpr std::string_view Mark = "before:";
    const auto nameOf = [&](std::string_view row) {
        std::size_t end = 0;
        for (std::size_t word = 0; word < nameWords && end != std::string_view::npos; ++word)
            end = row.find(' ', row.find_first_not_of(' ', end));
        return row.substr(0, end);
    };
    // `before` may have the tables of several trucks: keep only this truck's.
    const auto tableBegin = std::min(before.find('(' + truck.Id() + ')'), before.size());
    if (!before.empty() && tableBegin == before.size())
        std::cout << "The earlier figures are not of the " << truck.Name << ".\n";
    const auto tableEnd = before.find("\nThe ", tableBegin);
    before = before.substr(tableBegin, tableEnd - tableBegin);
    const auto rows = Platform::Split(std::string_view(table).substr(0, table.size() - 1), '\n');
    std::size_t newRows = 0;
    for (const auto row : rows) {
        std::cout << row << '\n';
        const auto name = nameOf(row);
        const bool isHeader = row == rows.front();
        bool isNew = !isHeader;
        for (const auto old : Platform::Split(before, '\n')) {
            if (nameOf(old) != name) continue;
            isNew = false;
            if (old == row) continue;
            std::string label(Mark);  // printed instead of the row's name, which the row above already shows
            label.resize(std::max(name.size(), Mark.size()), ' ');
            std::cout << label << old.substr(std::min(label.size(), old.size())) << '\n';
        }
        newRows += isNew;
    }
    if (!before.empty() && newRows > 0)
        std::cout << "Not among the earlier figures: " << newRows << " of these " << rows.size() - 1 << " lines.\n";
}

}  // namespace

int Commands::Compare(const CommandLine& line) {
    constexpr bool HasSeveralLevels = true;
    const RunOptions options(line, HasSeveralLevels);
    const auto runs = line.FindNumber("runs", RunCounts).value_or(400);
    const auto before = ReadEarlierOutput(line);
    ForTrucks(line, [&](const TruckResearch& truck) {
        const auto run = options.WithNoItems(truck);
        Comparison comparison{truck, ListRows(line, options, truck)};
        comparison.Play(runs, ShowProgress);
        std::cout << "The " << truck.Name << " (" << truck.Id() << "), the average of " << runs
                  << " runs: " << (run.Passed > 0 ? "--passed " + std::to_string(run.Passed) + ' ' : "") << "--seed "
                  << run.Seed << " --balance " << run.Balance << "\n\n";
        PrintTable(truck, comparison.Format(), Comparison::NameColumns, before);
        std::cout << '\n';
        const auto hasRow = [&](const std::string& player) {
            return std::ranges::any_of(comparison.Rows, [&](const auto& row) { return row.Choice.PlayerId == player; });
        };
        // A kind of player has no row if none of its simulated players has reached these levels.
        for (const auto& player : Players::Usual())
            if (!line.Find("player") && !hasRow(player))
                std::cout << "Of " << Arrivals::Careers << " players like \"" << player << "\" none comes there.\n";
        if (run.IsOfTheGame()) std::cout << truck.AboutLevels << '\n';
    });
    const auto passed = line.Find("passed");
    std::cout << Comparison::Legend
              << "To see what happened in one of these runs:\n  tools/runs show --truck ID --level N"
              << (passed ? " --passed " + *passed : "") << R"( --owned ITEMS --balance NAME --player casual-17 --seed 17
At the ramen truck casual-17 meets seed 1 first, and seed 2 at the second try.
)";
    return 0;
}

int Commands::Items(const CommandLine& line) {
    const auto& truck = Trucks::Require(line.Find("truck"));
    const auto who = RunOptions(line).WithNoItems(truck);
    if (who.DecidesItems()) throw ArgumentException("The balance " + who.Balance + " says itself what is owned.");
    const auto runs = line.FindNumber("runs", RunCounts).value_or(1000);
    const auto before = ReadEarlierOutput(line);
    const auto values = FindItemValues(truck, who, runs, ShowProgress);
    auto withFirstItem = who;
    withFirstItem.Level = static_cast<std::int32_t>(values.front().Terms.AvailableAtLevel);
    withFirstItem.PurchasedItemIds = {values.front().Terms.ItemId};
    std::cout << "The shop of the " << truck.Name << " (" << truck.Id() << ") for a \"" << who.PlayerId
              << "\" player, in " << runs << " runs with each item and without:\n\n";
    PrintTable(truck, FormatItemValues(truck, values, runs), ItemValue::NameColumns, before);
    std::cout << ItemValue::Legend << "A whole career on this truck is about " << FindCareerLength(truck, who)
              << " runs, until level 99 or until they give up.\nTo feel the first item:\n  tools/gallery "
              << truck.GallerySample << ' ' << withFirstItem.Words() << "\nTo change it: " << truck.FigureFiles << '\n';
    return 0;
}

int Commands::Show(const CommandLine& line) {
    const RunOptions options(line);
    return ForTrucks(line, [&](const TruckResearch& truck) {
        Comparison summary{truck, {{options.For(truck)}}};
        auto& [choice, record, remark] = summary.Rows.front();
        const auto played = truck.Play(choice);
        record.Add(truck, played);
        std::cout << TitleOf(truck, choice) << '\n'
                  << TellStory(truck, played) << '\n'
                  << summary.Format() << TellLosses(truck, played) << TellEquipment(truck, played)
                  << "\nTo play it by hand:\n  tools/gallery " << truck.GallerySample << ' ' << choice.Words() << '\n';
    });
}

int Commands::Record(const CommandLine& line) {
    const auto& truck = Trucks::Require(line.Find("truck"));
    const auto choice = RunOptions(line).For(truck);
    std::cerr << TitleOf(truck, choice);
    auto recorded = truck.Play(choice).Record();
    recorded.Choice = choice;
    std::cout << RunTraceFile::Write(recorded);
    return 0;
}

int Commands::Replay(const CommandLine& line) {
    if (line.Words().empty()) throw ArgumentException("Which files? \"record\" writes them.");
    bool allAlike = true;
    for (const auto& file : line.Words()) {
        std::string message;
        try {
            const auto recorded = RunTraceFile::Read(ReadFile(file));
            const auto& choice = recorded.Choice;
            // Old recordings have no `choice`, only the id of a setup. All are of the ramen truck.
            const auto run = choice ? Trucks::Require(choice->TruckId).Begin(*choice)
                                    : Truck0TraceFixtureRegistry::Begin(recorded.Trace);
            const auto verification = RunReplay::Verify(recorded, *run);
            allAlike &= verification.Succeeded;
            message = verification.Message;
        } catch (const Platform::Exception& failure) {
            allAlike = false;
            message = CommandLine::Explain(failure);
        }
        std::cout << file << ": " << message << '\n';
    }
    return allAlike ? 0 : 1;
}

int Commands::Career(const CommandLine& line) {
    const RunOptions options(line);
    const CareerLimits limits{.Runs = line.FindNumber("runs", RunCounts).value_or(30),
        .AdPercent = static_cast<std::int32_t>(line.FindNumber("ads", {0, 100}).value_or(0))};
    return ForTrucks(line, [&](const TruckResearch& truck) {
        const auto who = options.WithNoItems(truck);
        const auto career = PlayCareer(truck, who, limits);
        VerifyCareer(truck, career);
        std::cout << "The " << truck.Name << ", played by \"" << Players::Number(who.PlayerId, who.Seed)
                  << "\" with the balance " << who.Balance << ", and an ad after " << limits.AdPercent
                  << " of 100 passed runs.\nThey save for whatever takes their fancy in the shop, and then for the "
                     "next thing:\n\n"
                  << "run  level       seed  stars  coins  left  gems  bought\n"
                  << std::flush;
        int number = 0;
        for (const auto& run : career)
            std::printf("%3d %6d %10lld %6d %6lld %5lld %5lld  %s\n", ++number, run.Choice.Level,
                static_cast<long long>(run.Choice.Seed), run.Stars,
                static_cast<long long>(run.EarnedCoins) + run.AdCoins.value_or(0),
                static_cast<long long>(run.CoinsLeft), static_cast<long long>(run.GemsLeft),
                Platform::Join(run.BoughtItemIds, " ").c_str());
        const auto tries = std::ranges::count_if(
            career, [&](const auto& run) { return run.Choice.Level == career.back().Choice.Level; });
        const bool gaveUp = tries == limits.Failures && career.back().Stars == 0;
        if (gaveUp)
            std::printf(
                "The player gives up: %lld runs without a star, one after the other.\n", static_cast<long long>(tries));
        std::fflush(stdout);
    });
}

int Commands::WriteFigures(const CommandLine& line) {
    const auto& truck = Trucks::Require(line.Find("truck"));
    const auto figures = truck.WriteFigures(RunOptions(line).For(truck));
    if (figures.empty())
        throw ArgumentException("The " + std::string(truck.Name) + " keeps no figures beside its rules.");
    std::cout << figures;
    return 0;
}

int Commands::Fuzz(const CommandLine& line) {
    const auto runs = line.FindNumber("runs", RunCounts).value_or(10'000);
    const auto seed = line.FindNumber("seed", RunOptions::AllSeeds).value_or(1);
    return ForTrucks(line, [&](const TruckResearch& truck) {
        const auto summary = PlayAtRandom(truck, seed, runs, ShowProgress);
        const auto& stars = summary.RunsByStars;
        std::cout << "The " << truck.Name << ": " << runs << " runs at all levels are sound, " << stars[3]
                  << " with three stars, " << stars[2] << " with two, " << stars[1] << " with one, " << stars[0]
                  << " without.\nOutcome of all: " << summary.OutcomeHash << '\n';
    });
}

}  // namespace Pelmora::Research
