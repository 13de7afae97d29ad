/*
 * Decides from a seed whether a simulated player cooks ahead, with a single draw at the given
 * chance in 1000.
 */
#include "Pelmora.Research/Simulation/PreproductionStrategy.h"

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Research {

using namespace Core::Domain;

bool PreproductionStrategy::Adopts(std::uint64_t seed, std::int32_t adoptionPermille) {
    Platform::RequireRange(adoptionPermille, 0, 1000, "adoptionPermille");
    // The stream's id is part of the result: another id would pick other players.
    const auto random = DeterministicRandomStreamFactory::Shared().Create(seed, "agent.strategy.preproduction.v1");
    return OrderRandomSampler::ModuloChance(*random, adoptionPermille);
}

}  // namespace Pelmora::Research
