/*
 * Checks playtest balances and turns one into a run fixture. A band holds timing, bonuses and
 * arrival limits; a scenario joins it with a level, a loadout and the hashes that show its origin.
 * The constructors refuse incomplete values, so CreateFixture can use them without further checks.
 * It works out the interval model and its limits from the name of the arrival model, then leaves
 * the rest to Truck0LevelSetup.
 */
#include "Pelmora.Research/Truck0/Truck0RepresentativePlaytestScenario.h"

#include "Pelmora.Truck0.Application/Configuration/Truck0LevelSetup.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

using namespace Truck0::Application;
using namespace Truck0::Domain;
using Platform::ArgumentOutOfRangeException;

namespace {

void RequireText(const std::string& value, const char* message) {
    if (Platform::IsBlank(value)) throw Platform::ArgumentException(message);
}

}  // namespace

Truck0RepresentativePlaytestBand::Truck0RepresentativePlaytestBand(std::string bandId, std::int32_t levelStart,
    std::int32_t levelEnd, std::string arrivalModel, const Truck0ResolvedTimingProfile& timing,
    std::int64_t recipeComponentPatienceBonusMilliseconds, std::int64_t teaPatienceBonusMilliseconds,
    std::int64_t minimumIntervalMilliseconds, std::int64_t maximumIntervalMilliseconds)
    : BandId(std::move(bandId)), LevelStart(levelStart), LevelEnd(levelEnd), ArrivalModel(std::move(arrivalModel)),
      Timing(timing), RecipeComponentPatienceBonusMilliseconds(recipeComponentPatienceBonusMilliseconds),
      TeaPatienceBonusMilliseconds(teaPatienceBonusMilliseconds),
      MinimumIntervalMilliseconds(minimumIntervalMilliseconds),
      MaximumIntervalMilliseconds(maximumIntervalMilliseconds) {
    RequireText(BandId, "A band ID is required.");
    // A band is a range of levels with the same balance. Levels 1 to 5 have other balances, so bands begin at level 6.
    if (levelStart < 6 || levelEnd < levelStart || levelEnd > 99) throw ArgumentOutOfRangeException("levelStart");
    RequireText(ArrivalModel, "An arrival model is required.");
    // Zero is allowed and means that such orders bring no extra patience.
    Platform::RequireAtLeast(recipeComponentPatienceBonusMilliseconds, 0, "recipeComponentPatienceBonusMilliseconds");
    Platform::RequireAtLeast(teaPatienceBonusMilliseconds, 0, "teaPatienceBonusMilliseconds");
    // The limits are given together or not at all. The pairs 0 and 9000 or 6000 and 0 throw, while
    // two equal positive limits pass.
    const bool leftToTheModel = minimumIntervalMilliseconds == 0 && maximumIntervalMilliseconds == 0;
    if (!leftToTheModel &&
        (minimumIntervalMilliseconds <= 0 || maximumIntervalMilliseconds < minimumIntervalMilliseconds))
        throw ArgumentOutOfRangeException("minimumIntervalMilliseconds");
}

Truck0RepresentativePlaytestScenario::Truck0RepresentativePlaytestScenario(std::int32_t level,
    Truck0RepresentativePlaytestBand band, std::shared_ptr<const Truck0ShopGameplayLoadout> gameplayLoadout,
    std::string candidateFingerprint, std::string evidenceHash, std::string status, std::string playtestLabel)
    : Level(level), Band(std::move(band)), GameplayLoadout(std::move(gameplayLoadout)),
      CandidateFingerprint(std::move(candidateFingerprint)), EvidenceHash(std::move(evidenceHash)),
      Status(std::move(status)), PlaytestLabel(std::move(playtestLabel)) {
    // The level is checked on its own and not compared with the band's range, so the caller must
    // pass a band that belongs to it.
    Platform::RequireRange(level, 1, 99, "level");
    // CreateFixture dereferences the loadout, so null must be refused here.
    if (!GameplayLoadout) throw Platform::ArgumentNullException("gameplayLoadout");
    RequireText(CandidateFingerprint, "A candidate fingerprint is required.");
    RequireText(EvidenceHash, "An evidence hash is required.");
    // PlaytestLabel is the one text that may stay empty; Truck0RepresentativePlaytestManifest
    // passes no label.
    RequireText(Status, "A configuration status is required.");
}

BaseRamenRunFixture Truck0RepresentativePlaytestScenario::CreateFixture() const {
    using enum BaseRamenArrivalIntervalModel;
    // Two names stand for uniform intervals, and every other name leads to Erlang intervals. The
    // names must match those in the manifests exactly. This flag also picks the name passed to
    // setup.CreateFixture below.
    const bool usesRuntimeModel = Band.ArrivalModel == "integer-uniform-inclusive";
    const bool isUniform = usesRuntimeModel || Band.ArrivalModel == "uniform-5s-10s";
    // A uniform band's own limit comes first and 5000 is the fallback: a band with 5500 gives
    // 5500, one with 0 gives 5000. The Erlang model ignores the band's limits and takes those of
    // its timing profile.
    const auto minimum = !isUniform            ? Band.Timing.ShortestIntervalMilliseconds()
        : Band.MinimumIntervalMilliseconds > 0 ? Band.MinimumIntervalMilliseconds
                                               : 5000;
    // Follows the same choice as the minimum. Since the band's constructor refuses a single zero,
    // a band's own limit is never paired with a fallback.
    const auto maximum = !isUniform            ? Band.Timing.LongestIntervalMilliseconds()
        : Band.MaximumIntervalMilliseconds > 0 ? Band.MaximumIntervalMilliseconds
                                               : 10'000;
    const Truck0LevelSetup setup{
        .Level = Level,
        .Timing = Band.Timing,
        .IntervalModel = isUniform ? IntegerUniformInclusive : IntegerErlang,
        .MinimumIntervalMilliseconds = minimum,
        .MaximumIntervalMilliseconds = maximum,
        .RecipeComponentPatienceBonusMilliseconds = Band.RecipeComponentPatienceBonusMilliseconds,
        .TeaPatienceBonusMilliseconds = Band.TeaPatienceBonusMilliseconds,
    };
    // These balances were studied with the older tea machine, which was slower.
    return setup.CreateFixture(
        *GameplayLoadout, usesRuntimeModel ? "runtime-balance" : "ownership-journey", Truck0TeaTiming::PreD190);
}

}  // namespace Pelmora::Research
