#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Research/Runs/Parallel.h"
#include "Pelmora.Research/Runs/TruckResearch.h"

namespace Pelmora::Research {

// The sum of one figure over many runs, and the sum of its squares.
struct Tally {
    std::int64_t Sum = 0, Squares = 0;

    void Add(std::int64_t value) {
        Sum += value;
        Squares += value * value;
    }
    double Average(std::int64_t runs) const { return static_cast<double>(Sum) / static_cast<double>(runs); }
    // The true average differs from Average() by at most this margin, with a probability of 95 %. 0 for a single run.
    double MarginOfError(std::int64_t runs) const;
    bool operator==(const Tally&) const = default;
};

// The results of all runs in one row of the comparison, added up.
struct PlayerRecord {
    std::int64_t Runs = 0;
    Tally Stars, Passes, Coins;
    std::int64_t Served = 0, Left = 0, StillThere = 0, Spoilt = 0;
    std::array<std::int64_t, TimeUses> Time{};

    void Add(const TruckResearch& truck, const SimulatedRun& run);
    bool operator==(const PlayerRecord&) const = default;
};

// A table that compares simulated players on one truck. All of them meet the same customers. Every computer gives the
// same results.
struct Comparison {
    struct Row {
        RunChoice Choice;  // first run of this row in the table; each later run has another player or seed
        PlayerRecord Record = {};
        std::string Remark = {};
    };
    // The text below the table that explains its columns.
    static const char* const Legend;
    // The first three columns identify a row: level, player and items.
    static constexpr std::size_t NameColumns = 3;

    const TruckResearch& Truck;
    std::vector<Row> Rows;

    // Adds `runs` runs to each row, each played by another simulated player of the row's kind. On the ramen truck, a
    // player who fails plays the level again, up to five times in all, each time with other customers.
    void Play(std::int64_t runs, const Progress& progress = {});
    std::string Format() const;
};

}  // namespace Pelmora::Research
