#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopCatalog.h"
#include "Pelmora.Truck3.Application/Shop/CakeRuntimeParameters.h"
#include "Pelmora.Truck3.Application/Shop/CakeShopItem.h"

namespace Pelmora::Truck3::Application {

// The shelf of the bundt-cake truck: equipment and decorations.
class Truck3ShopCatalog : public Core::Application::TruckShopCatalog<CakeShopItem> {
public:
    Truck3ShopCatalog(const Core::Application::ShopTableName& name, Shelf shelf);

    static const Core::Domain::TablesOf<Truck3ShopCatalog>& Tables();
    static std::shared_ptr<const Truck3ShopCatalog> Today() { return Tables().Today(); }

    // The truck as the player's purchases have made it. The ids may come in any order and more than once; an unknown one
    // or one without its prerequisite fails.
    Domain::CakeLoadout Resolve(std::span<const std::string> purchasedItemIds, const CakeRuntimeParameters& parameters,
        Domain::CakeRunPurpose purpose = Domain::CakeRunPurpose::IsolatedResearch) const;
};

}  // namespace Pelmora::Truck3::Application
