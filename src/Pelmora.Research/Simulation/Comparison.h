#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <vector>

#include "Pelmora.Research/Runs/Parallel.h"
#include "Pelmora.Research/Simulation/SimulatedPlayer.h"

namespace Pelmora::Research {

// How a player fared in all their runs of one kind.
struct PlayerRecord {
    std::int64_t Runs = 0, Stars = 0, Coins = 0, ServedCustomers = 0, LostCustomers = 0;

    void Add(const SimulatedRun& run);
    bool operator==(const PlayerRecord&) const = default;
};

// Simulated players side by side. All of them meet the same customers, one run for each seed from 0 on, and the table
// comes out the same on every machine.
struct Comparison {
    struct Row {
        std::string Name;
        std::vector<PlayerRecord> Records;  // of each player
    };

    std::string RowKind;  // what the rows are named by
    std::vector<std::string> Players;
    std::vector<Row> Rows;

    // On the ramen truck at each level, with all that the shop has offered so far.
    static Comparison OfRamenLevels(
        std::vector<std::string> players, std::uint64_t runs, const Progress& progress = {});
    // On the ice-cream truck with nothing and with everything bought.
    static Comparison OfIceCreamTrucks(
        std::vector<std::string> players, std::uint64_t runs, const Progress& progress = {});

    // One line for rows in a row that came out alike.
    std::string Format() const;
};

}  // namespace Pelmora::Research
