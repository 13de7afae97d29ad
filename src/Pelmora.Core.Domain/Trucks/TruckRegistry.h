#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Domain/Trucks/TruckRegistration.h"

namespace Pelmora::Core::Domain {

enum class TruckContentModule { Gameplay, Shop };

// The list of all trucks in the game.
class TruckRegistry {
public:
    explicit TruckRegistry(std::vector<TruckRegistration> registrations);

    const std::vector<TruckRegistration>& Trucks() const { return trucks; }
    // The truck's registration; null if the id is unknown.
    const TruckRegistration* TryGet(std::string_view truckId) const;
    const TruckRegistration& Require(std::string_view truckId) const;
    // Returns the truck whose id is in a save. If there is none, throws an InvalidDataException with this message. Its
    // cause names the truck.
    const TruckRegistration& RequireStored(std::string_view truckId, std::string_view message) const;
    bool CanEnter(std::string_view truckId, bool owned, TruckContentModule module) const;
    std::vector<std::string> InitiallyOwnedTruckIds() const;

    // Whether the text has the format of a truck id: 1 to 32 characters of a-z, 0-9 and "-".
    static bool IsValidTruckId(std::string_view value);
    // Returns the id if it has the format of a truck id. Otherwise throws an ArgumentException.
    static std::string RequireValidTruckId(std::string value);

private:
    std::vector<TruckRegistration> trucks;
    std::map<std::string, std::size_t, std::less<>> positions;
};

}  // namespace Pelmora::Core::Domain
