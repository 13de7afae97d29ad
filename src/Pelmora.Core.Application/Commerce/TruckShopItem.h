#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Commerce/TruckShopPurchaseDefinition.h"

namespace Pelmora::Core::Application {

// An item that a truck's shop sells. Each truck has its own derived type that adds the item's effects.
//
// Ids begin with "e" for equipment and "d" for decoration. "e4-0", "e4-1" … are steps of one piece of equipment.
struct TruckShopItem : TruckShopPurchaseDefinition {
    std::string Description;         // in English; must never change, because the table's fingerprint contains it
    std::int64_t SourceUnlockLevel;  // AvailableAtLevel as written in the price list, where 0 means level 1

    TruckShopItem(std::string itemId, std::string description, TruckWalletCurrency currency, std::int64_t price,
        std::int64_t sourceUnlockLevel, std::string prerequisiteItemId = {});

    bool IsDecoration() const { return ItemId.front() == 'd'; }
    static bool IsValidItemId(std::string_view itemId);
};

}  // namespace Pelmora::Core::Application
