#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopCatalog.h"
#include "Pelmora.Truck2.Application/Shop/BurgerRuntimeParameters.h"
#include "Pelmora.Truck2.Application/Shop/BurgerShopItem.h"

namespace Pelmora::Truck2::Application {

// The items that the burger truck's shop sells: equipment and decorations.
class Truck2ShopCatalog : public Core::Application::TruckShopCatalog<BurgerShopItem> {
public:
    Truck2ShopCatalog(const Core::Application::ShopTableName& name, Shelf shelf);

    static const Core::Domain::TablesOf<Truck2ShopCatalog>& Tables();
    static std::shared_ptr<const Truck2ShopCatalog> Newest() { return Tables().Newest(); }

    std::string_view CanonicalOwnedItemId(std::string_view itemId) const override;

    // Returns the setup of a run for a truck with these purchases. Throws if an item is unknown or another item that it
    // requires is missing. `parameters.LegacyEconomy` must be true for the first version of this shop, and false for
    // all later versions.
    Domain::BurgerLoadout Resolve(std::span<const std::string> purchasedItemIds,
        const BurgerRuntimeParameters& parameters,
        Domain::BurgerRunPurpose purpose = Domain::BurgerRunPurpose::Gameplay) const;
};

}  // namespace Pelmora::Truck2::Application
