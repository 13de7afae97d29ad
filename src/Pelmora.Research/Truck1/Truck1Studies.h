#pragma once

#include <memory>

#include "Pelmora.Research/Runs/TruckResearch.h"

// Times, prices and rules that developers can try on the ice-cream truck in place of the game's.
namespace Pelmora::Research::Truck1Studies {

inline constexpr NamedOption Balances[] = {
    {"game.a5000.p12000",
        "the game's at another pace: a customer every 5 s (1.9 to 120) on average, with 12 s of patience (up to 120)"},
    {"game.o10.t15", "the game's, with 10 points (1 to 30) per order and minus 15 (0 to 100) per customer lost"},
    {"game.s700", "the game's, with a soft serve in 700 of 1000 orders"},
    {"FILE.txt", "a file of prices from \"figures\""},
    {.Name = "game.v3",
        .About = "an earlier version: customers come at fixed intervals, wait longer and count for more points",
        .IsOld = true},
    {.Name = "game.v2", .About = "like game.v3, but discarded food also lowers satisfaction", .IsOld = true},
    {.Name = "game.v1",
        .About = "like game.v2, but customers still on their way at the end also count as unserved",
        .IsOld = true},
};

// Starts a run with the chosen balance; null if no balance has this name.
std::unique_ptr<Core::Domain::TruckRun> Begin(const RunChoice& choice);

// Returns the price of each part of an order, in one line: "truck1-order-element-prices.v1;BowlLv1=0;…".
std::string WriteFigures(const RunChoice& choice);
Study Open(const RunChoice& choice);

}  // namespace Pelmora::Research::Truck1Studies
