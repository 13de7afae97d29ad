#pragma once

#include <memory>

#include "Platform.Base/EnumNames.h"
#include "Platform.Services/AdNetwork.h"

namespace Pelmora::Bootstrap {

enum class AdFormat { PauseBanner, Rewarded, Interstitial };
constexpr auto EnumMembers(AdFormat) {
    using enum AdFormat;
    return std::array{
        Platform::EnumMember{PauseBanner, "pause banner"},
        Platform::EnumMember{Rewarded, "rewarded ad"},
        Platform::EnumMember{Interstitial, "interstitial"},
    };
}

// Whether ads may be shown: the player may do without them, and their makers can switch off each format from afar. Both
// are asked for again from time to time, and until there is an answer, there are no ads.
class AdPermission : public std::enable_shared_from_this<AdPermission> {
public:
    explicit AdPermission(Platform::AdNetwork network) : network(std::move(network)) {}

    bool Allows(AdFormat format) const;
    // What the network allows, and what the player said; none while it does not answer.
    const std::optional<Platform::AdNetwork::Terms>& Terms() const { return terms; }
    // Ends when the network has heard of it, whoever plays by then. Until then there are no ads.
    Platform::Task<> AnswerAsync(bool wantsAds);

    // What was allowed stays allowed until the answer is there: nobody sees a card go and come.
    Platform::Task<> RefreshAsync();
    void RefreshIfStale();

private:
    const Platform::AdNetwork network;
    std::optional<Platform::AdNetwork::Terms> terms;
    std::optional<bool> answer;  // that the network has not heard of
    double nextRefreshAt = 0;
};

}  // namespace Pelmora::Bootstrap
