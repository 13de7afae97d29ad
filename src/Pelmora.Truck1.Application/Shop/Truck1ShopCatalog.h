#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopCatalog.h"
#include "Pelmora.Truck1.Application/Shop/Truck1ShopItem.h"

namespace Pelmora::Truck1::Application {

// The shelf of the ice-cream truck: equipment and decorations.
class Truck1ShopCatalog : public Core::Application::TruckShopCatalog<Truck1ShopItem> {
public:
    Truck1ShopCatalog(const Core::Application::ShopTableName& name, Shelf shelf);

    static const Core::Application::ShopTables<Truck1ShopCatalog>& Tables();
    // Today's.
    static std::shared_ptr<const Truck1ShopCatalog> Today() { return Tables().back(); }
};

}  // namespace Pelmora::Truck1::Application
