#pragma once

#include <string>
#include <vector>

#include "Pelmora.Core.Application/Commerce/ITruckShopPurchaseCatalog.h"
#include "Pelmora.Core.Domain/Random/IRandomSource.h"

namespace Pelmora::Research {

// What the shop has offered up to this level.
std::vector<std::string> PurchasesAt(const Core::Application::ITruckShopPurchaseCatalog& catalog, std::int32_t level);
// What only looks nice, or makes customers more patient.
std::vector<std::string> DecorationsOf(const Core::Application::ITruckShopPurchaseCatalog& catalog);
// The items that a word stands for: "nothing", "offered" for all of the above, or their ids, "e0-0,d3". What nobody can
// have at this level fails with an ArgumentException.
std::vector<std::string> ReadPurchases(
    std::string_view word, const Core::Application::ITruckShopPurchaseCatalog& catalog, std::int32_t level);
// So many percent of what can be owned at a level, each item after the one that it needs, by somebody who could buy the next
// one now.
std::vector<std::string> PurchaseAtRandom(const Core::Application::ITruckShopPurchaseCatalog& catalog,
    Core::Domain::IRandomSource& random, std::int32_t percent, std::int64_t level, const std::string& next = {});

}  // namespace Pelmora::Research
