/*
 * Fixes a simulated player's habits from a seed and three chances, and writes them out as text.
 * The constructor decides once whether the player cooks ahead, so the answer stays the same in all
 * runs.
 */
#include "Pelmora.Research/Simulation/HumanBehaviorProfile.h"

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Research {

using Platform::RequireRange;

bool PreproductionStrategy::Adopts(std::uint64_t seed, std::int32_t adoptionPermille) {
    using namespace Core::Domain;
    RequireRange(adoptionPermille, 0, 1000, "adoptionPermille");
    // A new stream for each call makes the answer depend on the seed and the chance alone, not on
    // earlier calls.
    const auto random = DeterministicRandomStreamFactory::Shared().Create(seed, "agent.strategy.preproduction.v1");
    return OrderRandomSampler::ModuloChance(*random, adoptionPermille);
}

// `adoptionPermille` has its range checked inside Adopts.
HumanBehaviorProfile::HumanBehaviorProfile(std::uint64_t playerSeed, std::int32_t adoptionPermille,
    std::int32_t actionErrorPermille, std::int32_t readErrorPermille)
    : PlayerSeed(playerSeed), AdoptionPermille(adoptionPermille),
      ActionErrorPermille(RequireRange(actionErrorPermille, 0, 1000, "actionErrorPermille")),
      ReadErrorPermille(RequireRange(readErrorPermille, 0, 1000, "readErrorPermille")),
      UsesPreproduction(PreproductionStrategy::Adopts(playerSeed, adoptionPermille)) {}

// UsesPreproduction is left out because it follows from the seed and the adoption chance.
// PlayerStrategy::TakeFrom reads the numbers in this order and by these letters.
std::string HumanBehaviorProfile::IdSuffix() const {
    return std::string(IdMarker) + std::to_string(PlayerSeed) + "-a" + std::to_string(AdoptionPermille) + "-e" +
        std::to_string(ActionErrorPermille) + "-r" + std::to_string(ReadErrorPermille);
}

// The fixed entries describe rules of HumanBehaviorModel; "2..6" must match the range in its
// DiscoveryAt.
std::string HumanBehaviorProfile::CaptureCanonical() const {
    return std::string(Version) + ';' +
        Core::Domain::EventData("player-seed", PlayerSeed, "adoption-permille", AdoptionPermille, "preproduction",
            UsesPreproduction, "action-error-permille", ActionErrorPermille, "read-error-permille", ReadErrorPermille,
            "discovery-actions", "2..6", "recheck", "recognition", "single-incident", 1)
            .Text();
}

}  // namespace Pelmora::Research
