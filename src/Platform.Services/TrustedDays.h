#pragma once

#include <memory>
#include <string>

#include "Platform.Services/ServiceStore.h"

namespace Platform {

// The script that knows which day it is. It speaks JSON, as one at the other end of a network does.
class TrustedDays {
public:
    struct Answer {
        int Status;  // as in HTTP
        std::string Body;
    };

    explicit TrustedDays(std::shared_ptr<ServiceStore> store) : store(std::move(store)) {}

    // {"params":{"action":"day","timeZone":"Europe/Vienna"}} asks for the signed-in player's day, and
    // {"params":{"action":"delete"}} to forget what is known of them there.
    Task<Answer> CallAsync(std::string request) const;

    // The zone that this computer is set to.
    static std::string LocalTimeZone();

private:
    std::shared_ptr<ServiceStore> store;
};

}  // namespace Platform
