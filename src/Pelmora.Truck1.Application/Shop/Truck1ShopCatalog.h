#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopCatalog.h"
#include "Pelmora.Truck1.Application/Shop/Truck1ShopItem.h"

namespace Pelmora::Truck1::Application {

// The shelf of the ice-cream truck: 20 pieces of equipment and 13 decorations.
//
// Saves refer to this table by its fingerprint: never change one that has been played with, add a new one.
class Truck1ShopCatalog : public Core::Application::TruckShopCatalog<Truck1ShopItem> {
public:
    // The digest names the price list that the items come from.
    Truck1ShopCatalog(std::vector<Truck1ShopItem> items, std::string_view sourceSha256);

    // What the truck sells today. It is built once.
    static std::shared_ptr<const Truck1ShopCatalog> CreateV1();
    // What it sold before prices rose and every decoration did something.
    static std::shared_ptr<const Truck1ShopCatalog> CreatePreD128ForLedger();

    std::vector<std::shared_ptr<const ITruckShopPurchaseCatalog>> HistoricalCatalogs() const override;
};

}  // namespace Pelmora::Truck1::Application
