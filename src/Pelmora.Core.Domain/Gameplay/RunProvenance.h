#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Gameplay/RunProtocol.h"

namespace Pelmora::Core::Domain {

// Where a run's configuration and chance came from: all that it takes, beside the commands, to play it again.
struct RunProvenance {
    std::string ConfigFixtureId;
    std::string ConfigFingerprint;
    std::string RngProtocolVersion;
    std::uint64_t RunSeed;
    static constexpr std::string_view DomainProtocolVersion = RunProtocol::Version;

    RunProvenance(std::string configFixtureId, std::string configFingerprint, std::string rngProtocolVersion,
        std::uint64_t runSeed);
};

}  // namespace Pelmora::Core::Domain
