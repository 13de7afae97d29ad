#include <algorithm>
#include <cstdio>
#include <iostream>
#include <string>
#include <vector>

#include "Pelmora.Research/CommandLine.h"
#include "Pelmora.Research/Player/PlayerCommands.h"
#include "Pelmora.Research/Runs/Career.h"
#include "Pelmora.Research/Runs/RandomPlay.h"
#include "Pelmora.Research/Runs/RunReplay.h"
#include "Pelmora.Research/Runs/RunTraceFile.h"
#include "Pelmora.Research/Simulation/SimulationCommands.h"
#include "Pelmora.Research/Studies.h"
#include "Pelmora.Research/Truck0/Truck0ResolvedLevelSimulationProbe.h"
#include "Pelmora.Research/Truck0/Truck0ResolvedLevelTable.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Files.h"

namespace Pelmora::Research {

using namespace CommandLine;

namespace {

constexpr const char* Usage =
    R"(Plays a truck without a screen. Its name comes first; without one it is truck0, the ramen truck.

  fuzz [RUNS] [SEED]     plays random runs from this seed on and checks them
  record LEVEL [SEED]    plays one run and writes it down: commands, events and outcome
  verify FILE...         plays recorded runs again and tells whether they still go alike
  career [RUNS] [SEED]   plays run after run from level 1 on and buys what the money allows

For the burger and the bundt-cake truck:
  profile LEVEL [SEED]   writes down all figures of a run, to be studied
  study FILE...          plays the runs of such documents

For the ramen truck alone:
  levels                 lists what is unlocked at each level, and its pace
  probe [SEED]           counts the customers of each level while nobody serves them

Simulated players, of the ramen truck perfect-pipeline, skilled, typical, novice and legal-random, and of the ice-cream
truck fast, central and slow:
  compare [RUNS [PLAYER...]]    shows side by side how they fare at every level, or with nothing and everything bought
  play PLAYER LEVEL [SEED]      writes down a run of theirs as record does
  early PLAYER [SEED]           lets a ramen player do the same round over and over at the first five levels

Players to try things out with:
  player [LEVEL]         makes one with all that the shop has offered until then, and tells the folder of the save
  set FOLDER [NAME=VALUE ...]
                         sets coins, gems, level or items (ID,ID ...) in the save of a folder, or shows them; "mine"
                         in place of the folder is the save that you play with; close the game first
To play with one, copy its folder to DIR/pelmora/player-v1 and start XDG_DATA_HOME=DIR ./play
)";

int Fuzz(const ITruckResearch& truck, Words words) {
    const auto runs = ReadNumber<std::uint64_t>(words, 0, 10'000);
    const auto summary = RandomPlay::PlaySeeds(truck, ReadNumber<std::uint64_t>(words, 1, 0), runs, ShowProgress);
    const auto& stars = summary.RunsByStars;
    std::cout << runs << " runs at all levels are sound: " << stars[3] << " with three stars, " << stars[2]
              << " with two, " << stars[1] << " with one, " << stars[0] << " without.\n"
              << "Outcome of all: " << summary.OutcomeHash << '\n';
    return 0;
}

int Career(const ITruckResearch& truck, Words words) {
    const auto runs = ReadNumber<std::int32_t>(words, 0, 30);
    const auto seed = ReadNumber<std::uint64_t>(words, 1, 0);
    std::cout << "run  level  stars  coins  left  bought\n";
    int number = 0;
    for (const auto& run : PlayCareer(truck, *Trucks::All().front(), runs, seed))
        std::printf("%3d %6d %6d %6d %5lld  %s\n", ++number, run.Level, run.Stars, run.EarnedCoins,
            static_cast<long long>(run.CoinsLeft), Platform::Join(run.BoughtItemIds, " ").c_str());
    return 0;
}

std::string ReadFile(const std::string& file) {
    auto text = Platform::Files::Read(file);
    if (!text) throw Platform::FileNotFoundException("There is no file " + file + ".");
    return *std::move(text);
}

int Record(const ITruckResearch& truck, Words words) {
    const auto level = ReadNumber<std::int32_t>(words, 0);
    const auto seed = ReadNumber<std::uint64_t>(words, 1, 0);
    std::cout << RunTraceFile::Write(RandomPlay::PlayLevel(truck, level, seed));
    return 0;
}

int Verify(const ITruckResearch&, Words files) {
    bool allAlike = true;
    for (const auto& file : files) {
        const auto recorded = RunTraceFile::Read(ReadFile(file));
        const auto verification = RunReplay::Verify(recorded, *Trucks::Rebuild(recorded.Trace));
        std::cout << file << ": " << verification.Message << '\n';
        allAlike &= verification.Succeeded;
    }
    return allAlike ? 0 : 1;
}

int Profile(const ITruckResearch& truck, Words words) {
    const auto level = ReadNumber<std::int32_t>(words, 0);
    std::cout << Studies::Write(truck.TruckId(), level, ReadNumber<std::int64_t>(words, 1, 1));
    return 0;
}

int Study(const ITruckResearch&, Words files) {
    for (const auto& file : files) {
        const auto earned = Studies::Play(ReadFile(file)).Settlement;
        std::cout << file << ": " << earned.Stars << " stars and " << earned.TotalCoins << " coins\n";
    }
    return 0;
}

int Levels(const ITruckResearch&, Words) {
    std::cout << Truck0ResolvedLevelTable::CreateCandidateV1().Canonical() << '\n';
    return 0;
}

int Probe(const ITruckResearch&, Words words) {
    const auto seed = ReadNumber<std::uint64_t>(words, 0, 0);
    const auto table = Truck0ResolvedLevelTable::CreateCandidateV1();
    std::cout << "level  customers  timed out  still there\n";
    for (const auto& row : table.Levels()) {
        const auto result = Truck0ResolvedLevelSimulationProbe::Run(row, seed);
        std::printf("%5d %10d %10d %12d\n", result.Level, result.Spawned, result.TimedOut, result.UnresolvedAtRunEnd);
    }
    return 0;
}

struct Command {
    std::string_view Name;
    int (*Run)(const ITruckResearch& truck, Words words);
    std::size_t NeededWords = 0;
};
constexpr Command Commands[] = {
    {"fuzz", Fuzz},
    {"record", Record},
    {"verify", Verify, 1},
    {"career", Career},
    {"compare", SimulationCommands::Compare},
    {"play", SimulationCommands::Play, 2},
    {"early", SimulationCommands::PlayEarlyLevels, 1},
    {"profile", Profile},
    {"study", Study, 1},
    {"levels", Levels},
    {"probe", Probe},
    {"player", PlayerCommands::Prepare},
    {"set", PlayerCommands::Set, 1},
};

int Run(Words words) {
    const auto trucks = Trucks::All();
    auto truck = trucks.end();
    if (!words.empty()) truck = std::ranges::find(trucks, words[0], &ITruckResearch::TruckId);
    if (truck != trucks.end()) words = words.subspan(1);
    else truck = trucks.begin();

    if (!words.empty()) {
        const auto* const command = std::ranges::find(Commands, words[0], &Command::Name);
        words = words.subspan(1);
        if (command != std::end(Commands) && words.size() >= command->NeededWords) return command->Run(**truck, words);
    }
    std::cerr << Usage;
    return 2;
}

}  // namespace
}  // namespace Pelmora::Research

int main(int count, char** words) {
    try {
        const std::vector<std::string> arguments(words + 1, words + count);
        return Pelmora::Research::Run(arguments);
    } catch (const Platform::ArgumentException& error) {
        std::cerr << error.what() << (error.Parameter().empty() ? "" : " (" + error.Parameter() + ")") << '\n';
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
    }
    return 1;
}
