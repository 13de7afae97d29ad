/*
 * Creates ramen runs on the heap, each owned by the caller through a unique_ptr. A fixture can be
 * shared between runs or handed over by value.
 */
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRunFactory.h"

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"

namespace Pelmora::Truck0::Domain {

using Core::Domain::DeterministicRandomStreamFactory;

Truck0BaseRamenRun::Truck0BaseRamenRun(Core::Domain::RunSessionId sessionId, std::uint64_t seed,
    std::shared_ptr<const BaseRamenRunFixture> fixture)
    : Rules(fixture),
      Session(std::move(sessionId),
          {fixture->FixtureId(), fixture->Fingerprint(), std::string(DeterministicRandomStreamFactory::Version), seed},
          Rules, DeterministicRandomStreamFactory::Shared()) {}

std::unique_ptr<Truck0BaseRamenRun> Truck0BaseRamenRunFactory::Create(Core::Domain::RunSessionId sessionId,
    std::uint64_t seed, std::shared_ptr<const BaseRamenRunFixture> fixture) {
    // The run is built directly in its heap allocation and is not moved afterwards; only the
    // pointer changes hands.
    return std::make_unique<Truck0BaseRamenRun>(std::move(sessionId), seed, std::move(fixture));
}

// Wraps the fixture in a shared pointer and passes it to the other overload, so runs are built in
// one place.
std::unique_ptr<Truck0BaseRamenRun> Truck0BaseRamenRunFactory::Create(Core::Domain::RunSessionId sessionId,
    std::uint64_t seed, BaseRamenRunFixture fixture) {
    return Create(std::move(sessionId), seed, std::make_shared<const BaseRamenRunFixture>(std::move(fixture)));
}

}  // namespace Pelmora::Truck0::Domain
