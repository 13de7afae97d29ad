#pragma once

#include <memory>

#include "Pelmora.Core.Domain/Gameplay/TruckRun.h"
#include "Pelmora.Research/Runs/TruckResearch.h"

// Sets of times, prices and rules for the ramen truck that developers can try instead of the game's.
namespace Pelmora::Research::Truck0Studies {

inline constexpr NamedOption Balances[] = {
    {"game.o13.t15", "the game's, with 13 points (1 to 30) per order and minus 15 (0 to 100) per customer lost"},
    {"game.p18000", "the game's, with 18 s of patience (1 to 120)"},
    {"FILE.json",
        "a file from \"figures\", or a playtest file: for levels 6, 15, 24, 35, 51, 67, 76, 90 and 99, or for its "
        "eight runs after level 99 (--level 99 --passed 1 to 8)"},
    {.Name = "game.v3",
        .About = "an earlier version: customers come in waves of three, and tea cups take longer to refill",
        .IsOld = true},
    {.Name = "game.v2",
        .About = "like game.v3, but customers who find the queue full come later; other scoring",
        .IsOld = true},
    {.Name = "game.v1", .About = "like game.v2, but discarded food also lowers satisfaction", .IsOld = true},
    {.Name = "study",
        .About = "an older table of all levels, with fixed items; in study.a6500.p15000.d20, a is the arrival interval "
                 "and p the patience (ms); d no longer has an effect",
        .IsOld = true},
    {.Name = "early",
        .About = "a proposal for levels 1 to 5, with fixed items; with game.early you choose the items",
        .IsOld = true},
    {.Name = "full-unlock.v2",
        .About = "one customer and the whole kitchen. Other small runs are base-ramen.v1, dynamic-base-ramen.v1, "
                 "full-order-tea.v2 and recipe-tip-settlement.v1",
        .IsOld = true},
};

// Starts a run with the times, prices and rules that choice.Balance names. Returns null if the name is unknown or if
// they do not include the run's level.
std::unique_ptr<Core::Domain::TruckRun> Begin(const RunChoice& choice);

std::string WriteFigures(const RunChoice& choice);
Study Open(const RunChoice& choice);

}  // namespace Pelmora::Research::Truck0Studies
