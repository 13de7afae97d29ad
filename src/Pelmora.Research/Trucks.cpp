#include "Pelmora.Research/Trucks.h"

#include "Pelmora.Research/Truck0/Truck0Research.h"
#include "Pelmora.Research/Truck1/Truck1Research.h"
#include "Pelmora.Research/Truck2/Truck2Research.h"
#include "Pelmora.Research/Truck3/Truck3Research.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Research::Trucks {

std::span<const ITruckResearch* const> All() {
    static const Truck0Research truck0;
    static const ITruckResearch* const trucks[] = {&truck0, &Truck1Research(), &Truck2Research(), &Truck3Research()};
    return trucks;
}

std::unique_ptr<Core::Domain::TruckRun> Rebuild(const RunTrace& trace) {
    for (const auto* truck : All())
        if (auto run = truck->Rebuild(trace)) return run;
    throw Platform::InvalidOperationException("Trace fixture is not registered in this build.");
}

}  // namespace Pelmora::Research::Trucks
