/*
 * Pairs the ramen truck's fixed descriptor, marked as owned from the start and approved for entry,
 * with the shop tables that Truck0ShopCatalog supplies; it keeps no state of its own.
 */
#include "Pelmora.Truck0.Application/Truck0ContentDescriptor.h"

#include "Pelmora.Truck0.Application/Shop/Truck0ShopCatalog.h"

namespace Pelmora::Truck0::Application {

using enum Core::Domain::TruckContentReleaseState;

Core::Application::TruckContent Truck0ContentDescriptor::Create() {
    return {{.TruckId = "truck0",
                .DisplayName = "Ramen",
                .InitiallyOwned = true,
                .ReleaseState = EntryApproved,
                .EntryApprovalReference = "D-099: preserve existing Truck 0 entry"},
        Truck0ShopCatalog::Tables()};
}

}  // namespace Pelmora::Truck0::Application
