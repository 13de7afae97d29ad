#include "Pelmora.Truck3.Application/Truck3ContentDescriptor.h"

#include "Pelmora.Truck3.Application/Shop/Truck3ShopCatalog.h"

namespace Pelmora::Truck3::Application {

using namespace Core::Domain;

Core::Application::TruckContent Truck3ContentDescriptor::Create() {
    const auto catalog = Truck3ShopCatalog::Today();
    return {{"truck3", "Bundt Cake", "", 0, true, true, true, static_cast<std::int32_t>(catalog->ItemCount()),
                TruckContentReleaseState::PendingAcceptance, ""},
        Truck3ShopCatalog::Tables()};
}

}  // namespace Pelmora::Truck3::Application
