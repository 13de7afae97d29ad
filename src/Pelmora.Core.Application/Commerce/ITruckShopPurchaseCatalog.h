#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopPurchaseDefinition.h"

namespace Pelmora::Core::Application {

// One truck's shop as the ledger and the screens see it. Every purchase is recorded with the catalog's fingerprint, so a price list
// that ever sold something must stay available.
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

    // Older catalogs of the same truck, under which purchases may have been recorded.
    virtual std::vector<std::shared_ptr<const ITruckShopPurchaseCatalog>> HistoricalCatalogs() const { return {}; }
    // The id under which owning the item counts today: an item of an older catalog may have another name now.
    virtual std::string_view CanonicalOwnedItemId(std::string_view itemId) const { return itemId; }
};

}  // namespace Pelmora::Core::Application
