#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "Pelmora.Core.Domain/Gameplay/ConservedTripletArrivalSequence.h"
#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Random/IRandomSource.h"
#include "Platform.Base/EnumNames.h"

namespace Pelmora::Truck0::Domain {

// How the random intervals between two customers are drawn.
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

// The parameters of a run whose customers arrive at random times.
struct BaseRamenArrivalParameters {
    std::int64_t FirstArrivalAtMs = 0;
    std::int64_t WalkingInMilliseconds = 0;  // duration of the walk to the front of the queue; 0: no walk
    std::int64_t RefillDelayMilliseconds = 0;  // delay of the next customer after a full queue gets a free position
    std::int64_t PatienceMilliseconds = 0;
    std::int32_t DemandRevenueCoins = 0;  // the price of the basic ramen
    BaseRamenArrivalIntervalModel IntervalModel = BaseRamenArrivalIntervalModel::IntegerErlang;
    std::int32_t ErlangShape = 0;
    std::int64_t MinimumIntervalMilliseconds = 0;
    std::int64_t MaximumIntervalMilliseconds = 0;
    // Mean intervals between customers: in the first 20 seconds, in the middle of the run, and from second 95 on.
    std::int64_t WarmupMeanIntervalMilliseconds = 0;
    std::int64_t MainMeanIntervalMilliseconds = 0;
    std::int64_t FinaleMeanIntervalMilliseconds = 0;
    // For ConservedTripletWave only: the limits of the short intervals within a wave, and the time from one wave of
    // three customers to the next.
    std::int64_t WaveShortMinimumIntervalMilliseconds = 0;
    std::int64_t WaveShortMaximumIntervalMilliseconds = 0;
    std::int64_t WaveBudgetMilliseconds = 0;
};

class BaseRamenArrivalIntervalSequence;

// The arrival parameters of a run. The constructor throws if they are invalid.
class BaseRamenDynamicArrivalFixture : public BaseRamenArrivalParameters {
public:
    explicit BaseRamenDynamicArrivalFixture(const BaseRamenArrivalParameters& parameters);
    static BaseRamenDynamicArrivalFixture CreateConservedTripletWave(std::int64_t firstArrivalAtMs,
        std::int64_t walkingInMilliseconds, std::int64_t refillDelayMilliseconds, std::int64_t patienceMilliseconds,
        std::int32_t demandRevenueCoins, std::int64_t shortMinimumIntervalMilliseconds,
        std::int64_t shortMaximumIntervalMilliseconds, std::int64_t waveBudgetMilliseconds);

    // Returns a copy with waves of one to five customers instead of always three.
    BaseRamenDynamicArrivalFixture WithRandomSizedWaves() const;
    bool RandomSizedWaves() const { return randomSizedWaves; }

    std::int64_t GetMeanIntervalMilliseconds(std::int64_t sessionTimeMilliseconds) const;
    // Returns the random time until the next customer. Throws if customers come in waves (ConservedTripletWave): use
    // CreateIntervalSequence() for these.
    std::int64_t SampleNextIntervalMilliseconds(
        Core::Domain::IRandomSource& arrivalRandom, std::int64_t sessionTimeMilliseconds) const;
    BaseRamenArrivalIntervalSequence CreateIntervalSequence() const;
    void AppendCanonical(Core::Domain::EventData& text) const;

private:
    bool randomSizedWaves = false;
};

// Draws the random intervals between the customers of one run. The run's arrival parameters, `fixture`, must outlive
// this object.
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
