/*
 * Turns one set of balance numbers into a run fixture that can be played. The constructor refuses
 * values outside fixed ranges, so the later methods calculate with them unchecked.
 * CaptureCanonical writes the values as text and Fingerprint hashes that text. Both CreateFixture
 * overloads get their customers from CreateArrivals: one brings a small fixed recipe set, the
 * other takes stations, recipes, tea cups and modifiers from a loadout.
 */
#include "Pelmora.Truck0.Application/Simulation/Truck0EarlyBalanceCandidate.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Gameplay/RunProtocol.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck0::Application {

namespace {

constexpr std::int64_t ReactionMilliseconds = 250, WalkingOutMilliseconds = 250, RefillDelayMilliseconds = 100;

}  // namespace

Truck0EarlyBalanceCandidate::Truck0EarlyBalanceCandidate(std::string candidateId, std::int32_t level,
    std::int32_t noodleStationCount, std::int64_t mainArrivalMeanMilliseconds, std::int64_t patienceMilliseconds,
    std::int32_t timeoutPenalty)
    : CandidateId(std::move(candidateId)), Level(level), NoodleStationCount(noodleStationCount),
      MainArrivalMeanMilliseconds(mainArrivalMeanMilliseconds), PatienceMilliseconds(patienceMilliseconds),
      TimeoutPenalty(timeoutPenalty) {
    const auto require = [](std::int64_t value, std::int64_t minimum, std::int64_t maximum, const char* parameter) {
        if (value < minimum || value > maximum) throw Platform::ArgumentOutOfRangeException(parameter);
    };
    if (Platform::IsBlank(CandidateId)) throw Platform::ArgumentException("Candidate ID is required.", "candidateId");
    require(Level, 1, 5, "level");
    require(NoodleStationCount, 1, 2, "noodleStationCount");
    // Both numbers can be in range and still not fit: level 5 with one station passes the two
    // checks above and fails here.
    if (NoodleStationCount != (Level == 5 ? 2 : 1))
        throw Platform::ArgumentException("Lv.1-4 require one noodle station and Lv.5 requires two.");
    require(MainArrivalMeanMilliseconds, 4000, 20'000, "mainArrivalMeanMilliseconds");
    require(PatienceMilliseconds, 8000, 60'000, "patienceMilliseconds");
    require(TimeoutPenalty, 1, 100, "timeoutPenalty");
}

std::string Truck0EarlyBalanceCandidate::CaptureCanonical() const {
    // This text is what Fingerprint hashes, so changing a key or a value changes the fingerprint.
    // The tea, cup and bowl entries are literals that repeat what CreateFixture uses without a
    // loadout (300, one cup, bowl0), so the two must change together.
    return Core::Domain::EventData("candidate", CandidateId, "status", "candidate-not-approved", "level", Level,
        "stations", NoodleStationCount, "arrival-main-ms", MainArrivalMeanMilliseconds, "patience-ms", PatienceMilliseconds,
        "timeout-penalty", TimeoutPenalty, "walking-in-ms", WalkingInMilliseconds, "tea-permille", 300, "tea-cups", 1,
        "bowl", "bowl0", "side", "", "addons", "");
}

std::string Truck0EarlyBalanceCandidate::Fingerprint() const {
    return Platform::Sha256Hex(CaptureCanonical());
}

Domain::BaseRamenDynamicArrivalFixture Truck0EarlyBalanceCandidate::CreateArrivals(std::int64_t firstArrivalAtMs,
    const Truck0ShopGameplayModifiers& modifiers, const Domain::Truck0RecipeLoadoutFixture& recipes) const {
    // Zero is accepted, but an arrival at the very end of the run is not.
    if (firstArrivalAtMs < 0 || firstArrivalAtMs >= Core::Domain::RunProtocol::DurationMilliseconds)
        throw Platform::ArgumentOutOfRangeException("firstArrivalAtMs");
    const auto mean = MainArrivalMeanMilliseconds;
    const auto adjust = [&](std::int64_t interval) { return modifiers.ApplyToArrivalIntervalMilliseconds(interval); };
    // The intervals follow from the mean: 10,000 gives a minimum of 5000, a maximum of 20,000, and
    // means of 12,000, 10,000 and 8000 for warmup, main and finale. A mean of 20,000 would double
    // to 40,000, so its maximum is held at 30,000. The modifiers apply after that cap. Multiplying
    // before dividing keeps the rounding loss small.
    return Domain::BaseRamenDynamicArrivalFixture({firstArrivalAtMs, WalkingInMilliseconds, RefillDelayMilliseconds,
        modifiers.ApplyToPatienceMilliseconds(PatienceMilliseconds),
        recipes.CalculateRevenue(Domain::Truck0RamenRecipeFixture::CreateBasic()),
        Domain::BaseRamenArrivalIntervalModel::IntegerErlang, 3, adjust(mean / 2),
        adjust(std::min<std::int64_t>(30'000, 2 * mean)), adjust(mean * 6 / 5), adjust(mean), adjust(mean * 4 / 5)});
}

Domain::BaseRamenRunFixture Truck0EarlyBalanceCandidate::CreateFixture(
    std::int64_t firstArrivalAtMs, const Truck0ShopGameplayModifiers& gameplayModifiers) const {
    using Items = std::vector<Domain::Truck0PricedItemFixture>;
    const auto recipes =
        std::make_shared<const Domain::Truck0RecipeLoadoutFixture>(3, 1, Items{{"bowl0", 1}}, Items{}, Items{});
    return {"fixture." + CandidateId, TimeoutPenalty, ReactionMilliseconds, WalkingOutMilliseconds, NoodleStationCount,
        CreateArrivals(firstArrivalAtMs, gameplayModifiers, *recipes), recipes,
        Domain::BaseRamenTeaFixture::CreatePreD190ForReplay(1), Domain::BaseRamenDynamicOrderFixture(300, 2)};
}

Domain::BaseRamenRunFixture Truck0EarlyBalanceCandidate::CreateFixture(
    std::int64_t firstArrivalAtMs, const Truck0ShopGameplayLoadout& loadout) const {
    // The start of the loadout's fingerprint keeps runs of one candidate with different purchases
    // apart by id. The two zeros mean no patience bonus for recipe components or tea.
    return {"fixture." + CandidateId + ".owned-" + loadout.Fingerprint.substr(0, 16), TimeoutPenalty,
        ReactionMilliseconds, WalkingOutMilliseconds, loadout.NoodleStationCount,
        CreateArrivals(firstArrivalAtMs, loadout.GameplayModifiers, *loadout.RecipeLoadout), loadout.RecipeLoadout,
        Domain::BaseRamenTeaFixture::CreatePreD190ForReplay(loadout.TeaCupCount),
        loadout.CreateDynamicOrderFixture(0, 0)};
}

}  // namespace Pelmora::Truck0::Application
