#pragma once

#include <string>

namespace Pelmora::Core::Application {

// The proof that the player watched a rewarded ad to its end, to get the reward for one finished run.
struct VerifiedPostGameRewardProof {
    std::string ProofId;
    std::string SettlementOperationId;
    std::string TruckId;
    std::string AdapterVersion;

    VerifiedPostGameRewardProof(
        std::string proofId, std::string settlementOperationId, std::string truckId, std::string adapterVersion);

    // Returns `value`. Throws an ArgumentException if it is blank, has more than 128 characters
    // or contains a control character.
    static std::string Require(std::string value, const std::string& parameterName);
};

}  // namespace Pelmora::Core::Application
