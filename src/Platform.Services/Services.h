#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>

#include "Platform.Base/Tasks/AsyncLock.h"
#include "Platform.Services/AdNetwork.h"
#include "Platform.Services/CloudItems.h"
#include "Platform.Services/PlayerAccounts.h"
#include "Platform.Services/TrustedDays.h"

namespace Platform {

// What a build of the game is to the services. Accounts and saves belong to one environment of one project.
struct ServiceProject {
    std::string Id;
    std::string Environment = "local";
    std::optional<AdUnits> Ads = AdUnits();  // none in a build without ads
};

// The online services of a phone, on this computer: accounts, a cloud save, the trusted day, ads. They are what players
// really use, and answer like those far away: a turn later, and not always.
struct OnlineServices {
    // The services of the game whose data lies in a folder. They keep theirs in the folder PELMORA_SERVICES or, without
    // that, beside it; there each environment but the first has a folder of its own.
    static std::shared_ptr<OnlineServices> Open(const std::filesystem::path& dataFolder, ServiceProject project = {});

    explicit OnlineServices(std::shared_ptr<ServiceStore> store, ServiceProject project = {})
        : Project(std::move(project)), Store(store), Accounts(std::make_shared<PlayerAccounts>(store)), Cloud(store),
          Days(store), Ads(Project.Ads ? std::optional(AdNetwork(store, *Project.Ads)) : std::nullopt) {}

    const ServiceProject Project;

    // Held by whoever changes the signed-in player, or works with what belongs to that player. It is not re-entrant.
    AsyncLock AccountLock;

    const std::shared_ptr<ServiceStore> Store;
    const std::shared_ptr<PlayerAccounts> Accounts;
    const CloudItems Cloud;
    const TrustedDays Days;
    const std::optional<AdNetwork> Ads;
};

}  // namespace Platform
