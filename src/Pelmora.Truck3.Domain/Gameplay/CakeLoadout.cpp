/*
 * Checks the settings of a run once, while a CakeLoadout is built, and turns them into one text.
 * The constructor first moves the plain fields into the base, then tests them there, so a
 * CakeLoadout that exists has passed these checks. Truck3GameplayRules relies on the ranges when
 * it unlocks devices, and puts the text into both its configuration hash and its outcome.
 */
#include "Pelmora.Truck3.Domain/Gameplay/CakeLoadout.h"

#include "Pelmora.Core.Domain/Gameplay/ConservedTripletArrivalSequence.h"
#include "Pelmora.Core.Domain/Gameplay/SharedRunScoringPolicy.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck3::Domain {

using Platform::ArgumentException;
using Platform::RequireRange;

CakeLoadout::CakeLoadout(CakeLoadoutFields fields) : CakeLoadoutFields(std::move(fields)) {
    RequireRange(PanCount, 1, 3, "panCount");
    RequireRange(OvenCount, 1, 2, "ovenCount");
    // Two ovens therefore imply the baking time of 4000 ms.
    if (OvenCount == 2 && !FastOven)
        throw ArgumentException("Second oven requires the first oven upgrade.", "ovenCount");
    RequireRange(DrinkSlotCount, 1, 3, "drinkSlotCount");
    RequireRange(ArrivalInterval, 1, 20'000, "arrivalInterval");
    RequireRange(Patience, 1, 120'000, "patience");
    Platform::RequireDefined(RunPurpose, "runPurpose");
    RequireRange(TimeoutDebtUnits, 0, 100, "timeoutDebtUnits");
    RequireRange(BaseOrderScoreUnits, 1, Core::Domain::SharedRunScoringPolicy::MaximumBaseOrderScoreUnits,
        "baseOrderScoreUnits");
    constexpr std::int32_t Locked = -1, Upgraded = 1;
    for (const auto tier : AddonTiers)
        if (tier < Locked || tier > Upgraded)
            throw ArgumentException("Three add-on tiers (-1 locked,0,1) required.", "cakeAddonTiers");
    // Runs after the tier check because IsOrderAvailable reads AddonTiers. A scripted order
    // "1:-1:False:0" fails here while ChocolateUnlocked is false.
    for (const auto& order : ScriptedOrders)
        if (!IsOrderAvailable(order))
            throw ArgumentException("Scripted order requires locked ingredients.", "scriptedOrders");
}

std::string CakeLoadout::Canonical() const {
    using Platform::ToText;
    const auto flag = [](bool value) { return value ? "True" : "False"; };
    std::vector<std::string> tiers, orders;
    for (const auto tier : AddonTiers) tiers.push_back(ToText(tier));
    for (const auto& order : ScriptedOrders) orders.push_back(order.Text());
    // The position of each field is part of the text, so moving one changes the hash of the
    // configuration. The baking time and drink probability follow from FastOven and
    // DrinkSlotCount, but writing them makes a changed formula visible too.
    const std::string fields[] = {"truck3-loadout.research.v3", ToText(PanCount), ToText(OvenCount), flag(FastOven),
        flag(ChocolateUnlocked), ToText(DrinkSlotCount), ToText(CupTier()), Platform::Join(tiers, ","),
        flag(DrinkAddons.Has(ChocolateAddon::Addon0)), flag(DrinkAddons.Has(ChocolateAddon::Addon1)),
        ToText(ArrivalInterval), ToText(Patience), ToText(BaseOrderScoreUnits), ToText(TimeoutDebtUnits),
        ConfigurationIdentity, SalePrices.Canonical(), Platform::EnumName(RunPurpose),
        std::string(Core::Domain::ConservedTripletArrivalSequence::RandomSizedPolicyVersion), CakePolicies::DrinkAddons,
        CakePolicies::CupUpgrade, CakePolicies::Rounding, CakePolicies::Baking, CakePolicies::DrinkProbability,
        ToText(BakingMilliseconds()), ToText(DrinkProbabilityPercent()), Platform::Join(orders, ",")};
    return Platform::Join(fields, "|");
}

}  // namespace Pelmora::Truck3::Domain
