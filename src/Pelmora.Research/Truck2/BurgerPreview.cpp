/*
 * Turns the JSON of the preview into a burger loadout. Most of the document is merely compared
 * with fixed values, and four numbers are then read from it: cooking slots, shelf tier, arrival
 * interval and patience.
 */
#include "Pelmora.Research/Truck2/BurgerPreview.h"

#include "Pelmora.Core.Application/Serialization/StoredFields.h"

namespace Pelmora::Research::BurgerPreview {

using Core::Application::JsonValue;
using namespace Truck2::Domain;

Truck2::Domain::BurgerLoadout ReadLoadout(std::string_view json) {
    const auto root = Core::Application::CanonicalJson::Parse(json);
    // None of these values is copied into the loadout, so a document that says otherwise must be
    // refused, or it would be played with figures it does not contain. With "pattyMilliseconds" at
    // 5000, for example, reading fails.
    const auto supported = JsonValue::Object({{"schemaVersion", "truck2-burger.preview.v4"},
        {"arrivalPolicyVersion", Core::Domain::ConservedTripletArrivalSequence::PolicyVersion},
        {"activationEligible", false}, {"previewAllIngredientsAvailable", true}, {"pattyMilliseconds", 6000},
        {"cheeseMilliseconds", 1000}, {"bunRefillMilliseconds", 500},
        {"fryMilliseconds", JsonValue::Array({6000, 4000})}});
    for (const auto& [name, value] : supported.Members()) {
        // A missing entry fails in the same way as a different value.
        const auto* const said = root.Find(name.Text());
        Platform::RequireData(said && *said == value, "Unsupported Burger preview configuration.");
    }
    const Core::Application::StoredFields fields(root, "Burger preview");
    // Addons and the potato bun are switched on here without reading them, which fits the required
    // "previewAllIngredientsAvailable".
    return BurgerLoadoutFields{.CookingSlots = fields.Int32("initialCookingSlots"),
        .ShelfTier = fields.Int32("shelfTier"),
        .ArrivalInterval = fields.Integer("arrivalIntervalMilliseconds"),
        .Patience = fields.Integer("patienceMilliseconds"),
        .AvailableAddons = BurgerAddons::All(),
        .PotatoBunUnlocked = true,
        .Production = false};
}

}  // namespace Pelmora::Research::BurgerPreview
