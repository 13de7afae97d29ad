#pragma once

#include <functional>
#include <memory>
#include <set>
#include <string>

#include "Platform.Base/Tasks/Task.h"

namespace Pelmora::Bootstrap {

enum class AdFormat { PauseBanner, Rewarded, Interstitial };

// Whether ads may be shown: their makers can switch off each format from afar. The switches are asked for again from
// time to time, and until the answer is there, there are no ads. Players need not consent to anything: nothing about
// them leaves the computer.
class AdPermission : public std::enable_shared_from_this<AdPermission> {
public:
    using Switches = std::set<std::string, std::less<>>;  // the names of those that are on
    using Fetch = std::function<Platform::Task<Switches>()>;

    explicit AdPermission(Fetch fetch) : fetch(std::move(fetch)) {}

    bool Allows(AdFormat format) const;

    void Refresh();
    void RefreshIfStale();

private:
    Platform::Task<> RefreshAsync();

    const Fetch fetch;
    Switches switches;
    bool refreshing = false;
    double nextRefreshAt = 0;
};

}  // namespace Pelmora::Bootstrap
