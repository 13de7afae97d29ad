#pragma once

#include <memory>
#include <string>

#include "Platform.Services/ServiceStore.h"

namespace Platform {

// The service that tells the trusted day: the server's date, not that of the player's computer.
class TrustedDays {
public:
    struct Answer {
        int Status;  // as in HTTP
        std::string Body;
    };

    explicit TrustedDays(std::shared_ptr<ServiceStore> store) : store(std::move(store)) {}

    // The request {"params":{"action":"day","timeZone":"Europe/Vienna"}} returns the signed-in player's day, and
    // {"params":{"action":"delete"}} deletes what this service knows about the player.
    Task<Answer> CallAsync(std::string request) const;

    // The time zone of this computer; "Etc/UTC" if it is unknown.
    static std::string LocalTimeZone();

private:
    std::shared_ptr<ServiceStore> store;
};

}  // namespace Platform
