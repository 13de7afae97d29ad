#pragma once

#include <string>
#include <vector>

#include "Pelmora.Core.Application/Commerce/ITruckShopPurchaseCatalog.h"
#include "Pelmora.Core.Domain/Random/IRandomSource.h"

namespace Pelmora::Research {

// Returns all items that the shop offers up to this level.
std::vector<std::string> PurchasesAt(const Core::Application::ITruckShopPurchaseCatalog& catalog, std::int32_t level);
// Returns the decorations. Some only look nice, others make customers more patient or come more often.
std::vector<std::string> DecorationsOf(const Core::Application::ITruckShopPurchaseCatalog& catalog);
// Reads a value of the option --owned: "nothing", "offered" (all items offered up to this level) or item ids such as
// "e0-0,d3". Throws an ArgumentException if a player cannot own these items at this level.
std::vector<std::string> ReadPurchases(
    std::string_view word, const Core::Application::ITruckShopPurchaseCatalog& catalog, std::int32_t level);
// Returns random items that a player could own at this level; `percent` is the chance to buy each. If `nextPurchase` is
// the id of an item, the player does not own this item yet, but everything that it requires.
std::vector<std::string> PurchaseAtRandom(const Core::Application::ITruckShopPurchaseCatalog& catalog,
    Core::Domain::IRandomSource& random, std::int32_t percent, std::int64_t level,
    const std::string& nextPurchase = {});

}  // namespace Pelmora::Research
