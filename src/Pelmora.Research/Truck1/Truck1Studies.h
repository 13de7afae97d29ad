#pragma once

#include <memory>

#include "Pelmora.Research/Runs/TruckResearch.h"

// The balances of the ice-cream truck other than the game's.
namespace Pelmora::Research::Truck1Studies {

inline constexpr NamedOption Balances[] = {
    {"game.a5000.p12000",
        "the game's at another pace: a customer every 5 s (1.9 to 120) on average, with 12 s of patience (up to 120)"},
    {"game.o10.t15", "the game's, with 10 score units (1 to 30) for an order and 15 (0 to 100) of debt for who leaves"},
    {"game.s700", "the game's, with a soft serve in 700 of 1000 orders"},
    {"game.v3", "how it was played before: customers come at fixed intervals, are more patient and count for more"},
    {"game.v2", "the same when what was thrown away still made customers less content"},
    {"game.v1", "the same when customers on their way still counted as unserved"},
    {"FILE.txt", "other prices, as \"figures\" writes them"},
};

// Starts a run with the chosen balance; null if no balance has this name.
std::unique_ptr<Core::Domain::TruckRun> Begin(const RunChoice& choice);

// Returns the price of each part of an order, in one line: "truck1-order-element-prices.v1;BowlLv1=0;…".
std::string WriteFigures(const RunChoice& choice);
Study Open(const RunChoice& choice);

}  // namespace Pelmora::Research::Truck1Studies
