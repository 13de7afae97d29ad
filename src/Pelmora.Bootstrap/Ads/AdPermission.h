#pragma once

#include <memory>

#include "Platform.Base/EnumNames.h"
#include "Platform.Services/AdNetwork.h"

namespace Pelmora::Bootstrap {

enum class AdFormat { PauseBanner, Rewarded, Interstitial };
constexpr auto EnumMembers(AdFormat) {
    using enum AdFormat;
    return std::array{
        Platform::EnumMember{PauseBanner, "Pause banner"},
        Platform::EnumMember{Rewarded, "Rewarded ad"},
        Platform::EnumMember{Interstitial, "Interstitial"},
    };
}

// Whether the game may show ads: the player must agree, and the ad network can switch off each ad format. As long as
// the ad network does not answer, the game shows no ads.
class AdPermission : public std::enable_shared_from_this<AdPermission> {
public:
    explicit AdPermission(Platform::AdNetwork network) : network(std::move(network)) {}

    bool Allows(AdFormat format) const;
    // The ad network's answer. None, which means no ads, if it did not respond.
    const std::optional<Platform::AdNetwork::Terms>& Terms() const { return terms; }
    // Tells the ad network whether the player wants ads, again every second until that succeeds. Until then, the game
    // shows no ads.
    Platform::Task<> AnswerAsync(bool wantsAds);

    // Asks the ad network which ads are allowed now. Visible ads stay until it answers.
    Platform::Task<> RefreshAsync();
    // Like RefreshAsync, but does nothing if the permission was refreshed less than a minute ago.
    void RefreshIfStale();

private:
    const Platform::AdNetwork network;
    std::optional<Platform::AdNetwork::Terms> terms;
    std::optional<bool> unsavedAnswer;  // the player's choice for or against ads; none once it is saved
    double nextRefreshAt = 0;
};

}  // namespace Pelmora::Bootstrap
