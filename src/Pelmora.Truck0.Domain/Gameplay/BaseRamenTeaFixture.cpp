/*
 * Derives the pour and recovery times of a tea machine from its cup count. Each replay variant
 * starts from the next newer machine and replaces at most one time, so a change to the constructor
 * also reaches replays.
 */
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenTeaFixture.h"

#include "Platform.Base/Errors.h"

namespace Pelmora::Truck0::Domain {

BaseRamenTeaFixture::BaseRamenTeaFixture(std::int32_t unlockedCupCount)
    : UnlockedCupCount(unlockedCupCount), PerCupPourMilliseconds(GetPerCupPourMilliseconds(unlockedCupCount)),
      RecoveryMilliseconds(CupRecoveryMilliseconds) {}

BaseRamenTeaFixture BaseRamenTeaFixture::CreatePreBR100526ForReplay(std::int32_t unlockedCupCount) {
    BaseRamenTeaFixture tea(unlockedCupCount);
    tea.RecoveryMilliseconds = PreBR100526CupRecoveryMilliseconds;
    return tea;
}

BaseRamenTeaFixture BaseRamenTeaFixture::CreatePreD190ForReplay(std::int32_t unlockedCupCount) {
    auto tea = CreatePreBR100526ForReplay(unlockedCupCount);
    // Only the one-cup machine differs, with 8000 ms instead of 6000; two or three cups give the
    // same result as CreatePreBR100526ForReplay().
    if (unlockedCupCount == 1) tea.PerCupPourMilliseconds = 8000;
    return tea;
}

// Throws for any count but 1, 2 or 3, so no fixture can be built with one.
std::int64_t BaseRamenTeaFixture::GetPerCupPourMilliseconds(std::int32_t unlockedCupCount) {
    switch (unlockedCupCount) {
        case 1: return 6000;
        case 2: return 4000;
        case 3: return 3000;
        default: throw Platform::ArgumentOutOfRangeException("unlockedCupCount");
    }
}

}  // namespace Pelmora::Truck0::Domain
