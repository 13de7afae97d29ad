#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "Platform.Services/ServiceStore.h"

namespace Platform {

// Today, as the services see it.
struct ServiceDay {
    std::string PlayerId;
    std::string Key;  // "yyyy-MM-dd"
    std::string TimeZone;
    std::int64_t UtcMilliseconds;
    std::int64_t NextMidnightUtcMilliseconds;
};

// Which day it is.
class TrustedDays {
public:
    explicit TrustedDays(std::shared_ptr<ServiceStore> store) : store(std::move(store)) {}

    // In a time zone. Fails when nobody is signed in.
    Task<ServiceDay> ReadAsync(std::string timeZone) const;
    // Before a player without an account goes for good. False: not now, try again.
    Task<bool> ForgetPlayerAsync() const;

    // The zone that this computer is set to.
    static std::string LocalTimeZone();

private:
    std::shared_ptr<ServiceStore> store;
};

}  // namespace Platform
