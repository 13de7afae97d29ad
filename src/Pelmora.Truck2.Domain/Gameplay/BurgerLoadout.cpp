/*
 * Checks the settings of a run and turns them into the text that identifies it. The constructor
 * takes the fields over, checks them and fills in a price list if none was given, so the price
 * methods can read `SalePrices` without a test. `Canonical` joins the settings with bars, and
 * Truck2GameplayRules hashes the result, so the order and spelling of its parts must not change.
 */
#include "Pelmora.Truck2.Domain/Gameplay/BurgerLoadout.h"

#include <limits>

#include "Pelmora.Core.Domain/Gameplay/SharedRunScoringPolicy.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck2::Domain {

using namespace Core::Domain;
using Platform::ArgumentException;
using Platform::RequireRange;

namespace {

// A quarter of the 64-bit range leaves room to add a patience to a time without overflow.
constexpr std::int64_t LongestPatience = std::numeric_limits<std::int64_t>::max() / 4;

// The capital letters are part of the hashed text: "true" in place of "True" would give another
// hash.
std::string Flag(bool value) {
    return value ? "True" : "False";
}

std::string Fields(std::initializer_list<std::string> fields) {
    return Platform::Join({fields.begin(), fields.size()}, "|");
}

}  // namespace

std::string ArrivalTag(BurgerArrivalMode mode) {
    if (mode == BurgerArrivalMode::LegacyFixed) return {};
    return "|arrival=" +
        std::string(mode == BurgerArrivalMode::RandomSizedWave
                ? ConservedTripletArrivalSequence::RandomSizedPolicyVersion
                : ConservedTripletArrivalSequence::PolicyVersion);
}

BurgerLoadout::BurgerLoadout(BurgerLoadoutFields fields) : BurgerLoadoutFields(std::move(fields)) {
    RequireRange(CookingSlots, 1, 4, "cookingSlots");
    RequireRange(ShelfTier, 0, 2, "shelfTier");
    // Items from the shop can shorten the time between customers to less than 1000 ms. Preview runs, which earn
    // nothing, never have such items.
    RequireRange(ArrivalInterval, Production ? 1 : 1000, 120'000, "arrivalInterval");
    const bool comesInWaves = Platform::RequireDefined(ArrivalMode, "arrivalMode") != BurgerArrivalMode::LegacyFixed;
    // The rule works one way: fixed arrivals need the old economy, but the old economy may also
    // have waves.
    if (!comesInWaves && !LegacyEconomy)
        throw ArgumentException("Fixed arrivals require the explicit historical economy identity.", "arrivalMode");
    // Three gaps of 40'000 ms fill the 120'000 ms of a run. With fixed arrivals, the interval may
    // be as long as the whole run.
    if (comesInWaves && ArrivalInterval > 40'000)
        throw Platform::ArgumentOutOfRangeException(
            "arrivalInterval", "A three-gap budget cannot exceed the 120-second run.");
    RequireRange(Patience, 1, LongestPatience, "patience");
    for (const auto& addon : EnumMembers(BurgerAddon{})) {
        // The name is for the exception: "Cheese" becomes "cheeseTier".
        const auto name = Platform::ToLowerAscii(addon.Name) + "Tier";
        const auto tier = RequireRange(AddonTiers.Of(addon.Value), 0, 1, name);
        // A locked topping is valid as long as it has no upgrade.
        if (tier == 0) continue;
        if (!AvailableAddons.Has(addon.Value)) throw ArgumentException("Upgraded add-on must be unlocked.", name);
        if (LegacyEconomy)
            throw ArgumentException("Historical Burger rules cannot contain upgraded add-on tiers.", name);
    }
    RequireRange(BaseOrderScoreUnits, 1, SharedRunScoringPolicy::MaximumBaseOrderScoreUnits, "baseOrderScoreUnits");
    RequireRange(TimeoutDebtUnits, 0, 100, "timeoutDebtUnits");
    // This must come before the next check, which reads the list. The old economy gets nine
    // prices, the new one twelve.
    if (!SalePrices)
        SalePrices = LegacyEconomy ? BurgerSalePrices::PreRebalanceDefaults() : BurgerSalePrices::ProductionDefaults();
    // The new economy may also have a list of nine prices. BurgerPrice then charges the plain
    // price for upgraded toppings.
    if (LegacyEconomy && !SalePrices->IsLegacy())
        throw ArgumentException("Historical Burger rules require the original nine-price encoding.", "salePrices");
    Platform::RequireDefined(RunPurpose, "runPurpose");
    for (const auto& recipe : ScriptedOrders)
        if (!IsRecipeAvailable(recipe))
            throw ArgumentException("Scripted recipe requires unowned equipment.", "scriptedOrders");
}

std::optional<ConservedTripletArrivalSequence> BurgerLoadout::ArrivalWaves() const {
    if (ArrivalMode == BurgerArrivalMode::LegacyFixed) return std::nullopt;
    return ConservedTripletArrivalSequence(
        ArrivalWave::OfMeanInterval(ArrivalInterval), ArrivalMode == BurgerArrivalMode::RandomSizedWave);
}

std::string BurgerLoadout::Canonical() const {
    using Platform::ToText;
    // Without scripted orders the last of the eight fields is empty, so the text of the default
    // settings begins with "1|0|False|False|False|7000|15000|".
    std::vector<std::string> orders;
    for (const auto& recipe : ScriptedOrders) orders.push_back(recipe.Text());
    auto text = Fields({ToText(CookingSlots), ToText(ShelfTier), Flag(FastFryer), Flag(UpgradedBun),
        Flag(UpgradedFries), ToText(ArrivalInterval), ToText(Patience), Platform::Join(orders, ",")});

    // The lists are compared by value, so passing the default prices explicitly gives the same
    // text as passing none.
    const bool hasDefaultPrices = *SalePrices ==
        (LegacyEconomy ? BurgerSalePrices::PreRebalanceDefaults() : BurgerSalePrices::ProductionDefaults());
    // Recorded runs contain a hash of this text. The oldest ones are previews, which earn nothing (`Production` is
    // false) and have all ingredients. They were recorded with a shorter text.
    const bool hasAllIngredients = AvailableAddons == BurgerAddons::All() && PotatoBunUnlocked;
    // These are not the defaults of BurgerLoadoutFields, which are 14 and 18.
    const bool hasOldestScoring = BaseOrderScoreUnits == 15 && TimeoutDebtUnits == 24;
    // The short text leaves these settings out, so each must be tested here, or two different
    // setups would get the same text. Topping tiers need no test, because the constructor refuses
    // them in the old economy.
    const bool isOldPreview = LegacyEconomy && !Production && hasAllIngredients && hasOldestScoring &&
        ConfigurationIdentity.empty() && hasDefaultPrices && RunPurpose == BurgerRunPurpose::Gameplay;
    if (!isOldPreview) {
        text += "|" +
            Fields({"owned.v1", ToText(AvailableAddons.Bits()), Flag(PotatoBunUnlocked), Flag(Production),
                ToText(BaseOrderScoreUnits), ToText(TimeoutDebtUnits), ConfigurationIdentity});
        // This part and the ones below appear only under their conditions, so setups without them
        // keep their text. A new setting should be added in the same way.
        if (!hasDefaultPrices) text += "|" + SalePrices->Canonical();
        if (!LegacyEconomy) text += "|economy=truck2-burger.economy.v2";
        if (AddonTiers != BurgerAddonTiers{})
            text += "|" +
                Fields(
                    {"addon-tiers", ToText(AddonTiers.Cheese), ToText(AddonTiers.Lettuce), ToText(AddonTiers.Tomato)});
        if (RunPurpose != BurgerRunPurpose::Gameplay) text += "|purpose=" + Platform::EnumName(RunPurpose);
    }
    // Old previews get this tag too if their customers come in waves.
    return text + ArrivalTag(ArrivalMode);
}

}  // namespace Pelmora::Truck2::Domain
