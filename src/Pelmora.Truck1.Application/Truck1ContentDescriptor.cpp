/*
 * Builds the content record of the ice-cream truck afresh on each call: its id, its texts, its
 * unlock prices in coins and gems and its release approval, joined with the tables that the shop
 * catalog supplies.
 */
#include "Pelmora.Truck1.Application/Truck1ContentDescriptor.h"

#include "Pelmora.Truck1.Application/Shop/Truck1ShopCatalog.h"

namespace Pelmora::Truck1::Application {

using enum Core::Domain::TruckContentReleaseState;
using enum Core::Domain::TruckWalletCurrency;

Core::Application::TruckContent Truck1ContentDescriptor::Create() {
    return {{.TruckId = "truck1",
                .DisplayName = "Ice Cream",
                .UnlockDescription = "Serve delicious matcha, strawberry, vanilla, and more, with cute toppings",
                .UnlockPrices = {{Coin, 20'000}, {Gem, 40}},
                .ReleaseState = EntryApproved,
                .EntryApprovalReference = "D-115: ordered m8-t1-ui acceptance and route release"},
        Truck1ShopCatalog::Tables()};
}

}  // namespace Pelmora::Truck1::Application
