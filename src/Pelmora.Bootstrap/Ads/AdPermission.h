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

// Whether ads may be shown: the player must agree, and each format has a remote switch. Both are refreshed from time to
// time. Without an answer from the ad network there are no ads.
class AdPermission : public std::enable_shared_from_this<AdPermission> {
public:
    explicit AdPermission(Platform::AdNetwork network) : network(std::move(network)) {}

    bool Allows(AdFormat format) const;
    // The remote switches, and whether the player wants ads; none if the ad network did not respond.
    const std::optional<Platform::AdNetwork::Terms>& Terms() const { return terms; }
    // Saves with the ad network whether the player wants ads. Tries again every second until that succeeds, even after
    // the game has loaded another player. Until then there are no ads.
    Platform::Task<> AnswerAsync(bool wantsAds);

    // Asks the ad network whether ads are still allowed. Until it answers, the old permission stays valid, so that a
    // visible ad does not disappear.
    Platform::Task<> RefreshAsync();
    // Like RefreshAsync, but does nothing if the permission was refreshed less than a minute ago.
    void RefreshIfStale();

private:
    const Platform::AdNetwork network;
    std::optional<Platform::AdNetwork::Terms> terms;
    std::optional<bool> unsavedAnswer;  // whether the player wants ads; none once the ad network has saved that
    double nextRefreshAt = 0;
};

}  // namespace Pelmora::Bootstrap
