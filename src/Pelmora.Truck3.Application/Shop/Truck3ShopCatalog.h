#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopCatalog.h"
#include "Pelmora.Truck3.Application/Shop/CakeRuntimeParameters.h"
#include "Pelmora.Truck3.Application/Shop/CakeShopItem.h"

namespace Pelmora::Truck3::Application {

// The items that the bundt-cake truck's shop sells: equipment and decorations.
class Truck3ShopCatalog : public Core::Application::TruckShopCatalog<CakeShopItem> {
public:
    Truck3ShopCatalog(const Core::Application::ShopTableName& name, Shelf shelf);

    static const Core::Domain::TablesOf<Truck3ShopCatalog>& Tables();
    static std::shared_ptr<const Truck3ShopCatalog> Newest() { return Tables().Newest(); }

    // Returns the setup of a run for a truck with these purchases. Throws if an item is unknown or another item that it
    // requires is missing.
    Domain::CakeLoadout Resolve(std::span<const std::string> purchasedItemIds, const CakeRuntimeParameters& parameters,
        Domain::CakeRunPurpose purpose = Domain::CakeRunPurpose::Gameplay) const;
};

}  // namespace Pelmora::Truck3::Application
