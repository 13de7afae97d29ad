#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopPurchaseDefinition.h"

namespace Pelmora::Core::Application {

// One price table of a truck's shop. Every recorded purchase contains the fingerprint of its table.
class ITruckShopPurchaseCatalog {
public:
    virtual ~ITruckShopPurchaseCatalog() = default;

    virtual const std::string& TruckId() const = 0;
    virtual const std::string& Fingerprint() const = 0;
    virtual const std::vector<std::string>& ItemIds() const = 0;  // in shelf order
    std::int64_t ItemCount() const { return static_cast<std::int64_t>(ItemIds().size()); }
    // Returns the item's price and conditions. Throws a KeyNotFoundException if the item is unknown.
    virtual const TruckShopPurchaseDefinition& RequirePurchase(std::string_view itemId) const = 0;
    // Returns the text key of the item's description for players.
    virtual std::string DescriptionKey(std::string_view itemId) const {
        return TruckId() + ".shop." + std::string(itemId) + ".description";
    }

    // Returns the item's id in this price table. Old saves may contain the item with an id that was changed later.
    virtual std::string_view CanonicalOwnedItemId(std::string_view itemId) const { return itemId; }
};

}  // namespace Pelmora::Core::Application
