/*
 * Turns a run's place into numbers that can be worked out again at any time, with no stored state.
 * CreateSeed gives the random seed, PostCapTemplateIndex the template for an endless run.
 */
#include "Pelmora.Truck0.Application/Gameplay/Truck0RuntimeRunIdentity.h"

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Truck0::Application::Truck0RuntimeRunIdentity {

using Platform::RequireAtLeast;
using Platform::RequireRange;

std::uint64_t CreateSeed(std::uint64_t initialSeed, std::int32_t level, std::int64_t attemptIndex,
    std::int64_t endlessRunIndex) {
    RequireRange(level, 1, 99, "level");
    RequireAtLeast(attemptIndex, 0, "attemptIndex");
    RequireAtLeast(endlessRunIndex, 0, "endlessRunIndex");
    // Below level 99 the endless index must be 0, so such a place has one spelling.
    if (level < 99 && endlessRunIndex != 0)
        throw Platform::ArgumentException("Endless progress is valid only at Lv.99.", "endlessRunIndex");
    // The products wrap around as unsigned numbers. An index of 0 adds nothing to the mix.
    return Core::Domain::SplitMix64RandomSource::Mix(initialSeed ^
        static_cast<std::uint64_t>(endlessRunIndex) * 0x94D049BB133111EB ^
        static_cast<std::uint64_t>(attemptIndex) * 0xBF58476D1CE4E5B9 ^
        static_cast<std::uint64_t>(level) * 0x9E3779B97F4A7C15);
}

std::int32_t PostCapTemplateIndex(std::int64_t endlessRunIndex, std::int32_t templateCount) {
    RequireAtLeast(endlessRunIndex, 1, "endlessRunIndex");
    RequireRange(templateCount, 8, 16, "templateCount");
    // Endless runs count from 1: with 8 templates, run 1 takes index 0, run 8 index 7, and run 9
    // index 0 again.
    return static_cast<std::int32_t>((endlessRunIndex - 1) % templateCount);
}

}  // namespace Pelmora::Truck0::Application::Truck0RuntimeRunIdentity
