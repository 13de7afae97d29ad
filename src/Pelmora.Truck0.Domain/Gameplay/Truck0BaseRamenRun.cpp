/*
 * Builds a run with its rules first and its session second, because the session is given the
 * rules. The fixture has been moved by then, so its id and fingerprint are read back from the
 * rules.
 */
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRun.h"

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"

namespace Pelmora::Truck0::Domain {

using Core::Domain::DeterministicRandomStreamFactory;

Truck0BaseRamenRun::Truck0BaseRamenRun(Core::Domain::RunSessionId sessionId, std::uint64_t seed,
    BaseRamenRunFixture fixture)
    : Rules(std::move(fixture)),
      Session(std::move(sessionId),
          {Rules.Fixture().FixtureId(), Rules.Fixture().Fingerprint(),
              std::string(DeterministicRandomStreamFactory::Version), seed},
          Rules, DeterministicRandomStreamFactory::Shared()) {}

}  // namespace Pelmora::Truck0::Domain
