/*
 * Finds the home page artwork of a truck by its ID in a fixed table. For an unknown ID, TryGet
 * returns null and Require throws.
 */
#include "Pelmora.Presentation/Home/TruckHomeArtworkCatalog.h"

#include <array>
#include <utility>

#include "Platform.Base/Errors.h"

namespace Pelmora::Presentation {

using Platform::Color;

const TruckHomeArtwork* TruckHomeArtworkCatalog::TryGet(std::string_view truckId) {
    // The table is static, so the returned pointers and references stay valid between calls. IDs
    // must match exactly, including case.
    static const std::array<std::pair<std::string_view, TruckHomeArtwork>, 3> trucks{{
        {"truck0", {Color::Bytes(216, 203, 203), "Shared/Home/truck0-bg", "Shared/Home/truck0-title"}},
        {"truck1", {Color::Bytes(226, 204, 189), "Shared/Home/truck1-bg", "Shared/Home/truck1-title"}},
        {"truck2", {Color::Bytes(237, 208, 170), "Truck2/Home/truck2-bg", "Truck2/Home/truck2-title"}},
    }};
    // The loop must bind by reference, or the returned address would point to a temporary copy.
    for (const auto& [id, artwork] : trucks)
        if (id == truckId) return &artwork;
    return nullptr;
}

const TruckHomeArtwork& TruckHomeArtworkCatalog::Require(std::string_view truckId) {
    if (const auto* artwork = TryGet(truckId)) return *artwork;
    throw Platform::KeyNotFoundException("No configured Home artwork for truck: " + std::string(truckId));
}

}  // namespace Pelmora::Presentation
