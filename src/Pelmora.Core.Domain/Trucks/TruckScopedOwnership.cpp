/*
 * Keeps a set of item ids for each truck, so the same item id can be owned at one truck and not at
 * another.
 */
#include "Pelmora.Core.Domain/Trucks/TruckScopedOwnership.h"

#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Domain {

bool TruckScopedOwnership::Add(const std::string& truckId, const std::string& itemId) {
    // Checks only the format, not whether such a truck exists. Both checks come before
    // items[truckId], which would otherwise leave an empty set behind for a refused item.
    TruckRegistry::RequireValidTruckId(truckId);
    if (Platform::IsBlank(itemId)) throw Platform::ArgumentException("An item ID is required.", "itemId");
    return items[truckId].insert(itemId).second;
}

bool TruckScopedOwnership::Contains(std::string_view truckId, std::string_view itemId) const {
    const auto truck = items.find(truckId);
    return truck != items.end() && truck->second.contains(itemId);
}

std::vector<std::string> TruckScopedOwnership::ForTruck(std::string_view truckId) const {
    const auto truck = items.find(truckId);
    if (truck == items.end()) return {};
    return {truck->second.begin(), truck->second.end()};
}

}  // namespace Pelmora::Core::Domain
