/*
 * Keeps the registrations in their given order and finds them by id. The constructor checks the
 * whole list, so a registry with invalid or duplicate trucks cannot come into being. The lookups
 * build on TryGet and differ in how they treat an unknown id: Require and RequireStored throw,
 * CanEnter says no. What they return points into the registry and must not outlive it.
 */
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"

#include <algorithm>

#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Domain {

using namespace Platform;

TruckRegistry::TruckRegistry(std::vector<TruckRegistration> registrations) : trucks(std::move(registrations)) {
    const auto require = [](bool condition, const char* message) {
        if (!condition) throw ArgumentException(message, "registrations");
    };
    require(!trucks.empty(), "At least one truck registration is required.");
    for (std::size_t i = 0; i < trucks.size(); ++i) {
        trucks[i].Validate();
        // The map stores indexes, not pointers, so a copied registry finds its own trucks. If the
        // id is already there, emplace changes nothing and returns false in second.
        const bool isNewId = positions.emplace(trucks[i].TruckId, i).second;
        require(isNewId, "Truck IDs must be unique.");
    }
    require(
        std::ranges::any_of(trucks, &TruckRegistration::InitiallyOwned), "At least one truck must be initially owned.");
}

const TruckRegistration* TruckRegistry::TryGet(std::string_view truckId) const {
    const auto position = positions.find(truckId);
    return position == positions.end() ? nullptr : &trucks[position->second];
}

const TruckRegistration& TruckRegistry::Require(std::string_view truckId) const {
    if (const auto* truck = TryGet(truckId)) return *truck;
    throw KeyNotFoundException("Unknown truck ID: " + std::string(truckId));
}

const TruckRegistration& TruckRegistry::RequireStored(std::string_view truckId, std::string_view message) const {
    try {
        return Require(truckId);
    } catch (const KeyNotFoundException&) {
        throw InvalidDataException(std::string(message), std::current_exception());
    }
}

bool TruckRegistry::CanEnter(std::string_view truckId, bool owned, TruckContentModule module) const {
    const auto* truck = TryGet(truckId);
    // An unknown id is no error here: nobody can enter such a truck, even if the caller says it is
    // owned.
    if (!owned || !truck) return false;
    switch (module) {
        case TruckContentModule::Gameplay: return truck->GameplayReady();
        case TruckContentModule::Shop: return truck->ShopReady();
    }
    // Reached only if module holds a number outside the enum.
    return false;
}

std::vector<std::string> TruckRegistry::InitiallyOwnedTruckIds() const {
    std::vector<std::string> ids;
    for (const auto& truck : trucks)
        if (truck.InitiallyOwned) ids.push_back(truck.TruckId);
    return ids;
}

bool TruckRegistry::IsValidTruckId(std::string_view value) {
    // Compares with fixed ranges, so the result does not depend on the locale, as it could with
    // std::islower.
    return !value.empty() && value.size() <= 32 &&
        std::ranges::all_of(value, [](char c) { return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '-'; });
}

std::string TruckRegistry::RequireValidTruckId(std::string value) {
    if (!IsValidTruckId(value)) throw ArgumentException("A valid truck ID is required.", "truckId");
    return value;
}

}  // namespace Pelmora::Core::Domain
