#pragma once

#include <cstdint>
#include <vector>

#include "Pelmora.Research/Runs/Comparison.h"
#include "Pelmora.Research/Runs/Parallel.h"

namespace Pelmora::Research {

// How much a shop item helps a player who has just reached its level.
struct ItemValue {
    const Core::Application::TruckShopPurchaseDefinition& Terms;
    Tally Coins = {}, Passes = {};  // difference to the same runs without the item

    // The text below the table that explains its columns.
    static const char* const Legend;
    // The first column identifies a row: the item's id.
    static constexpr std::size_t NameColumns = 1;
};

// Returns how many more coins and passed runs each shop item brings. `who` sets the game balance and player.
std::vector<ItemValue> FindItemValues(
    const TruckResearch& truck, const RunChoice& who, std::int64_t runs, const Progress& progress = {});

std::string FormatItemValues(const TruckResearch& truck, const std::vector<ItemValue>& values, std::int64_t runs);

}  // namespace Pelmora::Research
