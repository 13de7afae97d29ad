#include "Pelmora.Truck1.Application/Truck1ContentDescriptor.h"

#include "Pelmora.Truck1.Application/Shop/Truck1ShopCatalog.h"

namespace Pelmora::Truck1::Application {

using namespace Core::Domain;

Core::Application::TruckContent Truck1ContentDescriptor::Create() {
    const auto catalog = Truck1ShopCatalog::Today();
    return {{"truck1", "Ice Cream", "Serve delicious matcha, strawberry, vanilla, and more, with cute toppings",
                TruckUnlockPrice(TruckWalletCurrency::Gem, 40), false, true, true,
                static_cast<std::int32_t>(catalog->ItemCount()), TruckContentReleaseState::EntryApproved,
                "D-115: ordered m8-t1-ui acceptance and route release",
                {TruckUnlockPrice(TruckWalletCurrency::Coin, 20000)}},
        Truck1ShopCatalog::Tables()};
}

}  // namespace Pelmora::Truck1::Application
