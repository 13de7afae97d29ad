#pragma once

#include <cstdint>
#include <vector>

#include "Pelmora.Research/Runs/Comparison.h"
#include "Pelmora.Research/Runs/Parallel.h"

namespace Pelmora::Research {

// What an item of a shop changes for somebody who has come to its level and owns half of what was offered until then.
struct ItemValue {
    const Core::Application::TruckShopPurchaseDefinition& Terms;
    Tally Coins = {}, Passes = {};  // more than in the same runs without it

    // Explains the columns of the table.
    static const char* const Legend;
};

// Of all items, in the order of the shelf. The choice tells who plays with which balance.
std::vector<ItemValue> FindItemValues(
    const TruckResearch& truck, const RunChoice& who, std::int64_t runs, const Progress& progress = {});

std::string FormatItemValues(const TruckResearch& truck, const std::vector<ItemValue>& values, std::int64_t runs);

}  // namespace Pelmora::Research
