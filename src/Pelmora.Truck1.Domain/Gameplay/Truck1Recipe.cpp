/*
 * Counts the parts of a recipe and builds its identifying text, in which scoops keep their order
 * and addons are sorted.
 */
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Recipe.h"

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck1::Domain {

std::int32_t Truck1Recipe::ComponentCount() const {
    // The bowl and the side add 0 or 1 each: a bowl with three scoops, a side and one addon gives
    // 6.
    return static_cast<std::int32_t>(HasBowl() + Scoops.size() + !SideId.empty() + Addons.size());
}

std::string Truck1Recipe::CanonicalKey() const {
    const std::vector<std::string> addons(Addons.begin(), Addons.end());
    return Core::Domain::EventData(
        "bowl", BowlId, "scoops", Platform::Join(Scoops, ","), "side", SideId, "addons", Platform::Join(addons, ","));
}

}  // namespace Pelmora::Truck1::Domain
