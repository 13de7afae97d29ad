#include "Pelmora.Truck3.Application/Truck3ContentDescriptor.h"

#include "Pelmora.Truck3.Application/Shop/Truck3ShopCatalog.h"

namespace Pelmora::Truck3::Application {

Core::Application::TruckContent Truck3ContentDescriptor::Create() {
    return {{.TruckId = "truck3",
                .DisplayName = "Bundt Cake",
                .InitiallyOwned = true},  // so far only the gallery and research have this truck, with separate saves
        Truck3ShopCatalog::Tables()};
}

}  // namespace Pelmora::Truck3::Application
