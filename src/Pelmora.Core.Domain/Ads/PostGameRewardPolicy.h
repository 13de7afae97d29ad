#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Pelmora::Core::Domain {

// How many coins a rewarded ad pays after a run. A stored reward names the policy it was earned with.
class PostGameRewardPolicy {
public:
    static const PostGameRewardPolicy FullV1;         // all of the run's coins once more
    static const PostGameRewardPolicy AndroidHalfV1;  // half of them

    // The policy with the id, or an argument error.
    static const PostGameRewardPolicy& Resolve(std::string_view id);

    std::string_view Id() const { return id; }
    std::int64_t Coins(std::int64_t totalCoins) const;
    bool operator==(const PostGameRewardPolicy&) const = default;

private:
    constexpr PostGameRewardPolicy(std::string_view policyId, bool isHalf) : id(policyId), isHalved(isHalf) {}

    std::string_view id;
    bool isHalved;
};

}  // namespace Pelmora::Core::Domain
