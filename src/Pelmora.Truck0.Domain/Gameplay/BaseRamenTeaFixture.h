#pragma once

#include <cstdint>

namespace Pelmora::Truck0::Domain {

// The tea machine of a run: how many cups it has, and how long one takes to fill.
struct BaseRamenTeaFixture {
    static constexpr std::int32_t MaximumCupCount = 3;
    static constexpr std::int64_t CupRecoveryMilliseconds = 500;
    static constexpr std::int64_t PreBR100526CupRecoveryMilliseconds = 1000;

    std::int32_t UnlockedCupCount;
    std::int64_t PerCupPourMilliseconds;
    std::int64_t RecoveryMilliseconds;  // from serving a full cup until it can be filled again

    explicit BaseRamenTeaFixture(std::int32_t unlockedCupCount);
    // The next two functions return the slower tea machines of older game versions, to replay runs recorded with them.
    static BaseRamenTeaFixture CreatePreBR100526ForReplay(std::int32_t unlockedCupCount);
    static BaseRamenTeaFixture CreatePreD190ForReplay(std::int32_t unlockedCupCount);
    static std::int64_t GetPerCupPourMilliseconds(std::int32_t unlockedCupCount);
};

}  // namespace Pelmora::Truck0::Domain
