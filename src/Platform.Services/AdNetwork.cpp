#include "Platform.Services/AdNetwork.h"

namespace Platform {

Task<std::set<std::string, std::less<>>> AdNetwork::FetchSwitchesAsync() const {
    return store->Ask([](Database& database) {
        std::set<std::string, std::less<>> switches;
        if (ServiceStore::Trouble(database, "ads.defaults")) return switches;
        switches = {"ads_pause_mrec_enabled", "ads_rewarded_enabled", "ads_interstitial_enabled"};
        if (const auto name = ServiceStore::Trouble(database, "ads.off")) switches.erase(*name);
        return switches;
    });
}

Task<AdNetwork::Showing> AdNetwork::LoadAsync() const {
    return store->Ask([](Database& database) {
        const auto has = [&](std::string_view name) { return ServiceStore::Trouble(database, name).has_value(); };
        if (has("ads.no-fill")) throw ServiceException(ServiceException::Unavailable);
        const auto delay = ServiceStore::Trouble(database, "ads.late-reward");
        return Showing{.IsDisplayed = !has("ads.no-display"),
            .IsRewarded = !has("ads.no-reward"),
            .RewardDelayMilliseconds = delay ? std::stoll(*delay) : 0,
            .Closes = !has("ads.never-closes")};
    });
}

}  // namespace Platform
