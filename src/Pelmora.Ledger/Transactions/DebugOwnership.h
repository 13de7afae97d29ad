#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "Pelmora.Ledger/Journal/LedgerHistory.h"

namespace Pelmora::Ledger::DebugOwnership {

using Catalog = LedgerConfiguration::Catalog;

// A truck's owned items as one number: a bit for each item on the shelf. Unknown items and missing prerequisites fail.
std::int64_t Encode(std::span<const std::string> itemIds, const Catalog& catalog);
// The items in shelf order. A number that the shop cannot have is an InvalidDataException.
std::vector<std::string> Decode(std::int64_t mask, const Catalog& catalog);

// Gives the truck these items and no others.
void Replace(
    LedgerOwnership& ownership, std::int64_t mask, const Catalog& catalog, const LedgerConfiguration& configuration);

}  // namespace Pelmora::Ledger::DebugOwnership
