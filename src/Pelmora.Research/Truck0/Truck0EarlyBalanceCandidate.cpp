/*
 * Checks a small set of balance figures for an early level and turns them into run fixtures. The
 * figures come from the resolved level table or straight from the caller, and either way they pass
 * the constructor's checks. Both CreateFixture overloads get their customers from CreateArrivals,
 * which applies the shop modifiers to the intervals and the patience. The overloads differ in
 * where stations, recipes and tea come from: the candidate and local constants, or a loadout.
 * CaptureCanonical writes the figures as text, and Fingerprint hashes that text.
 */
#include "Pelmora.Research/Truck0/Truck0EarlyBalanceCandidate.h"

#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"
#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Gameplay/RunProtocol.h"
#include "Pelmora.Research/Truck0/Truck0ResolvedLevelTable.h"
#include "Pelmora.Truck0.Application/Configuration/Truck0ResolvedTimingProfile.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

using namespace Truck0::Application;
using namespace Truck0::Domain;
using Core::Domain::CustomerArrivalTimeline;
using Platform::RequireRange;

Truck0EarlyBalanceCandidate::Truck0EarlyBalanceCandidate(std::string candidateId, std::int32_t level,
    std::int32_t noodleStationCount, std::int64_t mainArrivalMeanMilliseconds, std::int64_t patienceMilliseconds,
    std::int32_t timeoutPenalty)
    : CandidateId(std::move(candidateId)), Level(level), NoodleStationCount(noodleStationCount),
      MainArrivalMeanMilliseconds(mainArrivalMeanMilliseconds), PatienceMilliseconds(patienceMilliseconds),
      TimeoutPenalty(timeoutPenalty) {
    // The checks read the members, because the parameter candidateId has already been moved from
    // when the body runs.
    if (Platform::IsBlank(CandidateId)) throw Platform::ArgumentException("Candidate ID is required.", "candidateId");
    RequireRange(Level, 1, 5, "level");
    RequireRange(NoodleStationCount, 1, 2, "noodleStationCount");
    // The station count follows from the level. Two stations at level 4 pass the range check above
    // but throw here.
    if (NoodleStationCount != (Level == 5 ? 2 : 1))
        throw Platform::ArgumentException("Lv.1-4 require one noodle station and Lv.5 requires two.");
    RequireRange(MainArrivalMeanMilliseconds, 4000, 20'000, "mainArrivalMeanMilliseconds");
    RequireRange(PatienceMilliseconds, 8000, 60'000, "patienceMilliseconds");
    RequireRange(TimeoutPenalty, 1, 100, "timeoutPenalty");
}

Truck0EarlyBalanceCandidate Truck0EarlyBalanceCandidate::OfLevel(std::int32_t level) {
    using Platform::ToText;
    // The ID spells out the tuned figures, so a changed table row also changes the ID. At level 3,
    // a mean of 9000, a patience of 20000 and a penalty of 5 would end the ID in
    // "level-3.a9000.p20000.d5".
    const auto row = Truck0ResolvedLevelTable::CreateCandidateRow(level);
    return {"candidate.truck0.early-v1.level-" + ToText(level) + ".a" + ToText(row.MainArrivalMeanMilliseconds) + ".p" +
            ToText(row.PatienceMilliseconds) + ".d" + ToText(row.TimeoutPenalty),
        level, row.NoodleStationCount, row.MainArrivalMeanMilliseconds, row.PatienceMilliseconds, row.TimeoutPenalty};
}

std::string Truck0EarlyBalanceCandidate::CaptureCanonical() const {
    // Names and values alternate, and their order is part of the hashed text, so renaming or
    // moving an entry changes the fingerprint. The tea and bowl entries are literals that mirror
    // the constants in the first CreateFixture; change both places together, or the fingerprint
    // stops describing that fixture.
    return Core::Domain::EventData("candidate", CandidateId, "status", "candidate-not-approved", "level", Level,
        "stations", NoodleStationCount, "arrival-main-ms", MainArrivalMeanMilliseconds, "patience-ms",
        PatienceMilliseconds, "timeout-penalty", TimeoutPenalty, "walking-in-ms",
        CustomerArrivalTimeline::BaseWalkMilliseconds, "tea-permille", 300, "tea-cups", 1, "bowl", "bowl0", "side", "",
        "addons", "");
}

std::string Truck0EarlyBalanceCandidate::Fingerprint() const {
    return Platform::Sha256Hex(CaptureCanonical());
}

BaseRamenDynamicArrivalFixture Truck0EarlyBalanceCandidate::CreateArrivals(std::int64_t firstArrivalAtMs,
    const Truck0ShopGameplayModifiers& modifiers, const Truck0RecipeLoadoutFixture& recipes) const {
    // The first customer must come before the run ends, so a time equal to DurationMilliseconds is
    // refused.
    RequireRange(firstArrivalAtMs, 0, Core::Domain::RunProtocol::DurationMilliseconds - 1, "firstArrivalAtMs");
    // The profile is built from the unmodified mean, and `adjust` then changes each interval taken
    // from it once. Passing an already adjusted mean here would apply the modifiers twice.
    const auto timing =
        Truck0ResolvedTimingProfile::AroundMean(MainArrivalMeanMilliseconds, PatienceMilliseconds, TimeoutPenalty);
    const auto adjust = [&](std::int64_t interval) { return modifiers.ApplyToArrivalIntervalMilliseconds(interval); };
    return BaseRamenDynamicArrivalFixture({
        .FirstArrivalAtMs = firstArrivalAtMs,
        .WalkingInMilliseconds = CustomerArrivalTimeline::BaseWalkMilliseconds,
        .RefillDelayMilliseconds = BaseRamenRunFixture::UsualRefillDelayMilliseconds,
        .PatienceMilliseconds = modifiers.ApplyToPatienceMilliseconds(PatienceMilliseconds),
        .DemandRevenueCoins = recipes.CalculateRevenue(Truck0RamenRecipeFixture::CreateBasic()),
        .ErlangShape = 3,
        .MinimumIntervalMilliseconds = adjust(timing.ShortestIntervalMilliseconds()),
        .MaximumIntervalMilliseconds = adjust(timing.LongestIntervalMilliseconds()),
        .WarmupMeanIntervalMilliseconds = adjust(timing.WarmupMeanIntervalMilliseconds),
        .MainMeanIntervalMilliseconds = adjust(timing.MainMeanIntervalMilliseconds),
        .FinaleMeanIntervalMilliseconds = adjust(timing.FinaleMeanIntervalMilliseconds),
    });
}

BaseRamenRunFixture Truck0EarlyBalanceCandidate::CreateFixture(
    std::int64_t firstArrivalAtMs, const Truck0ShopGameplayModifiers& gameplayModifiers) const {
    using Items = std::vector<Truck0PricedItemFixture>;
    constexpr std::int32_t NoodlesPrice = 3, BrothPrice = 1, TeaPrice = 2, TeaPermille = 300, TeaCups = 1;
    // The same recipes object gives CreateArrivals its demand revenue and goes into the fixture,
    // so both work with the same prices.
    const auto recipes = std::make_shared<const Truck0RecipeLoadoutFixture>(
        NoodlesPrice, BrothPrice, Items{{"bowl0", 1}}, Items{}, Items{});
    return {"fixture." + CandidateId, TimeoutPenalty, BaseRamenRunFixture::UsualReactionMilliseconds,
        BaseRamenRunFixture::UsualWalkingOutMilliseconds, NoodleStationCount,
        CreateArrivals(firstArrivalAtMs, gameplayModifiers, *recipes), recipes,
        // These balances keep the slower tea machine of an older game version.
        BaseRamenTeaFixture::CreatePreD190ForReplay(TeaCups), BaseRamenDynamicOrderFixture(TeaPermille, TeaPrice)};
}

BaseRamenRunFixture Truck0EarlyBalanceCandidate::CreateFixture(
    std::int64_t firstArrivalAtMs, const Truck0ShopGameplayLoadout& loadout) const {
    // Part of the loadout's fingerprint goes into the ID, which tells apart runs of one candidate
    // with different equipment. The station count is the loadout's, not the candidate's, so a
    // level 1 candidate can run with two stations here.
    return {"fixture." + CandidateId + ".owned-" + loadout.Fingerprint.substr(0, 16), TimeoutPenalty,
        BaseRamenRunFixture::UsualReactionMilliseconds, BaseRamenRunFixture::UsualWalkingOutMilliseconds,
        loadout.NoodleStationCount, CreateArrivals(firstArrivalAtMs, loadout.GameplayModifiers, *loadout.RecipeLoadout),
        loadout.RecipeLoadout, BaseRamenTeaFixture::CreatePreD190ForReplay(loadout.TeaCupCount),
        loadout.CreateDynamicOrderFixture(0, 0)};
}

}  // namespace Pelmora::Research
