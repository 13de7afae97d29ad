#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "Pelmora.Ledger/Journal/LedgerHistory.h"

namespace Pelmora::Ledger::DebugOwnership {

using Catalog = LedgerConfiguration::Catalog;

// Converts a truck's items to a number with one bit for each item of the shop. Throws if an item is unknown or needs an
// item that is missing.
std::int64_t Encode(std::span<const std::string> itemIds, const Catalog& catalog);
// Converts a number from Encode back to items. Throws an InvalidDataException if the number is invalid.
std::vector<std::string> Decode(std::int64_t mask, const Catalog& catalog);

// Replaces all items that the player owns for the catalog's truck with the items in `mask`, a number from Encode.
void Replace(
    LedgerOwnership& ownership, std::int64_t mask, const Catalog& catalog, const LedgerConfiguration& configuration);

}  // namespace Pelmora::Ledger::DebugOwnership
