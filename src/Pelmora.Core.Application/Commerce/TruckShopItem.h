#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Commerce/TruckShopPurchaseDefinition.h"

namespace Pelmora::Core::Application {

// An item on a truck's shelf. Each truck adds what it does.
//
// Ids begin with "e" for equipment and "d" for decoration. "e4-0", "e4-1" … are steps of one piece of equipment.
struct TruckShopItem : TruckShopPurchaseDefinition {
    std::string Description;         // in English; the catalog's fingerprint depends on every letter
    std::int64_t SourceUnlockLevel;  // from the price list, where 0 means the same as 1

    TruckShopItem(std::string itemId, std::string description, TruckWalletCurrency currency, std::int64_t price,
        std::int64_t sourceUnlockLevel, std::string prerequisiteItemId = {});

    bool IsDecoration() const { return ItemId.front() == 'd'; }
    static bool IsValidItemId(std::string_view itemId);
};

}  // namespace Pelmora::Core::Application
