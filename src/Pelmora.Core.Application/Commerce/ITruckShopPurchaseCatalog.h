#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopPurchaseDefinition.h"

namespace Pelmora::Core::Application {

// One table of a truck's shop as the ledger and the screens see it. Every purchase is recorded with its fingerprint.
class ITruckShopPurchaseCatalog {
public:
    virtual ~ITruckShopPurchaseCatalog() = default;

    virtual const std::string& TruckId() const = 0;
    virtual const std::string& Fingerprint() const = 0;
    virtual const std::vector<std::string>& ItemIds() const = 0;  // in shelf order
    std::int64_t ItemCount() const { return static_cast<std::int64_t>(ItemIds().size()); }
    // The item's terms, which live as long as the catalog; an unknown item fails with a KeyNotFoundException.
    virtual const TruckShopPurchaseDefinition& RequirePurchase(std::string_view itemId) const = 0;
    // The key of the text that tells players what the item does.
    virtual std::string DescriptionKey(std::string_view itemId) const {
        return TruckId() + ".shop." + std::string(itemId) + ".description";
    }

    // The id under which owning the item counts here: an item of an older table may have another name now.
    virtual std::string_view CanonicalOwnedItemId(std::string_view itemId) const { return itemId; }
};

}  // namespace Pelmora::Core::Application
