#pragma once

#include <functional>
#include <memory>
#include <set>
#include <string>

#include "Platform.Base/Tasks/Task.h"

namespace Pelmora::Bootstrap {

enum class AdFormat { PauseBanner, Rewarded, Interstitial };

// Whether ads may be shown now: the player's consent is known, and the game's makers have not switched them off. Both
// are asked for again from time to time; until the answers are there, there are no ads.
class AdPermission : public std::enable_shared_from_this<AdPermission> {
public:
    using Switches = std::set<std::string, std::less<>>;  // the names of those that are on

    struct Sources {
        // Asks the player for consent where that is due, and ends when nothing is left to ask.
        std::function<Platform::Task<>()> AskForConsent;
        std::function<bool()> HasConsent;
        std::function<bool()> HasPrivacyOptions;
        std::function<Platform::Task<>()> ShowPrivacyOptions;
        std::function<Platform::Task<Switches>()> FetchSwitches;
    };

    explicit AdPermission(Sources sources) : sources(std::move(sources)) {}

    bool Allows(AdFormat format) const;

    void Refresh();
    void RefreshIfStale();

    // The player's choices about data, where there are any.
    bool HasPrivacyOptions() const { return consentAsked && sources.HasPrivacyOptions(); }
    void OpenPrivacyOptions();

private:
    using Self = std::shared_ptr<AdPermission>;
    static Platform::Task<> AskForConsentAsync(Self self);
    static Platform::Task<> FetchSwitchesAsync(Self self);
    static Platform::Task<> ShowPrivacyOptionsAsync(Self self);

    const Sources sources;
    bool consentAsked = false;
    Switches switches;
    bool refreshing = false;
    double nextRefreshAt = 0;
};

}  // namespace Pelmora::Bootstrap
