#include "Pelmora.Truck2.Application/Truck2ContentDescriptor.h"

#include "Pelmora.Truck2.Application/Shop/Truck2ShopCatalog.h"

namespace Pelmora::Truck2::Application {

using namespace Core::Domain;

Core::Application::TruckContent Truck2ContentDescriptor::Create() {
    const auto catalog = Truck2ShopCatalog::Today();
    return {{"truck2", "Burger", "Grill beef patties and build tasty burgers with fresh toppings", 20000, false, true,
                true, static_cast<std::int32_t>(catalog->ItemCount()), TruckContentReleaseState::EntryApproved,
                "The burger truck joins the fleet"},
        Truck2ShopCatalog::Tables()};
}

}  // namespace Pelmora::Truck2::Application
