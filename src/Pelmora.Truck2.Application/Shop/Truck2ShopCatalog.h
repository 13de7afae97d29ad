#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopCatalog.h"
#include "Pelmora.Truck2.Application/Shop/BurgerRuntimeParameters.h"
#include "Pelmora.Truck2.Application/Shop/BurgerShopItem.h"

namespace Pelmora::Truck2::Application {

// The shelf of the burger truck: equipment and decorations.
class Truck2ShopCatalog : public Core::Application::TruckShopCatalog<BurgerShopItem> {
public:
    Truck2ShopCatalog(const Core::Application::ShopTableName& name, Shelf shelf);

    static const Core::Domain::TablesOf<Truck2ShopCatalog>& Tables();
    static std::shared_ptr<const Truck2ShopCatalog> Today() { return Tables().Today(); }

    std::string_view CanonicalOwnedItemId(std::string_view itemId) const override;

    // The truck as the player's purchases have made it. The ids may come in any order and more than once; an unknown one
    // or one without its prerequisite fails, and so do parameters of the legacy economy anywhere but in the first table.
    Domain::BurgerLoadout Resolve(std::span<const std::string> purchasedItemIds,
        const BurgerRuntimeParameters& parameters,
        Domain::BurgerRunPurpose purpose = Domain::BurgerRunPurpose::Gameplay) const;
};

}  // namespace Pelmora::Truck2::Application
