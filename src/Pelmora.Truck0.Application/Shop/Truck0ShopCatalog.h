#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopCatalog.h"
#include "Pelmora.Core.Domain/Gameplay/OrderElementSalePriceTable.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopItem.h"

namespace Pelmora::Truck0::Application {

// The items that the ramen truck's shop sells: equipment and decorations. The constructor throws if a player could buy
// an item that does not work on the truck.
class Truck0ShopCatalog : public Core::Application::TruckShopCatalog<Truck0ShopItem> {
public:
    Truck0ShopCatalog(const Core::Application::ShopTableName& name, Shelf shelf);

    static const Core::Domain::TablesOf<Truck0ShopCatalog>& Tables();
    static std::shared_ptr<const Truck0ShopCatalog> Newest() { return Tables().Newest(); }
    // Returns the catalog with this fingerprint, which may be an older one. Throws if the fingerprint is unknown.
    static std::shared_ptr<const Truck0ShopCatalog> CreateForEvidenceFingerprint(std::string_view fingerprint);

    std::string DescriptionKey(std::string_view itemId) const override {
        return "shop.item." + std::string(itemId) + ".description";
    }

    // The sale price of each part of an order at each upgrade tier: "bowl1" has tiers 0 to 2, "tea" 0 and 1.
    const Core::Domain::OrderElementSalePriceTable& Prices() const { return prices; }

private:
    Core::Domain::OrderElementSalePriceTable prices;
};

}  // namespace Pelmora::Truck0::Application
