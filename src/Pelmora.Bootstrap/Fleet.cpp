#include "Pelmora.Bootstrap/Fleet.h"

#include <algorithm>

#include "Platform.Base/Errors.h"

#include "Pelmora.Truck0.Engine/Truck0Description.h"
#include "Pelmora.Truck1.Engine/Truck1Description.h"
#include "Pelmora.Truck2.Engine/Truck2Description.h"

namespace Pelmora::Bootstrap {

using Presentation::TruckDescription;

namespace {

std::vector<TruckDescription>& AllTrucks() {
    static std::vector<TruckDescription> trucks{
        Truck0::Engine::Truck0Description(),
        Truck1::Engine::Truck1Description(),
        Truck2::Engine::Truck2Description(),
    };
    return trucks;
}

}  // namespace

const std::vector<TruckDescription>& Fleet::Trucks() {
    return AllTrucks();
}

const TruckDescription& Fleet::Require(std::string_view truckId) {
    return Change(truckId);
}

TruckDescription& Fleet::Change(std::string_view truckId) {
    const auto truck = std::ranges::find(AllTrucks(), truckId, &TruckDescription::Id);
    if (truck == AllTrucks().end()) throw Platform::KeyNotFoundException("Unknown truck ID: " + std::string(truckId));
    return *truck;
}

}  // namespace Pelmora::Bootstrap
