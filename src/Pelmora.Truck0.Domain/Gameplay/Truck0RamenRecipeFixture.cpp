/*
 * Builds validated ramen recipes and the text key by which a plate is compared with an order. The
 * constructor checks the ids, sorts the add-ons and then stores the key. A plate calls
 * CaptureCanonical directly with its own parts, so both sides get their keys from the same
 * function.
 */
#include "Pelmora.Truck0.Domain/Gameplay/Truck0RamenRecipeFixture.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Gameplay/IndexedId.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Truck0::Domain {

using Core::Domain::IndexedId::Parse;
using Platform::ArgumentException;

Truck0RamenRecipeFixture::Truck0RamenRecipeFixture(
    std::string bowlId, std::string sideId, std::vector<std::string> addonIds)
    : BowlId(std::move(bowlId)), SideId(std::move(sideId)), AddonIds(std::move(addonIds)) {
    if (!IsKnownBowlId(BowlId)) throw ArgumentException("A recipe bowl must be bowl0 or bowl1.", "bowlId");
    if (!SideId.empty() && !IsKnownSideId(SideId))
        throw ArgumentException("A recipe side must be side0, side1, or side2.", "sideId");
    // Sorting comes first because adjacent_find below sees only neighbouring duplicates, and
    // because the key must not depend on the order in which the add-ons were given.
    std::ranges::sort(AddonIds);
    if (!std::ranges::all_of(AddonIds, IsKnownAddonId))
        throw ArgumentException("Recipe addons must be addon0 through addon3; addon4 does not exist.", "addonIds");
    if (std::ranges::adjacent_find(AddonIds) != AddonIds.end())
        throw ArgumentException("A recipe cannot contain the same addon more than once.", "addonIds");
    CanonicalKey = CaptureCanonical(BowlId, SideId, AddonIds);
}

bool Truck0RamenRecipeFixture::IsKnownBowlId(std::string_view id) {
    // The number is how many ids exist, counted from 0: with 2, bowl0 and bowl1 are known.
    return Parse(id, "bowl", 2).has_value();
}

bool Truck0RamenRecipeFixture::IsKnownSideId(std::string_view id) {
    return Parse(id, "side", 3).has_value();
}

bool Truck0RamenRecipeFixture::IsKnownAddonId(std::string_view id) {
    return Parse(id, "addon", 4).has_value();
}

// Does not sort or validate: the caller must pass sorted add-ons, or equal dishes get different
// keys. Example: bowl1, side0, addon0 and addon2 give
// "bowl=bowl1;side=side0;addons=addon0,addon2".
std::string Truck0RamenRecipeFixture::CaptureCanonical(
    std::string_view bowlId, std::string_view sideId, const std::vector<std::string>& sortedAddonIds) {
    return Core::Domain::EventData("bowl", bowlId, "side", sideId, "addons", Platform::Join(sortedAddonIds, ","));
}

}  // namespace Pelmora::Truck0::Domain
