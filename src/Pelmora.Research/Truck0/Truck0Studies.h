#pragma once

#include <memory>

#include "Pelmora.Core.Domain/Gameplay/TruckRun.h"
#include "Pelmora.Research/Runs/TruckResearch.h"

// The balances of the ramen truck other than the game's.
namespace Pelmora::Research::Truck0Studies {

inline constexpr NamedOption Balances[] = {
    {"game.o13.t15", "the game's, with 13 score units (1 to 30) for an order and 15 (0 to 100) of debt for who leaves"},
    {"game.p18000", "the game's, with 18 s of patience (1 to 120)"},
    {"game.v3", "how it was played before: customers in waves of three, and tea cups come back more slowly"},
    {"game.v2", "the same when whoever found no place in the queue came later, and other points counted"},
    {"game.v1", "the same when what was thrown away still made customers less content"},
    {"study", "an older table of all levels, which says itself what is owned; study.a6500.p15000.d20 is another pace"},
    {"early", "a candidate for the first five levels; game.early lets the player own things"},
    {"full-unlock.v2",
        "one customer and the whole kitchen. Other small runs are base-ramen.v1, dynamic-base-ramen.v1, "
        "full-order-tea.v2 and recipe-tip-settlement.v1"},
    {"FILE.json",
        "what \"figures\" wrote, or the evidence of a playtest: for levels 6, 15, 24, 35, 51, 67, 76, 90 and 99, "
        "or for the eight ways to go on after them, which --level 99 --passed 1 to 8 chooses"},
};

// Starts a run with the chosen balance; null if no balance has this name or if it lacks the level.
std::unique_ptr<Core::Domain::TruckRun> Begin(const RunChoice& choice);

std::string WriteFigures(const RunChoice& choice);
Study Open(const RunChoice& choice);

}  // namespace Pelmora::Research::Truck0Studies
