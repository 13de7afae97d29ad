#include "Platform.Services/AdNetwork.h"

namespace Platform {

Task<AdNetwork::Terms> AdNetwork::FetchTermsAsync() const {
    return store->Ask([device = store->Device()](Database& database) {
        const auto answer = database.Find("SELECT wantsAds FROM consents WHERE device = ?", {device});
        Terms terms;  // by default, the player wants ads
        if (answer) terms.WantsAds = answer == "yes";
        else if (ServiceStore::SimulatedTrouble(database, "ads.ask-first")) terms.WantsAds.reset();
        // The list of allowed ads (`Switches`) stays empty if the player wants no ads or if all ads are switched off.
        if (!terms.WantsAds.value_or(false) || ServiceStore::SimulatedTrouble(database, "ads.defaults")) return terms;
        terms.Switches = {"ads_pause_mrec_enabled", "ads_rewarded_enabled", "ads_interstitial_enabled"};
        if (const auto name = ServiceStore::SimulatedTrouble(database, "ads.off")) terms.Switches.erase(*name);
        return terms;
    });
}

Task<> AdNetwork::SaveConsentAsync(bool wantsAds) const {
    return store->Ask([device = store->Device(), wantsAds](Database& database) {
        database.Query("INSERT OR REPLACE INTO consents VALUES (?, ?)", {device, wantsAds ? "yes" : "no"});
    });
}

Task<AdNetwork::Showing> AdNetwork::LoadAsync(std::string unit) const {
    return store->Ask([appKey = Units.AppKey, unit = std::move(unit)](Database& database) {
        const auto trouble = [&](std::string_view name) { return ServiceStore::SimulatedTrouble(database, name); };
        const auto missing = trouble("ads.no-fill");  // "yes", an ad unit or the game's key
        if (missing == "yes" || missing == unit || missing == appKey)
            throw ServiceException(ServiceException::Unavailable);
        const auto delay = trouble("ads.late-reward");
        return Showing{.IsDisplayed = !trouble("ads.no-display"),
            .IsRewarded = !trouble("ads.no-reward"),
            .RewardDelayMilliseconds = delay ? std::stoll(*delay) : 0,
            .Closes = !trouble("ads.never-closes")};
    });
}

}  // namespace Platform
