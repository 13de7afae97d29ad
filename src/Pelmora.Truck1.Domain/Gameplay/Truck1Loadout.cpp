/*
 * Checks the settings of a run and derives prices, revenue, arrival waves and the text that
 * identifies the run from them. The constructor tests the plain fields and fills in the chance of
 * a soft serve if none was given, so the code that runs later can read that optional without a
 * test. Revenue combines the tiers in the menus with the price table. The identifying text is
 * built from the same fields and prices, and many of its entries appear only if a setting differs
 * from the oldest rules.
 */
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Loadout.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"
#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Gameplay/IndexedId.h"
#include "Pelmora.Core.Domain/Gameplay/SharedRunScoringPolicy.h"
#include "Pelmora.Core.Domain/Random/TieredOrderProbability.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Truck1::Domain {

using namespace Core::Domain;
using Platform::ArgumentException;
using Platform::RequireAtLeast;
using Platform::RequireRange;

namespace {

// Lets the calls below say whether the first id is required, instead of passing a bare true or
// false.
constexpr bool NeedsFirst = true;

// Throws if the menu contains an unknown id or tier. For example, the family "main" with a count of 4 has the ids
// "main0" to "main3". If `needsFirst`, "main0" must be in the menu.
void CheckMenu(const Truck1Menu& menu, std::string_view family, std::int32_t count, bool needsFirst) {
    // The exceptions name the plural: the family "main" is reported as "mains".
    const std::string parameter = std::string(family) + "s";
    for (const auto& [id, tier] : menu)
        if (!IndexedId::Parse(id, family, count) || tier < 0 || tier > 1)
            throw ArgumentException("Invalid loadout entry: " + id, parameter);
    // An empty menu passes the loop above, so this test alone rejects it. Sides and addons may be
    // empty.
    if (needsFirst && !menu.contains(IndexedId::Make(family, 0)))
        throw ArgumentException("What the truck began with must remain available.", parameter);
}

// Lists the ids of a menu with a value for each, such as "main0:1,main2:0,".
template <class Value>
std::string List(const Truck1Menu& menu, Value&& valueOf) {
    // The map iterates in the order of its ids, so the text does not depend on the order in which
    // parts were added.
    std::string text;
    for (const auto& [id, tier] : menu) text += id + ":" + std::to_string(valueOf(tier)) + ",";
    return text;
}

}  // namespace

OrderElementSalePriceTable Truck1LoadoutFields::ProductionPrices() {
    // Each row holds a family, a tier and a price: a "main" costs 1 coin at tier 0 and 2 at tier
    // 1. The table is built on the first call, and callers get a copy.
    static const OrderElementSalePriceTable prices(
        {{"bowl", 0, 0}, {"bowl", 1, 1}, {"main", 0, 1}, {"main", 1, 2}, {"side", 0, 1}, {"addon", 0, 1},
            {"softserve", 0, 1}, {"softserve", 1, 2}},
        99);
    return prices;
}

// The fields are moved into the base first, so each check below reads the members of this object
// and not the parameter.
Truck1Loadout::Truck1Loadout(Truck1LoadoutFields fields) : Truck1LoadoutFields(std::move(fields)) {
    CheckMenu(Bowls, "bowl", 2, NeedsFirst);
    CheckMenu(Mains, "main", 4, NeedsFirst);
    CheckMenu(Sides, "side", 3, !NeedsFirst);
    CheckMenu(Addons, "addon", 2, !NeedsFirst);
    CheckMenu(Softserves, "softserve", 3, NeedsFirst);
    RequireRange(ConeUpgrade, 0, 1, "coneUpgrade");
    RequireRange(ConeMakerCount, 1, 2, "coneMakerCount");
    // SmallDishOrderTier() relies on this rule: it takes upgraded cone makers to mean two of them.
    if (ConeMakersUpgraded && ConeMakerCount == 1)
        throw ArgumentException("Cone-maker upgrades require ownership of both cone makers.", "coneMakersUpgraded");
    RequireAtLeast(CustomerPatienceMilliseconds, 1, "customerPatienceMilliseconds");
    // A customer must not overtake the previous one.
    const auto shortest = CustomerArrivalTimeline::MinimumStartIntervalToPreserveArrivalOrder(
        CustomerArrivalTimeline::BaseWalkMilliseconds);
    RequireAtLeast(ArrivalIntervalMilliseconds, shortest, "arrivalIntervalMilliseconds");
    // Gaps within a wave can be shorter than the mean interval, so a valid mean is not enough: the
    // shortest gap must keep the customers in order too.
    if (ArrivalWaves())
        RequireAtLeast(ArrivalWave::OfMeanInterval(ArrivalIntervalMilliseconds).ShortMinimumMilliseconds, shortest,
            "arrivalIntervalMilliseconds");
    constexpr std::int32_t FirstTier = 0;
    // How many of 1000 customers order soft serve: with one cone maker, with two, and with two upgraded ones.
    static const TieredOrderProbability softservePermille(FirstTier, {500, 700, 800});
    // A chance that was given is kept. Otherwise the tier's number selects an entry, so the enum
    // must keep the order of the list: two cone makers without the upgrade are tier 1, which gives
    // 700.
    if (!SoftserveOrderPermille)
        SoftserveOrderPermille = softservePermille.ForTier(static_cast<std::int32_t>(SmallDishOrderTier()));
    RequireRange(*SoftserveOrderPermille, 0, 1000, "softserveOrderPermille");
    RequireRange(CompletedOrderBaseScoreUnits, 1, SharedRunScoringPolicy::MaximumBaseOrderScoreUnits,
        "completedOrderBaseScoreUnits");
    RequireRange(TimeoutScoreDebtUnits, 0, 100, "timeoutScoreDebtUnits");
}

Truck1SmallDishOrderTier Truck1Loadout::SmallDishOrderTier() const {
    using enum Truck1SmallDishOrderTier;
    // The upgrade is tested first because upgraded cone makers also come with a count of 2.
    return ConeMakersUpgraded ? UpgradedConeMakers : ConeMakerCount == 2 ? TwoConeMakers : OneConeMaker;
}

// Prices depend on the tiers of the owned parts, not on their ids. With the production prices, a
// bowl at tier 1, two scoops at tier 0, one scoop at tier 1 and a side bring 1 + 1 + 1 + 2 + 1 = 6
// coins. A part that is not in the menu makes at() throw.
std::int32_t Truck1Loadout::RecipeRevenue(const Truck1Recipe& recipe) const {
    auto coins = Prices.Price("bowl", Bowls.at(recipe.BowlId));
    for (const auto& scoop : recipe.Scoops) coins += Prices.Price("main", Mains.at(scoop));
    if (!recipe.SideId.empty()) coins += Prices.Price("side", Sides.at(recipe.SideId));
    for (const auto& addon : recipe.Addons) coins += Prices.Price("addon", Addons.at(addon));
    return coins;
}

std::optional<ConservedTripletArrivalSequence> Truck1Loadout::ArrivalWaves() const {
    if (ArrivalTimingMode == Truck1ArrivalTimingMode::FixedInterval) return std::nullopt;
    return ConservedTripletArrivalSequence(ArrivalWave::OfMeanInterval(ArrivalIntervalMilliseconds),
        ArrivalTimingMode == Truck1ArrivalTimingMode::RandomSizedWave);
}

// Recorded runs are identified by the hash of this text: never change its names or order. New settings must not change
// the text of older runs.
std::string Truck1Loadout::Canonical() const {
    const auto priceOf = [&](std::string_view family) {
        // The inner function runs after priceOf() has returned, so it must hold its own copy of
        // `family`.
        return [this, family](std::int32_t tier) { return Prices.Price(family, tier); };
    };
    const auto tierOf = [](std::int32_t tier) { return tier; };
    const auto bowlPrices = List(Bowls, priceOf("bowl")), bowlTiers = List(Bowls, tierOf);
    // All soft serves have the same price, which follows from the cone's tier. The tiers in their
    // menu are therefore ignored here.
    EventData text("bowls", bowlPrices, "mains", List(Mains, priceOf("main")), "sides", List(Sides, priceOf("side")),
        "addons", List(Addons, priceOf("addon")), "softserves",
        List(Softserves, [&](std::int32_t) { return SoftserveRevenue(); }), "main-tiers", List(Mains, tierOf));
    // With the production prices, a bowl costs as many coins as its tier, so both lists are equal
    // and the entry is left out. Other bowl prices would hide the tiers, so they are then written
    // separately.
    if (bowlTiers != bowlPrices) text.Add("bowl-tiers", bowlTiers);
    text.Add("makers", ConeMakerCount, "maker-upgrade", ConeMakersUpgraded, "small-dish-tier",
        Platform::EnumName(SmallDishOrderTier()), "cone-tier", ConeUpgrade, "softserve-permille",
        *SoftserveOrderPermille, "patience", CustomerPatienceMilliseconds, "arrival", ArrivalIntervalMilliseconds);
    if (ArrivalTimingMode != Truck1ArrivalTimingMode::FixedInterval) {
        const auto wave = ArrivalWave::OfMeanInterval(ArrivalIntervalMilliseconds);
        text.Add("arrival-model",
            ArrivalTimingMode == Truck1ArrivalTimingMode::RandomSizedWave
                ? ConservedTripletArrivalSequence::RandomSizedPolicyVersion
                : ConservedTripletArrivalSequence::PolicyVersion,
            "arrival-wave-short-min-ms", wave.ShortMinimumMilliseconds, "arrival-wave-short-max-ms",
            wave.ShortMaximumMilliseconds, "arrival-wave-budget-ms", wave.BudgetMilliseconds);
    }
    const bool hasSeparateStreams = OrderRandomMode == Truck1OrderRandomMode::IndependentModulo;
    // If both flags are true, the text has the entry "order-random" but no "run-end". If both are
    // false, it has neither.
    const bool countsOnlyWaiting = RunEndAccountingMode == Truck1RunEndAccountingMode::WaitingActiveOnly;
    if (hasSeparateStreams) text.Add("order-random", "independent-modulo.v1");
    // Usually the rules for the orders and for the end of a run are both new or both old. Only if not, the text that
    // identifies the run needs the entry "run-end".
    if (hasSeparateStreams != countsOnlyWaiting)
        text.Add("run-end", countsOnlyWaiting ? "waiting-active.v1" : "legacy-walking-and-waiting.v1");
    // With a source, both scores are written whatever their values. Without one, only scores that
    // differ from the oldest values are.
    if (!ProductionScoringSource.empty()) {
        text.Add("production-scoring", "manual-human-balance.v1", "production-scoring-source", ProductionScoringSource,
            "production-base-order-score-units", CompletedOrderBaseScoreUnits, "production-timeout-score-debt-units",
            TimeoutScoreDebtUnits);
    } else {
        // A missing entry stands for these values. They must stay as they are even if the defaults
        // in the header change, or the text of older runs would change.
        constexpr std::int32_t OldestBaseUnits = 15, OldestTimeoutUnits = 24;
        // The name contains a semicolon, so one call adds a marker and an entry: a score of 20
        // gives "truck1-score-candidate.v1;base-order-units=20".
        if (CompletedOrderBaseScoreUnits != OldestBaseUnits)
            text.Add("truck1-score-candidate.v1;base-order-units", CompletedOrderBaseScoreUnits);
        if (TimeoutScoreDebtUnits != OldestTimeoutUnits)
            text.Add("truck1-timeout-debt-candidate.v1;timeout-debt-units", TimeoutScoreDebtUnits);
    }
    if (ProductLossDebtMode == Core::Domain::ProductLossDebtMode::TimeoutOnly)
        text.Add("product-loss-debt", "timeout-only.v1");
    return "truck1-loadout.v7;" + text.Text();
}

}  // namespace Pelmora::Truck1::Domain
