#pragma once

#include <string>
#include <vector>

#include "Pelmora.Core.Application/Commerce/ITruckShopPurchaseCatalog.h"
#include "Pelmora.Core.Domain/Random/IRandomSource.h"

namespace Pelmora::Research {

// What the shop has offered up to this level.
std::vector<std::string> PurchasesAt(const Core::Application::ITruckShopPurchaseCatalog& catalog, std::int32_t level);
// The items that a word stands for: "nothing", "offered" for all of the above, or their ids, "e0-0,d3". What nobody can
// have at this level fails with an ArgumentException.
std::vector<std::string> ReadPurchases(
    std::string_view word, const Core::Application::ITruckShopPurchaseCatalog& catalog, std::int32_t level);
// Few or many of a shop's items, each after the one that it needs.
std::vector<std::string> PurchaseAtRandom(
    const Core::Application::ITruckShopPurchaseCatalog& catalog, Core::Domain::IRandomSource& random);

}  // namespace Pelmora::Research
