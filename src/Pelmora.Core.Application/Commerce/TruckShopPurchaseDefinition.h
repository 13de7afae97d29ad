#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Trucks/TruckWalletCurrency.h"

namespace Pelmora::Core::Application {

using Domain::TruckWalletCurrency;

// The terms on which a truck's shop sells an item.
struct TruckShopPurchaseDefinition {
    std::string ItemId;
    TruckWalletCurrency Currency;
    std::int64_t Price;
    std::int64_t AvailableAtLevel;   // the truck's level from which it can be bought, 1 to 99
    std::string PrerequisiteItemId;  // to be owned before; empty for none

    TruckShopPurchaseDefinition(std::string itemId, TruckWalletCurrency currency, std::int64_t price,
        std::int64_t availableAtLevel, std::string prerequisiteItemId = {});
};

}  // namespace Pelmora::Core::Application
