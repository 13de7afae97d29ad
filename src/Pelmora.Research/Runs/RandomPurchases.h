#pragma once

#include <string>
#include <vector>

#include "Pelmora.Core.Application/Commerce/ITruckShopPurchaseCatalog.h"
#include "Pelmora.Core.Domain/Random/IRandomSource.h"

namespace Pelmora::Research {

// Few or many of a shop's items, each after the one that it needs.
std::vector<std::string> PurchaseAtRandom(
    const Core::Application::ITruckShopPurchaseCatalog& catalog, Core::Domain::IRandomSource& random);

}  // namespace Pelmora::Research
