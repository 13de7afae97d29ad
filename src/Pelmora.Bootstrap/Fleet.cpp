/*
 * Builds the descriptions of the trucks on the first call of Trucks and keeps them until the
 * program ends, so the references that both functions return stay valid. Require searches that
 * same list by id, so it finds exactly the trucks listed there.
 */
#include "Pelmora.Bootstrap/Fleet.h"

#include <algorithm>

#include "Pelmora.Truck0.Engine/Truck0Description.h"
#include "Pelmora.Truck1.Engine/Truck1Description.h"
#include "Pelmora.Truck2.Engine/Truck2Description.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Bootstrap {

using Presentation::TruckDescription;

const std::vector<TruckDescription>& Fleet::Trucks() {
    static const std::vector<TruckDescription> trucks{
        Truck0::Engine::Truck0Description(),
        Truck1::Engine::Truck1Description(),
        Truck2::Engine::Truck2Description(),
    };
    return trucks;
}

const TruckDescription& Fleet::Require(std::string_view truckId) {
    const auto truck = std::ranges::find(Trucks(), truckId, &TruckDescription::Id);
    if (truck == Trucks().end()) throw Platform::KeyNotFoundException("Unknown truck ID: " + std::string(truckId));
    return *truck;
}

}  // namespace Pelmora::Bootstrap
