#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Research/Runs/Parallel.h"
#include "Pelmora.Research/Runs/TruckResearch.h"

namespace Pelmora::Research {

// How a player fared in all their runs of one kind.
struct PlayerRecord {
    std::int64_t Runs = 0, Stars = 0, Passes = 0, Coins = 0;
    std::int64_t Served = 0, Left = 0, StillThere = 0, Spoilt = 0;
    std::array<std::int64_t, TimeUses> Time{};

    void Add(const TruckResearch& truck, const SimulatedRun& run);
    bool operator==(const PlayerRecord&) const = default;
};

// Players of a truck side by side. All of them meet the same customers, and the table comes out the same on every
// machine.
struct Comparison {
    struct Row {
        RunChoice Choice;  // of the first run; each further one has the next seed
        PlayerRecord Record = {};
    };
    // Explains the columns.
    static const char* const Legend;

    const TruckResearch& Truck;
    std::vector<Row> Rows;

    void Play(std::int64_t runs, const Progress& progress = {});
    std::string Format() const;
};

}  // namespace Pelmora::Research
