#pragma once

#include <memory>
#include <vector>

#include "Pelmora.Core.Application/Commerce/ITruckShopPurchaseCatalog.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"

namespace Pelmora::Core::Application {

// What a save needs to know of a truck: how the player gets it, and what it sells. The catalog knows what was sold
// before.
struct TruckContent {
    Domain::TruckRegistration Registration;
    std::shared_ptr<const ITruckShopPurchaseCatalog> Catalog;
};

inline Domain::TruckRegistry RegistryOf(const std::vector<TruckContent>& trucks) {
    std::vector<Domain::TruckRegistration> registrations;
    for (const auto& truck : trucks) registrations.push_back(truck.Registration);
    return Domain::TruckRegistry(std::move(registrations));
}

}  // namespace Pelmora::Core::Application
