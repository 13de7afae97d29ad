#pragma once

#include <string>

#include "Pelmora.Core.Domain/Ads/PostGameRewardPolicy.h"

namespace Pelmora::Core::Application {

// That the player watched a rewarded ad to its end, for which settled run, and what that pays.
struct VerifiedPostGameRewardProof {
    std::string ProofId;
    std::string SettlementOperationId;
    std::string TruckId;
    std::string AdapterVersion;
    Domain::PostGameRewardPolicy RewardPolicy;

    VerifiedPostGameRewardProof(std::string proofId, std::string settlementOperationId, std::string truckId,
        std::string adapterVersion, Domain::PostGameRewardPolicy rewardPolicy = Domain::PostGameRewardPolicy::FullV1);

    // Gives back a text of 1 to 128 characters that is neither blank nor holds a control character.
    static std::string Require(std::string value, const std::string& parameterName);
};

}  // namespace Pelmora::Core::Application
