#pragma once

#include <string>

namespace Pelmora::Core::Application {

// That the player watched a rewarded ad to its end, and for which settled run.
struct VerifiedPostGameRewardProof {
    std::string ProofId;
    std::string SettlementOperationId;
    std::string TruckId;
    std::string AdapterVersion;

    VerifiedPostGameRewardProof(
        std::string proofId, std::string settlementOperationId, std::string truckId, std::string adapterVersion);

    // Gives back a text of 1 to 128 characters that is neither blank nor holds a control character.
    static std::string Require(std::string value, const std::string& parameterName);
};

}  // namespace Pelmora::Core::Application
