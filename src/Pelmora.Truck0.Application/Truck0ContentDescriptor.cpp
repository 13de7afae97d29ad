#include "Pelmora.Truck0.Application/Truck0ContentDescriptor.h"

#include "Pelmora.Truck0.Application/Shop/Truck0ShopCatalog.h"

namespace Pelmora::Truck0::Application {

using namespace Core::Domain;

Core::Application::TruckContent Truck0ContentDescriptor::Create() {
    const auto catalog = Truck0ShopCatalog::Today();
    return {{"truck0", "Ramen", "", 0, true, true, true, static_cast<std::int32_t>(catalog->ItemCount()),
                TruckContentReleaseState::EntryApproved, "D-099: preserve existing Truck 0 entry"},
        Truck0ShopCatalog::Tables()};
}

}  // namespace Pelmora::Truck0::Application
