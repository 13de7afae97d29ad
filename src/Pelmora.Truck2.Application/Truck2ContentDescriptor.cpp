/*
 * Builds the record that presents the burger truck for sale, with its texts, its unlock price and
 * its release state, and joins it to the tables of the truck's shop.
 */
#include "Pelmora.Truck2.Application/Truck2ContentDescriptor.h"

#include "Pelmora.Truck2.Application/Shop/Truck2ShopCatalog.h"

namespace Pelmora::Truck2::Application {

using enum Core::Domain::TruckContentReleaseState;
using enum Core::Domain::TruckWalletCurrency;

Core::Application::TruckContent Truck2ContentDescriptor::Create() {
    // `TruckId` is the same text that Truck2GameplayRules passes to its base class, so keep the
    // two equal.
    return {{.TruckId = "truck2",
                .DisplayName = "Burger",
                .UnlockDescription = "Grill beef patties and build tasty burgers with fresh toppings",
                .UnlockPrices = {{Coin, 20'000}},
                .ReleaseState = EntryApproved,
                .EntryApprovalReference =
                    "BugReport102526: user requests playable Burger Home Shop/Play routes; current UI review pending"},
        Truck2ShopCatalog::Tables()};
}

}  // namespace Pelmora::Truck2::Application
