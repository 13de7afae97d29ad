#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Research/Runs/Parallel.h"
#include "Pelmora.Research/Runs/TruckResearch.h"

namespace Pelmora::Research {

// What some figure of a run comes to over many runs.
struct Tally {
    std::int64_t Sum = 0, Squares = 0;

    void Add(std::int64_t value) {
        Sum += value;
        Squares += value * value;
    }
    double Average(std::int64_t runs) const { return static_cast<double>(Sum) / static_cast<double>(runs); }
    // Nineteen times in twenty the average of endlessly many runs lies no further from this one.
    double Doubt(std::int64_t runs) const;
    bool operator==(const Tally&) const = default;
};

// How a player fared in all their runs of one kind.
struct PlayerRecord {
    std::int64_t Runs = 0;
    Tally Stars, Passes, Coins;
    std::int64_t Served = 0, Left = 0, StillThere = 0, Spoilt = 0;
    std::array<std::int64_t, TimeUses> Time{};

    void Add(const TruckResearch& truck, const SimulatedRun& run);
    bool operator==(const PlayerRecord&) const = default;
};

// Players of a truck side by side. All of them meet the same customers, and the table comes out the same on every
// machine.
struct Comparison {
    struct Row {
        RunChoice Choice;  // of the first run
        PlayerRecord Record = {};
        std::string Remark = {};
    };
    // Explains the columns.
    static const char* const Legend;
    // The words at the beginning of a line that tell which row it is.
    static constexpr std::size_t NameColumns = 3;

    const TruckResearch& Truck;
    std::vector<Row> Rows;

    // Each row has so many runs, each by another person. Where everybody meets the same customers at the same try, one
    // tries the level until they pass or give up, and only then the next one comes.
    void Play(std::int64_t runs, const Progress& progress = {});
    std::string Format() const;
};

}  // namespace Pelmora::Research
