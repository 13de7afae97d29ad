/*
 * Decides which commands a skilled player sends at one moment, from the state of the rules alone.
 * Act goes through stations, tip jar, ramen and tea in that order, and Cook works on one ramen per
 * call. Nothing is remembered between calls: unfinished work shows on the plate and is taken up
 * next time. The code reads the state again after its presses, so `press` must carry out a command
 * at once.
 */
#include "Pelmora.Research/Truck0/RamenPlayer.h"

#include "Pelmora.Core.Domain/Gameplay/IndexedId.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"

namespace Pelmora::Research::RamenPlayer {

using namespace Truck0::Domain;
using Core::Domain::IndexedId::Make;

namespace {

// The order of Customers() decides who is served first. Returns null if nobody waits for this
// item.
const BaseRamenDemand* NextWaiting(const Truck0BaseRamenRules& rules, std::string_view itemId) {
    for (const auto& customer : rules.Customers())
        for (const auto& demand : customer.Demands)
            if (customer.State == BaseRamenCustomerState::Waiting && demand.IsFor(itemId, std::nullopt)) return &demand;
    return nullptr;
}

void Cook(const Truck0BaseRamenRules& rules, const BaseRamenDemand& ramen, const Press& press) {
    // A copy, so the recipe stays the same while the presses change the run. A demand without a
    // recipe gets the basic one.
    const auto recipe = ramen.Recipe().value_or(Truck0RamenRecipeFixture::CreateBasic());
    const auto& plate = rules.Plate();
    // A plate begun for another recipe is no use for this one. Once it is discarded, the next
    // check finds no bowl and places the right one.
    if (plate.HasBowl() && plate.BowlId != recipe.BowlId)
        press(Truck0CommandKinds::DiscardPlate, Truck0TargetIds::Plate);
    if (!plate.HasBowl()) {
        press(Truck0CommandKinds::PlaceBowl, recipe.BowlId);
        press(Truck0CommandKinds::AddBroth, Truck0TargetIds::Plate);
    }
    // Stops at the first ready station that fills the plate, so other ready noodles stay for later
    // orders.
    for (std::int32_t i = 0; i < Truck0BaseRamenRules::NoodleStationCount && !plate.HasNoodles; ++i)
        if (rules.NoodleStations()[static_cast<std::size_t>(i)] == NoodleStationState::Ready)
            press(Truck0CommandKinds::TakeNoodles, Make(Truck0TargetIds::StationPrefix, i));
    // Without ready noodles, the bowl and broth wait on the plate for a later call. Side and
    // add-ons are added only in the call that also submits, so they are not added twice.
    if (!plate.HasNoodles) return;
    if (!recipe.SideId.empty()) press(Truck0CommandKinds::AddSide, recipe.SideId);
    for (const auto& addon : recipe.AddonIds) press(Truck0CommandKinds::AddAddon, addon);
    press(Truck0CommandKinds::SubmitPlate, Truck0TargetIds::Plate);
}

}  // namespace

void Act(const Truck0BaseRamenRules& rules, const Press& press) {
    for (std::int32_t i = 0; i < Truck0BaseRamenRules::NoodleStationCount; ++i)
        if (rules.NoodleStations()[static_cast<std::size_t>(i)] == NoodleStationState::Empty)
            press(Truck0CommandKinds::StartNoodles, Make(Truck0TargetIds::StationPrefix, i));
    if (rules.PendingTipEventCount() >= 3) press(Truck0CommandKinds::CollectTipJar, Truck0TargetIds::TipJar);
    if (const auto* ramen = NextWaiting(rules, Truck0ItemIds::BaseRamen)) Cook(rules, *ramen, press);
    if (!rules.Fixture().SupportsTea()) return;
    // The waiting customers and the batch are looked up anew for each cup: one tea may serve the
    // last customer, and a batch started for one empty cup stops a second start.
    for (std::int32_t i = 0; i < Truck0BaseRamenRules::TeaCupCount; ++i) {
        const auto cup = rules.TeaCups()[static_cast<std::size_t>(i)];
        if (cup == TeaCupState::Full && NextWaiting(rules, Truck0ItemIds::Tea))
            press(Truck0CommandKinds::SubmitTea, Make(Truck0TargetIds::TeaCupPrefix, i));
        if (cup == TeaCupState::Empty && !rules.IsTeaBatchRunning())
            press(Truck0CommandKinds::StartTeaBatch, Truck0TargetIds::TeaMachine);
    }
}

}  // namespace Pelmora::Research::RamenPlayer
