/*
 * Checks the rules that runs share: random numbers, order chances, scores, sale prices, customer
 * arrivals, patience, the tip jar and how busy equipment is. Most tests call one small rule
 * directly with values on both sides of a limit. The arrival, tip jar and workload tests depend on
 * order, since each draw, coin or signal builds on those before it. Fixed numbers for random
 * streams and walking times keep recorded runs repeatable, so a change in rounding or seeding
 * shows up here.
 */
#include <algorithm>

#include <gtest/gtest.h>

#include "Pelmora.Core.Domain/Gameplay/ConservedTripletArrivalSequence.h"
#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"
#include "Pelmora.Core.Domain/Gameplay/CustomerPatiencePolicy.h"
#include "Pelmora.Core.Domain/Gameplay/EquipmentWorkloadProjection.h"
#include "Pelmora.Core.Domain/Gameplay/OrderElementSalePriceTable.h"
#include "Pelmora.Core.Domain/Gameplay/RunSettlement.h"
#include "Pelmora.Core.Domain/Gameplay/SharedRunScoringPolicy.h"
#include "Pelmora.Core.Domain/Gameplay/TipJar.h"
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Pelmora.Core.Domain/Random/TieredOrderProbability.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Core::Domain {

using Platform::ArgumentOutOfRangeException;

TEST(RandomStreams, GiveTheSameNumbersAsInRecordedRuns) {
    EXPECT_EQ(SplitMix64RandomSource(0).NextUInt64(), 0xE220A8397B1DCDAFu);
    const auto& streams = DeterministicRandomStreamFactory::Shared();
    // A stream depends on both the seed and its name. Changing how the two are combined would give
    // recorded runs other customers, even if the generator itself stayed the same.
    EXPECT_EQ(streams.Create(0, "arrival")->NextUInt64(), 0xA5FD9117AFAE095Fu);
    EXPECT_NE(streams.Create(1, "arrival")->NextUInt64(), 0xA5FD9117AFAE095Fu);
    EXPECT_THROW(streams.Create(0, "\u3000"), Platform::ArgumentException);
}

TEST(RandomStreams, MakeAllResultsEquallyLikely) {
    struct Values final : IRandomSource {
        std::vector<std::uint64_t> Rest;
        std::uint64_t NextUInt64() override {
            const auto value = Rest.front();
            Rest.erase(Rest.begin());
            return value;
        }
    } values;
    // Random numbers below 616 are ignored. The number of all others is a multiple of 1000, so that each of the 1000
    // results is equally likely.
    values.Rest = {615, 616, 5};
    EXPECT_EQ(OrderRandomSampler::RejectionPermille(values), 616);
    EXPECT_EQ(values.Rest.size(), 1u);
    // Taking a value even when there is just one choice keeps later draws in the same place,
    // however many choices there were.
    EXPECT_EQ(OrderRandomSampler::RejectionIndex(values, 1), 0);
    EXPECT_TRUE(values.Rest.empty()) << "one of one still takes a value";
    EXPECT_THROW(OrderRandomSampler::RejectionIndex(values, 0), ArgumentOutOfRangeException);
    // Zero choices are out of range, whereas a negative count ends in an overflow. The value 2^40
    // does not fit in 32 bits.
    values.Rest = {1ull << 40};
    EXPECT_THROW(OrderRandomSampler::RejectionIndex(values, -1), Platform::OverflowException);
}

TEST(TieredOrderProbability, RefusesUnknownTiersAndInvalidChances) {
    // The first argument is the lowest tier, so these chances belong to tiers 1 to 3.
    const TieredOrderProbability chances(1, {100, 200, 1000});
    EXPECT_EQ(chances.ForTier(3), 1000);
    // INT32_MIN checks that finding the position does not wrap round when the first tier is
    // subtracted.
    for (const auto tier : {0, 4, INT32_MIN}) EXPECT_THROW(chances.ForTier(tier), ArgumentOutOfRangeException);
    // The second chance would belong to tier INT32_MAX + 1, which does not exist. Chances are out
    // of 1000, so 1001 is refused below.
    EXPECT_THROW(TieredOrderProbability(INT32_MAX, {1, 2}), ArgumentOutOfRangeException);
    EXPECT_THROW(TieredOrderProbability(0, {1001}), ArgumentOutOfRangeException);
}

TEST(Scoring, TurnsOrdersIntoSatisfactionStarsAndTips) {
    using namespace SharedRunScoringPolicy;
    // Without a second argument 15 is added: 3 + 15 = 18. The largest accepted addition is 30.
    EXPECT_EQ(CompletedOrderScoreUnits(3), 18);
    EXPECT_EQ(CompletedOrderScoreUnits(3, 30), 33);
    EXPECT_THROW(CompletedOrderScoreUnits(0, 31), ArgumentOutOfRangeException);
    // 5 - 3 + 15 = 17. The next line is refused although 2 - 3 + 15 is still positive, because the
    // second number may not exceed the first.
    EXPECT_EQ(CompletedOrderScoreUnitsFromComponents(5, 3, 15), 17);
    EXPECT_THROW(CompletedOrderScoreUnitsFromComponents(2, 3, 15), Platform::InvalidOperationException);
    // Satisfaction is half of gross less debt, rounded down and kept within 0 to 100: 199 gives
    // 99, 224 - 24 gives 100, and 10 - 30 gives 0.
    const std::int32_t satisfaction[][3] = {{250, 0, 100}, {199, 0, 99}, {1, 0, 0}, {10, 30, 0}, {224, 24, 100}};
    for (const auto& [gross, debt, expected] : satisfaction) EXPECT_EQ(ProjectSatisfaction(gross, debt), expected);
    const std::int32_t stars[][2] = {{100, 3}, {99, 2}, {75, 2}, {74, 1}, {50, 1}, {49, 0}, {0, 0}};
    for (const auto& [value, expected] : stars) EXPECT_EQ(StarRating(value), expected) << value;
    // Two coins are paid before a quarter of the patience has passed, one before half and none
    // after that. For 30'000 the first limit is 7500, which itself already pays one.
    const std::int64_t tips[][3] = {{0, 1, 2}, {1, 4, 1}, {2, 4, 0}, {7499, 30'000, 2}, {7500, 30'000, 1}};
    for (const auto& [elapsed, patience, coins] : tips) EXPECT_EQ(TipCoins(elapsed, patience), coins);
    // This is the first time that no longer fits in 64 bits when multiplied by four.
    EXPECT_THROW(TipCoins(INT64_MAX / 4 + 1, 1), ArgumentOutOfRangeException);
    EXPECT_EQ(RunSettlement(100, 7, 2, 1, 3).TotalCoins, 117) << "without the tips that were left in the jar";
    EXPECT_THROW(RunSettlement(INT32_MAX, 1, 0, 0, 0), Platform::OverflowException);
}

TEST(OrderElementSalePriceTable, RefusesMissingDuplicateAndTooHighPrices) {
    // The last argument is the highest price allowed, and a price equal to it is still accepted.
    const OrderElementSalePriceTable prices({{"bowl", 0, 1}, {"bowl", 1, 7}}, 7);
    EXPECT_EQ(prices.Price("bowl", 1), 7);
    EXPECT_EQ(Platform::FailureOf([&] { prices.Price("bowl", 2); }), "No order sale price for bowl/2.");
    EXPECT_THROW(OrderElementSalePriceTable({{"bowl", 0, 8}}, 7), ArgumentOutOfRangeException);
    EXPECT_THROW(OrderElementSalePriceTable({{"bowl", 0, 1}, {"bowl", 0, 2}}, 7), Platform::ArgumentException);
}

TEST(Arrivals, AllWavesHaveTheSameAverageInterval) {
    const auto random = DeterministicRandomStreamFactory::Shared().Create(7, "arrival");
    // A wave of three lasts 3 * 6500 = 19'500 ms however its intervals are drawn. With varied
    // sizes, the total is 6500 for each customer of the wave.
    const auto figures = ArrivalWave::OfMeanInterval(6500);
    ConservedTripletArrivalSequence triplets(figures, false);
    ConservedTripletArrivalSequence varied(figures, true);
    std::vector<std::int32_t> sizes;
    for (int wave = 0; wave < 200; ++wave) {
        const auto lasts = [&](auto& sequence) {
            // The first draw must come before the size is read, because it is what begins the next
            // wave. Until then the size is that of the wave before.
            auto total = sequence.SampleNextIntervalMilliseconds(*random);
            for (auto i = 1; i < sequence.CurrentWaveSize(); ++i)
                total += sequence.SampleNextIntervalMilliseconds(*random);
            return total;
        };
        ASSERT_EQ(lasts(triplets), 19'500);
        ASSERT_EQ(lasts(varied), 6500 * varied.CurrentWaveSize());
        sizes.push_back(varied.CurrentWaveSize());
    }
    EXPECT_EQ(std::ranges::min(sizes), 1);
    EXPECT_EQ(std::ranges::max(sizes), 5);
    // The short intervals run from 40 to 60 percent of the mean: 4115 gives 1646 to 2469.
    EXPECT_EQ(ArrivalWave::OfMeanInterval(4115).ShortMinimumMilliseconds, 1646);
    EXPECT_EQ(ArrivalWave::OfMeanInterval(4115).ShortMaximumMilliseconds, 2469);
    // Two intervals of 9750 would already use up the whole 19'500 and leave nothing for a third.
    EXPECT_THROW(ConservedTripletArrivalSequence({2600, 9750, 19'500}, false), ArgumentOutOfRangeException);
    EXPECT_THROW(ConservedTripletArrivalSequence({1, 2, 120'001}, false), ArgumentOutOfRangeException);
}

TEST(Arrivals, CustomersWalkAsFastAsInRecordedRuns) {
    const std::int64_t durations[] = {5500, 4764, 4028, 3291, 2555};
    for (std::int32_t slot = 0; slot < 5; ++slot)
        EXPECT_EQ(CustomerArrivalTimeline::CalculateWalkingDurationMilliseconds(slot, 5500), durations[slot]);
    // The result one below the exact value must stay, since recorded runs contain it.
    EXPECT_EQ(CustomerArrivalTimeline::CalculateWalkingDurationMilliseconds(1, 8267), 7160) << "exact would be 7161";
    // Neighbouring slots differ by at most 737 ms (4028 - 3291). Someone who starts 738 ms later
    // therefore still arrives after the person in front, even with the shorter walk.
    EXPECT_EQ(CustomerArrivalTimeline::MinimumStartIntervalToPreserveArrivalOrder(5500), 738);
    EXPECT_THROW(
        CustomerArrivalTimeline::CalculateWalkingDurationMilliseconds(0, INT64_MAX), Platform::OverflowException);

    // Slot 3 is reached after 3291 ms, and a smaller slot number means a longer walk towards
    // smaller x. Moving to slot 1 keeps the speed and start time, so the arrival becomes 4764, as
    // if slot 1 had been the goal from the beginning.
    CustomerArrivalTimeline walk(3, 0, 5500);
    EXPECT_FLOAT_EQ(walk.XAt(0), 3960);
    EXPECT_FLOAT_EQ(walk.XAt(2750), 2388);
    EXPECT_FALSE(walk.RetargetEarlierSlot(3, 1000));
    EXPECT_TRUE(walk.RetargetEarlierSlot(1, 1000));
    EXPECT_EQ(walk.ArrivalAtMilliseconds(), 4764);
    EXPECT_GT(walk.XAt(4762), 1237);
    EXPECT_FLOAT_EQ(walk.XAt(4764), 1237);
    // A customer can only move on to an earlier slot, so 2 is refused after 1. At 4765 the walk is
    // over and no new goal is accepted at all.
    EXPECT_THROW(walk.RetargetEarlierSlot(2, 1000), Platform::InvalidOperationException);
    EXPECT_THROW(walk.RetargetEarlierSlot(0, 4765), Platform::InvalidOperationException);
}

TEST(Arrivals, CustomersAlwaysHaveSomePatience) {
    // One millisecond is the least patience allowed; a reduction that leaves zero is refused.
    EXPECT_EQ(CustomerPatiencePolicy::CalculateMilliseconds(30'000, -29'999), 1);
    EXPECT_THROW(CustomerPatiencePolicy::CalculateMilliseconds(30'000, -30'000), ArgumentOutOfRangeException);
    EXPECT_EQ(CustomerPatiencePolicy::DeadlineFromWaiting(SessionTime(10'000), 30'000), SessionTime(40'000));
}

TEST(TipJar, RemindsThePlayerFiveSecondsAfterItIsFull) {
    TipJar jar;
    // Four additions of 2 coins fill the jar, and the fourth already reports it as full.
    const auto fill = [&](std::int64_t now) {
        for (int i = 0; i < 3; ++i) EXPECT_EQ(jar.Add(2, SessionTime(now)), TipJar::Added::Kept);
        EXPECT_EQ(jar.Add(2, SessionTime(now)), TipJar::Added::Filled);
    };
    fill(0);
    EXPECT_EQ(jar.Add(1, SessionTime(500)), TipJar::Added::Lost);
    jar.Collect();
    // The second filling moves the reminder from 5000 to 9000, so the call at 5000 must do
    // nothing.
    fill(4000);
    EXPECT_FALSE(jar.Remind(SessionTime(5000))) << "that was for the jar that has been emptied since";
    EXPECT_TRUE(jar.Remind(SessionTime(9000)));
    // While the jar stays full the reminder repeats every five seconds, until collecting cancels
    // it.
    EXPECT_EQ(jar.NextReminder(), SessionTime(14'000));
    jar.Collect();
    EXPECT_FALSE(jar.Remind(SessionTime(14'000)));
    // Two full jars of 8 coins were collected. The coin that found no room is counted as lost and
    // not as collected.
    EXPECT_EQ(jar.CollectedCoins(), 16);
    EXPECT_EQ(jar.LostCoins(), 1);
    EXPECT_EQ(jar.ReminderCount(), 1);
}

TEST(EquipmentWorkload, MeasuresHowLongEquipmentWorksAndWaits) {
    using Signal = EquipmentWorkloadSignalKind;
    // Packs each signal into the text of an event as a number, and the map reads it back, so the
    // projection is tested without events from a real run.
    const auto capture = [](std::vector<std::pair<std::int64_t, Signal>> signals, std::int64_t until) {
        RunEventList events;
        for (const auto& [time, signal] : signals)
            events.push_back(
                {RunSessionId("run"), 1, SessionTime(time), "signal", "pot", std::to_string(static_cast<int>(signal))});
        const auto map = [](const RunEvent& event) {
            return std::optional(EquipmentWorkloadSignal(event.SubjectId, static_cast<Signal>(std::stoi(event.Data))));
        };
        return EquipmentWorkloadProjection::Capture(events, {{"pot", "stove", false, true}}, map, until);
    };
    // The pot works from 1000 to 7000, waits until 9000 and recovers until the observation ends at
    // 60'000. That gives 6000, 2000 and 51'000 ms, and 6000 of 60'000 is 100 permille.
    const auto report = capture({{1000, Signal::WorkStarted}, {2000, Signal::StockoutRejected},
                                    {7000, Signal::WorkReady}, {9000, Signal::ProductTakenForRecovery}},
        60'000);
    const auto& pot = report.RequireUnit("pot");
    EXPECT_EQ(pot.BusyMilliseconds, 6000);
    EXPECT_EQ(pot.BusyPermille, 100);
    EXPECT_EQ(pot.ReadyWaitMilliseconds, 2000);
    EXPECT_EQ(pot.RecoveryMilliseconds, 51'000);
    EXPECT_EQ(pot.PhaseAtObservation, EquipmentWorkloadPhase::Recovering);
    EXPECT_EQ(report.TotalStockoutRejectedCount, 1);
    // No value is not the same as zero: this pot does not support overflows, and an overflow
    // signal for it is refused below.
    EXPECT_EQ(report.TotalOverflowCount, std::nullopt);
    EXPECT_THROW(capture({{0, Signal::WorkReady}}, 1), Platform::InvalidOperationException);
    EXPECT_THROW(
        capture({{0, Signal::WorkStarted}, {1, Signal::WorkOverflowed}}, 1), Platform::InvalidOperationException);
    // The signal at 2 lies after the end of the observation at 1.
    EXPECT_THROW(capture({{2, Signal::WorkStarted}}, 1), Platform::ArgumentException);
}

}  // namespace Pelmora::Core::Domain
