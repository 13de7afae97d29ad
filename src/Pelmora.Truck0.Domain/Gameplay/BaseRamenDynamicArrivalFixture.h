#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "Pelmora.Core.Domain/Gameplay/ConservedTripletArrivalSequence.h"
#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Random/IRandomSource.h"
#include "Platform.Base/EnumNames.h"

namespace Pelmora::Truck0::Domain {

// How the times between arrivals are drawn.
enum class BaseRamenArrivalIntervalModel : std::int32_t {
    IntegerErlang,
    IntegerUniformInclusive,
    ConservedTripletWave,
};

constexpr auto EnumMembers(BaseRamenArrivalIntervalModel) {
    using enum BaseRamenArrivalIntervalModel;
    return std::array{Platform::EnumMember{IntegerErlang, "IntegerErlang"},
        Platform::EnumMember{IntegerUniformInclusive, "IntegerUniformInclusive"},
        Platform::EnumMember{ConservedTripletWave, "ConservedTripletWave"}};
}

// The figures of a run whose customers come by chance.
struct BaseRamenArrivalParameters {
    std::int64_t FirstArrivalAtMs = 0;
    std::int64_t WalkingInMilliseconds = 0;   // all the way to the front; 0 lets a customer wait at once
    std::int64_t RefillDelayMilliseconds = 0;  // until an arrival that found the queue full is tried again
    std::int64_t PatienceMilliseconds = 0;
    std::int32_t DemandRevenueCoins = 0;  // of the basic ramen
    BaseRamenArrivalIntervalModel IntervalModel = BaseRamenArrivalIntervalModel::IntegerErlang;
    std::int32_t ErlangShape = 0;
    std::int64_t MinimumIntervalMilliseconds = 0;
    std::int64_t MaximumIntervalMilliseconds = 0;
    // The means for the first 20 seconds, for the run's middle, and from second 95 on.
    std::int64_t WarmupMeanIntervalMilliseconds = 0;
    std::int64_t MainMeanIntervalMilliseconds = 0;
    std::int64_t FinaleMeanIntervalMilliseconds = 0;
    // Of waves only: the short intervals inside one, and the time that three customers take up.
    std::int64_t WaveShortMinimumIntervalMilliseconds = 0;
    std::int64_t WaveShortMaximumIntervalMilliseconds = 0;
    std::int64_t WaveBudgetMilliseconds = 0;
};

class BaseRamenArrivalIntervalSequence;

// When customers come to the ramen truck: checked figures that a whole run can rely on.
class BaseRamenDynamicArrivalFixture : public BaseRamenArrivalParameters {
public:
    explicit BaseRamenDynamicArrivalFixture(const BaseRamenArrivalParameters& parameters);
    static BaseRamenDynamicArrivalFixture CreateConservedTripletWave(std::int64_t firstArrivalAtMs,
        std::int64_t walkingInMilliseconds, std::int64_t refillDelayMilliseconds, std::int64_t patienceMilliseconds,
        std::int32_t demandRevenueCoins, std::int64_t shortMinimumIntervalMilliseconds,
        std::int64_t shortMaximumIntervalMilliseconds, std::int64_t waveBudgetMilliseconds);

    // Waves of one to five customers in place of always three.
    BaseRamenDynamicArrivalFixture WithRandomSizedWaves() const;
    bool RandomSizedWaves() const { return randomSizedWaves; }

    std::int64_t GetMeanIntervalMilliseconds(std::int64_t sessionTimeMilliseconds) const;
    // For the models without waves; a wave needs the sequence of its run.
    std::int64_t SampleNextIntervalMilliseconds(
        Core::Domain::IRandomSource& arrivalRandom, std::int64_t sessionTimeMilliseconds) const;
    BaseRamenArrivalIntervalSequence CreateIntervalSequence() const;
    void AppendCanonical(Core::Domain::EventData& text) const;

private:
    bool randomSizedWaves = false;
};

// The arrivals of one run: it remembers the wave in progress. The fixture must outlive it.
class BaseRamenArrivalIntervalSequence {
public:
    explicit BaseRamenArrivalIntervalSequence(const BaseRamenDynamicArrivalFixture& fixture);
    std::int64_t SampleNextIntervalMilliseconds(
        Core::Domain::IRandomSource& arrivalRandom, std::int64_t sessionTimeMilliseconds);

private:
    const BaseRamenDynamicArrivalFixture* fixture;
    std::optional<Core::Domain::ConservedTripletArrivalSequence> waves;
};

}  // namespace Pelmora::Truck0::Domain
