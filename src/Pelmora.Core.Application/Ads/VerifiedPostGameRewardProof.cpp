/*
 * Checks the four texts of a proof while the constructor moves them into the fields, so a bad
 * value throws before a proof exists. The truck id must be registered; the other three texts share
 * the checks in Require().
 */
#include "Pelmora.Core.Application/Ads/VerifiedPostGameRewardProof.h"

#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using namespace Platform;

namespace {

std::string RequireTruck(std::string truckId) {
    if (!Domain::TruckRegistry::IsValidTruckId(truckId))
        throw ArgumentException("A registered truck identity is required.", "truckId");
    return truckId;
}

}  // namespace

VerifiedPostGameRewardProof::VerifiedPostGameRewardProof(
    std::string proofId, std::string settlementOperationId, std::string truckId, std::string adapterVersion)
    : ProofId(Require(std::move(proofId), "proofId")),
      SettlementOperationId(Require(std::move(settlementOperationId), "settlementOperationId")),
      TruckId(RequireTruck(std::move(truckId))), AdapterVersion(Require(std::move(adapterVersion), "adapterVersion")) {}

std::string VerifiedPostGameRewardProof::Require(std::string value, const std::string& parameterName) {
    // The length is counted in UTF-16 units, not in bytes or visible characters. A character
    // outside the Basic Multilingual Plane counts as two, so 64 of them reach the limit and a 65th
    // throws.
    if (IsBlank(value) || Utf16Length(value) > 128 || HasControl(value))
        throw ArgumentException(
            "A bounded non-empty proof identity without control characters is required.", parameterName);
    return value;
}

}  // namespace Pelmora::Core::Application
