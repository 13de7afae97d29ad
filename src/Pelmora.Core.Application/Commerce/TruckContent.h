#pragma once

#include <memory>
#include <vector>

#include "Pelmora.Core.Application/Commerce/ITruckShopPurchaseCatalog.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"

namespace Pelmora::Core::Application {

// What a save needs to know of a truck: how the player gets it, and what it sells and ever sold.
struct TruckContent {
    using ShopTable = std::shared_ptr<const ITruckShopPurchaseCatalog>;

    Domain::TruckRegistration Registration;
    std::vector<ShopTable> ShopTables;  // from the oldest to today's
    ShopTable Catalog;                  // today's

    template <class Table>
    TruckContent(Domain::TruckRegistration registration, const std::vector<std::shared_ptr<const Table>>& shopTables)
        : Registration(std::move(registration)), ShopTables(shopTables.begin(), shopTables.end()),
          Catalog(ShopTables.back()) {
        Registration.CatalogItemCount = static_cast<std::int32_t>(Catalog->ItemCount());
    }
};

inline Domain::TruckRegistry RegistryOf(const std::vector<TruckContent>& trucks) {
    std::vector<Domain::TruckRegistration> registrations;
    for (const auto& truck : trucks) registrations.push_back(truck.Registration);
    return Domain::TruckRegistry(std::move(registrations));
}

}  // namespace Pelmora::Core::Application
