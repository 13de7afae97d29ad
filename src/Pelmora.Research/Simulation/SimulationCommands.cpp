/*
 * Runs simulated players from the command line and prints the results to standard output. The
 * commands leave their truck argument unused: Compare and Play look the player's id up among the
 * latency profiles, where a hit means the ice-cream truck and a miss the ramen truck. Play writes
 * a whole run as a trace, while the other two print tables. Numbers left out fall back to
 * defaults, except for the level in Play, which has none.
 */
#include "Pelmora.Research/Simulation/SimulationCommands.h"

#include <cstdio>
#include <iostream>

#include "Pelmora.Research/Runs/Purchases.h"
#include "Pelmora.Research/Runs/RunTraceFile.h"
#include "Pelmora.Research/Simulation/Comparison.h"
#include "Pelmora.Research/Truck0/Truck0EarlyBalanceSimulator.h"
#include "Pelmora.Research/Truck0/Truck0ResolvedLevelTable.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgentRunner.h"
#include "Pelmora.Research/Truck1/Truck1SimulationAgent.h"
#include "Pelmora.Truck1.Application/Shop/Truck1ShopGameplayResolver.h"

namespace Pelmora::Research {

using CommandLine::ReadNumber;
using CommandLine::ShowProgress;

int SimulationCommands::Compare(const ITruckResearch&, Words words) {
    const auto runs = ReadNumber<std::uint64_t>(words, 0, 100);
    std::vector<std::string> ramenPlayers{"skilled", "typical", "novice"}, iceCreamPlayers{"fast", "central", "slow"};
    // The first word is the number of runs, so ids start at the second. Naming even one player
    // replaces both default lists, and a truck without a named player is then left out of the
    // output.
    if (words.size() > 1) {
        ramenPlayers.clear();
        iceCreamPlayers.clear();
        // An unknown id is not refused here. It counts as a ramen player and goes on to that
        // comparison.
        for (const auto& id : words.subspan(1))
            (HumanLatencyProfile::Find(id) ? iceCreamPlayers : ramenPlayers).push_back(id);
    }
    // Both comparisons finish before the first table is printed, so the progress does not get
    // between the tables.
    const auto ramen = Comparison::OfRamenLevels(ramenPlayers, runs, ShowProgress);
    const auto iceCream = Comparison::OfIceCreamTrucks(iceCreamPlayers, runs, ShowProgress);
    std::cout << "The average of " << runs << " runs, and how many of the customers lost patience.\n";
    if (!ramenPlayers.empty())
        std::cout << "\nThe ramen truck with all that its shop has offered until then:\n\n" << ramen.Format();
    if (!iceCreamPlayers.empty()) std::cout << "\nThe ice-cream truck:\n\n" << iceCream.Format();
    return 0;
}

int SimulationCommands::Play(const ITruckResearch&, Words words) {
    // The caller must pass at least the player's id and the level. The seed may be missing and is
    // then 0.
    const auto& playerId = words[0];
    const auto level = ReadNumber<std::int32_t>(words, 1);
    const auto seed = ReadNumber<std::uint64_t>(words, 2, 0);
    // The two trucks build their runs in different ways but return the same type, so that one line
    // below can write either of them.
    const auto play = [&] {
        const auto player = HumanLatencyProfile::Find(playerId);
        if (!player)
            return Truck0SimulationAgentRunner::RunResolvedLevel(
                Truck0ResolvedLevelTable::CreateCandidateRow(level), playerId, seed);
        // The catalog is kept in a variable because both the purchases and the resolver refer to
        // it. The level only decides what has been bought by then.
        const auto catalog = Truck1::Application::Truck1ShopCatalog::CreateV1();
        return Truck1SimulationAgent::RunWithHumanLatency(seed,
            Truck1::Application::Truck1ShopGameplayResolver::Resolve(*catalog, PurchasesAt(*catalog, level)), *player);
    };
    // Only the trace goes to standard output, so it can be redirected into a file as it is.
    std::cout << RunTraceFile::Write(play().Record());
    return 0;
}

int SimulationCommands::PlayEarlyLevels(const ITruckResearch&, Words words) {
    const auto seed = ReadNumber<std::uint64_t>(words, 1, 0);
    std::cout << "level  stars  coins  customers  served  timed out\n";
    // All five levels use the same player and the same seed, so the rows differ only by what the
    // level changes.
    for (std::int32_t level = 1; level <= 5; ++level) {
        const auto row = Truck0ResolvedLevelTable::CreateCandidateRow(level);
        // Only these four values of the row reach the simulator. The id carries the level, as in
        // "candidate.truck0.early-v1.level-3".
        const Truck0EarlyBalanceCandidate candidate("candidate.truck0.early-v1.level-" + std::to_string(level), level,
            row.NoodleStationCount, row.MainArrivalMeanMilliseconds, row.PatienceMilliseconds, row.TimeoutPenalty);
        const auto result = Truck0EarlyBalanceSimulator::Run(candidate, words[0], seed);
        // The widths match the heading above, so change both together. Mixing printf with
        // std::cout keeps the lines in order only while the streams are synchronized with stdio,
        // which is the default.
        std::printf("%5d %6d %6d %10d %7d %10d\n", level, result.Stars, result.TotalCoins, result.Spawned,
            result.Completed, result.TimedOut);
    }
    return 0;
}

}  // namespace Pelmora::Research
