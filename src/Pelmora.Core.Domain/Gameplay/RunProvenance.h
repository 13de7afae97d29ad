#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Gameplay/RunProtocol.h"

namespace Pelmora::Core::Domain {

// The configuration and the random seed of a run. With the player's commands, they are enough to replay the run.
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
