#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Trucks/TruckWalletCurrency.h"

namespace Pelmora::Core::Application {

using Domain::TruckWalletCurrency;

// The price of an item in a truck's shop, and the conditions for buying it.
struct TruckShopPurchaseDefinition {
    std::string ItemId;
    TruckWalletCurrency Currency;
    std::int64_t Price;
    std::int64_t AvailableAtLevel;   // level that the truck must have reached, 1 to 99
    std::string PrerequisiteItemId;  // item that the player must own first; empty if none

    TruckShopPurchaseDefinition(std::string itemId, TruckWalletCurrency currency, std::int64_t price,
        std::int64_t availableAtLevel, std::string prerequisiteItemId = {});
};

}  // namespace Pelmora::Core::Application
