/*
 * Checks the balance values of one level and turns them into the fixture from which a run is
 * played. The constructor refuses rows whose wave times contradict each other, and CreateFixture
 * passes the stored values on without testing them again. It builds the fixture through
 * Truck0LevelSetup and then adds changes one after another until the requested rules are reached.
 * Older rules leave this path earlier, while today's rules follow it to the end.
 */
#include "Pelmora.Truck0.Application/Configuration/Truck0LevelSetup.h"
#include "Pelmora.Truck0.Application/Configuration/Truck0RuntimeBalanceConfiguration.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Truck0::Application {

namespace {

// These scores reach only PreBR100526 and Current fixtures, because the two older rule sets return
// before scoring is added.
constexpr std::int32_t CurrentBaseOrderScoreUnits = 13, CurrentTimeoutScoreDebtUnits = 15;
constexpr const char* CurrentManualBalanceSourceFingerprint =
    "40f158675858ef8780b4cfb77c692117a2502286b95038a282ce93dfe98e997a";

// Returns the speed of the tea machine under these rules. BR100526, D172 and D190 are numbers of changes to the game.
Truck0TeaTiming TeaTimingOf(Truck0RunRules rules) {
    // PreD172 and Legacy both leave the switch and get the PreD190 timing, so the tea machine does
    // not tell them apart.
    switch (rules) {
        case Truck0RunRules::Current: return Truck0TeaTiming::Current;
        case Truck0RunRules::PreBR100526: return Truck0TeaTiming::PreBR100526;
        case Truck0RunRules::PreD172:
        case Truck0RunRules::Legacy: break;
    }
    return Truck0TeaTiming::PreD190;
}

}  // namespace

Truck0RuntimeBalanceRow::Truck0RuntimeBalanceRow(std::int32_t level, std::int64_t waveShortMinimum,
    std::int64_t waveShortMaximum, std::int64_t waveBudget, const Truck0ResolvedTimingProfile& timing,
    std::int64_t recipeComponentPatienceBonus, std::int64_t teaPatienceBonus)
    : Level(level), BaseWaveShortMinimumIntervalMilliseconds(waveShortMinimum),
      BaseWaveShortMaximumIntervalMilliseconds(waveShortMaximum), BaseWaveBudgetMilliseconds(waveBudget),
      Timing(timing), RecipeComponentPatienceBonusMilliseconds(recipeComponentPatienceBonus),
      TeaPatienceBonusMilliseconds(teaPatienceBonus) {
    const auto require = [](bool fulfilled, const char* field) {
        if (!fulfilled) throw Platform::ArgumentOutOfRangeException(field);
    };
    require(level >= 1 && level <= 99, "level");
    // The bounds must read 500 <= minimum <= maximum <= 30000. Checking them first also keeps the
    // doubled maximum below from overflowing.
    require(waveShortMinimum >= 500 && waveShortMinimum <= waveShortMaximum && waveShortMaximum <= 30'000,
        "baseWaveShortMinimumIntervalMilliseconds");
    // Even two of the longest short intervals must leave time for the pause. With a maximum of
    // 4000, the budget must be at least 8001.
    require(waveBudget > 2 * waveShortMaximum && waveBudget <= 120'000, "baseWaveBudgetMilliseconds");
    // The division drops the remainder: a budget of 10000 needs a mean of exactly 3333 in all
    // three phases.
    const auto mean = waveBudget / 3;  // a wave has three customers
    if (timing.WarmupMeanIntervalMilliseconds != mean || timing.MainMeanIntervalMilliseconds != mean ||
        timing.FinaleMeanIntervalMilliseconds != mean)
        throw Platform::ArgumentException("Runtime triplet-wave means must be derived from the conserved budget.");
    require(recipeComponentPatienceBonus >= 0, "recipeComponentPatienceBonusMilliseconds");
    require(teaPatienceBonus >= 0, "teaPatienceBonusMilliseconds");
}

Domain::BaseRamenRunFixture Truck0RuntimeBalanceRow::CreateFixture(
    const Truck0ShopGameplayLoadout& loadout, Truck0RunRules rules) const {
    const Truck0LevelSetup setup{Level, Timing, Domain::BaseRamenArrivalIntervalModel::ConservedTripletWave,
        BaseWaveShortMinimumIntervalMilliseconds, BaseWaveShortMaximumIntervalMilliseconds, BaseWaveBudgetMilliseconds,
        RecipeComponentPatienceBonusMilliseconds, TeaPatienceBonusMilliseconds};
    auto fixture = setup.CreateFixture(loadout, "runtime-balance", TeaTimingOf(rules));
    // From the oldest rules to today's: each version adds a change to the previous one.
    if (rules == Truck0RunRules::Legacy) return fixture;
    fixture = fixture.WithProductLossDebtMode(Core::Domain::ProductLossDebtMode::TimeoutOnly);
    if (rules == Truck0RunRules::PreD172) return fixture;
    fixture = fixture.WithFullQueueArrivalMode(Core::Domain::FullQueueArrivalMode::SkipAndContinue)
                  .WithProductionScoring(
                      CurrentBaseOrderScoreUnits, CurrentTimeoutScoreDebtUnits, CurrentManualBalanceSourceFingerprint);
    // PreBR100526 has everything added so far, so random wave sizes and the tea timing are what
    // set Current apart here.
    return rules == Truck0RunRules::Current ? fixture.WithRandomSizedWaves() : fixture;
}

}  // namespace Pelmora::Truck0::Application
