/*
 * Takes over the configuration and seed of a run, and checks both identifiers and the fingerprint
 * on the way.
 */
#include "Pelmora.Core.Domain/Gameplay/RunProvenance.h"

#include "Pelmora.Core.Domain/Gameplay/StableIdentifier.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Core::Domain {

// The fixture id is checked in the initializer list, so before the fingerprint. The seed is stored
// unchecked.
RunProvenance::RunProvenance(
    std::string configFixtureId, std::string configFingerprint, std::string rngProtocolVersion, std::uint64_t runSeed)
    : ConfigFixtureId(StableIdentifier::Require(std::move(configFixtureId), "configFixtureId")),
      ConfigFingerprint(std::move(configFingerprint)), RunSeed(runSeed) {
    // Tests the member, because the parameter has already been moved from.
    if (!Platform::IsSha256Hex(ConfigFingerprint))
        throw Platform::ArgumentException(
            "A lowercase hexadecimal SHA-256 fingerprint is required.", "configFingerprint");
    // Checked last, so that a wrong fingerprint is reported first.
    RngProtocolVersion = StableIdentifier::Require(std::move(rngProtocolVersion), "rngProtocolVersion");
}

}  // namespace Pelmora::Core::Domain
