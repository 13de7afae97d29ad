#include "Pelmora.Research/Commands.h"

#include <cstdio>
#include <functional>
#include <iostream>

#include <unistd.h>

#include "Pelmora.Research/Runs/Career.h"
#include "Pelmora.Research/Runs/Players.h"
#include "Pelmora.Research/Runs/Purchases.h"
#include "Pelmora.Research/Runs/RandomPlay.h"
#include "Pelmora.Research/Runs/RunReplay.h"
#include "Pelmora.Research/Runs/RunTraceFile.h"
#include "Pelmora.Research/Simulation/Comparison.h"
#include "Pelmora.Research/Simulation/RunStory.h"
#include "Pelmora.Research/Truck0/Truck0TraceFixtureRegistry.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

using Platform::ArgumentException;

namespace {

constexpr CommandLine::Range Seeds{1, 2'000'000'000}, RunCounts{1, 100'000'000};

// Tells people who wait how much is done, from 0 to 1. Files need not know.
void ShowProgress(double done) {
    if (isatty(STDERR_FILENO)) std::fprintf(stderr, done < 1 ? "\r%3.0f%%" : "\r    \r", 100 * done);
}

// Does it for the truck that was named, or for each. What one of several trucks does not have is said in its place.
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
        } catch (const Platform::InvalidDataException& refusal) {  // the balance of another truck
            std::cout << refusal.what() << '\n';
        }
    }
    return 0;
}

std::string ReadFile(const std::string& file) {
    auto text = Platform::Files::Read(file);
    if (!text) throw Platform::FileNotFoundException("There is no file " + file + ".");
    return *std::move(text);
}

// Every player at every level, with nothing and with all that was offered, unless the options say more.
std::vector<RunChoice> ListRuns(const CommandLine& line, const RunOptions& options, const TruckResearch& truck) {
    const auto player = line.Find("player");
    const auto owned = options.Owned ? std::vector{*options.Owned} : std::vector<std::string>{"nothing", "offered"};
    std::vector<RunChoice> runs;
    for (auto level = static_cast<std::int32_t>(options.Levels.first); level <= options.Levels.second; ++level)
        for (const auto& id : player ? std::vector{*player} : Players::UsualFor(truck))
            for (const auto& word : owned) {
                runs.push_back(options.For(truck, level, word));
                runs.back().PlayerId = id;
                if (runs.back().DecidesItems()) break;
            }
    return runs;
}

// One run, by the player who was named or the one in the middle.
RunChoice ChooseRun(const CommandLine& line, const TruckResearch& truck) {
    auto run = RunOptions(line).For(truck);
    const auto players = Players::UsualFor(truck);
    run.PlayerId = line.Find("player").value_or(players[players.size() / 2]);
    return run;
}

std::string TitleOf(const TruckResearch& truck, const RunChoice& run) {
    return "The " + std::string(truck.Name) + ", played by \"" + run.PlayerId + "\": " + run.Words();
}

SimulatedRun Play(const TruckResearch& truck, const RunChoice& choice) {
    return Players::Require(truck, choice.PlayerId)(truck.Begin(choice), {});
}

}  // namespace

int Commands::Compare(const CommandLine& line) {
    const RunOptions options(line, true);
    const auto runs = line.FindNumber("runs", RunCounts).value_or(100);
    ForTrucks(line, [&](const TruckResearch& truck) {
        Comparison comparison{truck, {}};
        for (auto& run : ListRuns(line, options, truck)) comparison.Rows.push_back({std::move(run)});
        comparison.Play(runs, ShowProgress);
        std::cout << "The " << truck.Name << " (" << truck.Id() << ") with the balance \""
                  << comparison.Rows.front().Choice.Balance << "\", the average of " << runs << " runs:\n\n"
                  << comparison.Format();
    });
    std::cout << '\n'
              << Comparison::Legend << "Each run of a row has the next seed. To see what happened in one:\n"
              << "  tools/runs show --truck ID --level N --player NAME --owned ITEMS --balance NAME --seed N\n";
    return 0;
}

int Commands::Show(const CommandLine& line) {
    RunOptions{line};  // a slip is told once, and not for each truck
    return ForTrucks(line, [&](const TruckResearch& truck) {
        Comparison summary{truck, {{ChooseRun(line, truck)}}};
        auto& [choice, record] = summary.Rows.front();
        const auto played = Play(truck, choice);
        record.Add(truck, played);
        std::cout << TitleOf(truck, choice) << "\n\n" << TellStory(truck, played) << '\n' << summary.Format();
    });
}

int Commands::Record(const CommandLine& line) {
    const auto& truck = Trucks::Require(line.Find("truck"));
    const auto choice = ChooseRun(line, truck);
    auto recorded = Play(truck, choice).Record();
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
    const auto runs = line.FindNumber("runs", RunCounts).value_or(30);
    return ForTrucks(line, [&](const TruckResearch& truck) {
        const auto choice = ChooseRun(line, truck);
        const auto career = PlayCareer(truck, choice.PlayerId, runs, choice.Seed);
        std::cout << "The " << truck.Name << ", played by \"" << choice.PlayerId
                  << "\":\n\nrun  level  stars  coins  left  bought\n"
                  << std::flush;
        int number = 0;
        for (const auto& run : career)
            std::printf("%3d %6d %6d %6d %5lld  %s\n", ++number, run.Level, run.Stars, run.EarnedCoins,
                static_cast<long long>(run.CoinsLeft), Platform::Join(run.BoughtItemIds, " ").c_str());
        std::fflush(stdout);
    });
}

int Commands::WriteFigures(const CommandLine& line) {
    const auto& truck = Trucks::Require(line.Find("truck"));
    const auto figures = truck.WriteFigures(ChooseRun(line, truck));
    if (figures.empty())
        throw ArgumentException("The " + std::string(truck.Name) + " keeps no figures beside its rules.");
    std::cout << figures;
    return 0;
}

int Commands::Fuzz(const CommandLine& line) {
    const auto runs = line.FindNumber("runs", RunCounts).value_or(10'000);
    const auto seed = line.FindNumber("seed", Seeds).value_or(1);
    return ForTrucks(line, [&](const TruckResearch& truck) {
        const auto summary = PlayAtRandom(truck, seed, runs, ShowProgress);
        const auto& stars = summary.RunsByStars;
        std::cout << "The " << truck.Name << ": " << runs << " runs at all levels are sound, " << stars[3]
                  << " with three stars, " << stars[2] << " with two, " << stars[1] << " with one, " << stars[0]
                  << " without.\nOutcome of all: " << summary.OutcomeHash << '\n';
    });
}

}  // namespace Pelmora::Research
