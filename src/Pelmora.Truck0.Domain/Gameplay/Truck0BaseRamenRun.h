#pragma once

#include "Pelmora.Core.Domain/Gameplay/RunSession.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"

namespace Pelmora::Truck0::Domain {

// A ramen run under way: its rules and the session that plays by them. It stays where it was built.
struct Truck0BaseRamenRun {
    Truck0BaseRamenRules Rules;
    Core::Domain::RunSession Session;

    Truck0BaseRamenRun(Core::Domain::RunSessionId sessionId, std::uint64_t seed, BaseRamenRunFixture fixture);
};

}  // namespace Pelmora::Truck0::Domain
