/*
 * Checks the values of one level and turns them into the setup of a simulated run. The constructor
 * rejects bad values, so the other methods use the fields without testing them again. The three
 * CreateRepresentativeSimulationFixture functions form a chain: the first adds an id, the second
 * makes a timing from the row, and the third builds the setup. CaptureCanonical writes the same
 * fields as text, from which Truck0ResolvedLevelTable computes its fingerprint.
 */
#include "Pelmora.Research/Truck0/Truck0ResolvedLevelRow.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

using namespace Truck0::Application;
using namespace Truck0::Domain;
using Recipe = Truck0RamenRecipeFixture;
using RunFixture = BaseRamenRunFixture;
using Platform::RequireRange;

namespace {

// Returns the ids unchanged and in the same order. An empty list is valid: nothing is unlocked
// yet.
std::vector<std::string> RequireItems(
    std::vector<std::string> ids, bool (*isKnown)(std::string_view), const char* parameter) {
    // The search stops before the current id, so it finds an equal id only if one came earlier.
    // For side0, side1, side0, the third search finds the first entry, and the list is rejected.
    for (auto id = ids.begin(); id != ids.end(); ++id)
        if (!isKnown(*id) || std::find(ids.begin(), id, *id) != id)
            throw Platform::ArgumentException("Unlocked item IDs must be known and unique.", parameter);
    return ids;
}

}  // namespace

// RequireRange returns the value it has checked, so a bad value throws before the row exists. Both
// limits are allowed: level 99 and 4 stations are valid. The fields are public, and changing them
// later repeats none of these checks.
Truck0ResolvedLevelRow::Truck0ResolvedLevelRow(std::int32_t level, std::int32_t noodleStationCount,
    std::int32_t teaCupCount, std::int32_t teaPermille, std::int64_t mainArrivalMeanMilliseconds,
    std::int64_t walkingInMilliseconds, std::int64_t patienceMilliseconds, std::int32_t timeoutPenalty,
    std::int32_t bowl0Tier, std::optional<std::int32_t> bowl1Tier, std::vector<std::string> unlockedSideIds,
    std::vector<std::string> unlockedAddonIds)
    : Level(RequireRange(level, 1, 99, "Level")),
      NoodleStationCount(RequireRange(noodleStationCount, 1, 4, "NoodleStationCount")),
      TeaCupCount(RequireRange(teaCupCount, 1, 3, "TeaCupCount")),
      TeaPermille(RequireRange(teaPermille, 0, 1000, "TeaPermille")),
      MainArrivalMeanMilliseconds(
          RequireRange(mainArrivalMeanMilliseconds, 500, 60'000, "MainArrivalMeanMilliseconds")),
      WalkingInMilliseconds(RequireRange(walkingInMilliseconds, 0, 60'000, "WalkingInMilliseconds")),
      PatienceMilliseconds(RequireRange(patienceMilliseconds, 1000, 120'000, "PatienceMilliseconds")),
      TimeoutPenalty(RequireRange(timeoutPenalty, 0, 100, "TimeoutPenalty")),
      Bowl0Tier(RequireRange(bowl0Tier, 0, 2, "Bowl0Tier")), Bowl1Tier(bowl1Tier),
      UnlockedSideIds(RequireItems(std::move(unlockedSideIds), Recipe::IsKnownSideId, "UnlockedSideIds")),
      UnlockedAddonIds(RequireItems(std::move(unlockedAddonIds), Recipe::IsKnownAddonId, "UnlockedAddonIds")) {
    // No tier means that the bowl is locked, so there is nothing to check. Tier 0 is different:
    // the bowl is owned, at its lowest tier.
    if (Bowl1Tier) RequireRange(*Bowl1Tier, 0, 2, "Bowl1Tier");
}

// The names, their order and the number format all enter the table's hash. Changing any of them
// changes the fingerprint of every table, even if no level plays differently.
std::string Truck0ResolvedLevelRow::CaptureCanonical() const {
    return Core::Domain::EventData("level", Level, "stations", NoodleStationCount, "tea-cups", TeaCupCount,
        "tea-permille", TeaPermille, "arrival-main-ms", MainArrivalMeanMilliseconds, "walking-in-ms",
        WalkingInMilliseconds, "patience-ms", PatienceMilliseconds, "timeout-penalty", TimeoutPenalty, "bowl0-tier",
        Bowl0Tier, "bowl1-tier", Bowl1Tier ? std::to_string(*Bowl1Tier) : "locked", "sides",
        Platform::Join(UnlockedSideIds, ","), "addons", Platform::Join(UnlockedAddonIds, ","));
}

// Noodles, broth and bowl0 cost 3 + 1 + 1 = 5 coins together, the same number as
// DemandRevenueCoins in the simulation setup. Keep the two in step when changing a price.
std::shared_ptr<const Truck0RecipeLoadoutFixture> Truck0ResolvedLevelRow::CreateRepresentativeLoadout() const {
    using Items = std::vector<Truck0PricedItemFixture>;
    const auto atOneCoin = [](const std::vector<std::string>& ids) {
        Items items;
        for (const auto& id : ids) items.emplace_back(id, 1);
        return items;
    };
    constexpr std::int32_t NoodlesPrice = 3, BrothPrice = 1;
    Items bowls{{"bowl0", 1}};
    // What counts is whether the second bowl has a tier, not which one. Neither bowl's tier
    // changes a price here.
    if (Bowl1Tier) bowls.emplace_back("bowl1", 2);
    return std::make_shared<const Truck0RecipeLoadoutFixture>(
        NoodlesPrice, BrothPrice, bowls, atOneCoin(UnlockedSideIds), atOneCoin(UnlockedAddonIds));
}

RunFixture Truck0ResolvedLevelRow::CreateRepresentativeSimulationFixture() const {
    // Level 7, for example, becomes "fixture.truck0.resolved-candidate.level-7.v1".
    return CreateRepresentativeSimulationFixture(
        "fixture.truck0.resolved-candidate.level-" + std::to_string(Level) + ".v1");
}

RunFixture Truck0ResolvedLevelRow::CreateRepresentativeSimulationFixture(std::string fixtureId) const {
    // The row has a single arrival mean, while the setup needs one each for warm-up, main part and
    // finale. AroundMean derives the whole timing from that one value.
    return CreateRepresentativeSimulationFixture(std::move(fixtureId),
        Truck0ResolvedTimingProfile::AroundMean(MainArrivalMeanMilliseconds, PatienceMilliseconds, TimeoutPenalty));
}

// `timing` supplies the intervals, patience and penalty. The walking time still comes from the
// row, as do the stations, cups, share of tea and unlocked items.
RunFixture Truck0ResolvedLevelRow::CreateRepresentativeSimulationFixture(std::string fixtureId,
    const Truck0ResolvedTimingProfile& timing, std::int64_t recipeComponentPatienceBonusMilliseconds,
    std::int64_t teaPatienceBonusMilliseconds) const {
    // The first customer sets out at time 0. An Erlang distribution of shape 3 spreads the
    // intervals less than an exponential one: the standard deviation is about 58% of the mean
    // instead of 100%.
    const BaseRamenDynamicArrivalFixture arrivals({
        .FirstArrivalAtMs = 0,
        .WalkingInMilliseconds = WalkingInMilliseconds,
        .RefillDelayMilliseconds = RunFixture::UsualRefillDelayMilliseconds,
        .PatienceMilliseconds = timing.PatienceMilliseconds,
        .DemandRevenueCoins = 5,
        .ErlangShape = 3,
        .MinimumIntervalMilliseconds = timing.ShortestIntervalMilliseconds(),
        .MaximumIntervalMilliseconds = timing.LongestIntervalMilliseconds(),
        .WarmupMeanIntervalMilliseconds = timing.WarmupMeanIntervalMilliseconds,
        .MainMeanIntervalMilliseconds = timing.MainMeanIntervalMilliseconds,
        .FinaleMeanIntervalMilliseconds = timing.FinaleMeanIntervalMilliseconds,
    });
    constexpr std::int32_t TeaPrice = 2;
    // With the second bowl, 500 of 1000 ramen orders use it. Without it the value must be 0,
    // because the loadout then does not sell bowl1. A value of 0 also lets the simulated player
    // start a bowl before anyone orders.
    const auto bowl1Permille = Bowl1Tier ? 500 : 0;
    // The loadout and the orders use the same lists of sides and add-ons, so customers ask for
    // what this truck sells.
    return {std::move(fixtureId), timing.TimeoutPenalty, RunFixture::UsualReactionMilliseconds,
        RunFixture::UsualWalkingOutMilliseconds, NoodleStationCount, arrivals, CreateRepresentativeLoadout(),
        BaseRamenTeaFixture::CreatePreD190ForReplay(TeaCupCount),  // the slower tea machine of old recordings
        BaseRamenDynamicOrderFixture(TeaPermille, TeaPrice, bowl1Permille, UnlockedSideIds, UnlockedAddonIds,
            recipeComponentPatienceBonusMilliseconds, teaPatienceBonusMilliseconds)};
}

}  // namespace Pelmora::Research
