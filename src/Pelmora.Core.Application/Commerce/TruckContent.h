#pragma once

#include <memory>
#include <vector>

#include "Pelmora.Core.Application/Commerce/ITruckShopPurchaseCatalog.h"
#include "Pelmora.Core.Domain/Configuration/TablesOf.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"

namespace Pelmora::Core::Application {

// The data of a truck that the game needs to read saves, such as the truck's own price and all price tables of its
// shop.
struct TruckContent {
    Domain::TruckRegistration Registration;
    Domain::TablesOf<ITruckShopPurchaseCatalog> ShopTables;
    std::shared_ptr<const ITruckShopPurchaseCatalog> Catalog;  // newest version of the shop's price list

    TruckContent(Domain::TruckRegistration registration, Domain::TablesOf<ITruckShopPurchaseCatalog> shopTables)
        : Registration(std::move(registration)), ShopTables(std::move(shopTables)), Catalog(ShopTables.Newest()) {
        Registration.CatalogItemCount = static_cast<std::int32_t>(Catalog->ItemCount());
    }
};

inline Domain::TruckRegistry RegistryOf(const std::vector<TruckContent>& trucks) {
    std::vector<Domain::TruckRegistration> registrations;
    for (const auto& truck : trucks) registrations.push_back(truck.Registration);
    return Domain::TruckRegistry(std::move(registrations));
}

}  // namespace Pelmora::Core::Application
