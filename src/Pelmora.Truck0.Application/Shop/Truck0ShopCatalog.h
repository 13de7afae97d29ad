#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopCatalog.h"
#include "Pelmora.Core.Domain/Gameplay/OrderElementSalePriceTable.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopItem.h"

namespace Pelmora::Truck0::Application {

// The shelf of the ramen truck: equipment and decorations. A shelf with which the truck could not be fitted out, whatever
// a player buys first, fails with what is wrong.
class Truck0ShopCatalog : public Core::Application::TruckShopCatalog<Truck0ShopItem> {
public:
    Truck0ShopCatalog(const Core::Application::ShopTableName& name, Shelf shelf);

    static const Core::Domain::TablesOf<Truck0ShopCatalog>& Tables();
    static std::shared_ptr<const Truck0ShopCatalog> Today() { return Tables().Today(); }
    // The table that a purchase was made from.
    static std::shared_ptr<const Truck0ShopCatalog> CreateForEvidenceFingerprint(std::string_view fingerprint);

    std::string DescriptionKey(std::string_view itemId) const override {
        return "shop.item." + std::string(itemId) + ".description";
    }

    // What each part of an order sells for, by the step to which this shop raises it: "bowl1" from 0 to 2, "tea" 0 and 1.
    const Core::Domain::OrderElementSalePriceTable& Prices() const { return prices; }

private:
    Core::Domain::OrderElementSalePriceTable prices;
};

}  // namespace Pelmora::Truck0::Application
