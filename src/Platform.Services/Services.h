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

// How a build of the game identifies itself to the services. Accounts and cloud saves belong to one environment of one
// project.
struct ServiceProject {
    std::string Id;
    std::string Environment = "local";
    std::optional<AdUnits> Ads = AdUnits();  // none if the build has no ads
};

// The online services: accounts, cloud save, server date and ads. They run on this computer, also in the released game.
// Like remote services, they can be slow or fail.
struct OnlineServices {
    // Opens the services of the game with this data folder. Their files are in $PELMORA_SERVICES, or else in
    // dataFolder/services. Environments other than "local" have a subfolder there.
    static std::shared_ptr<OnlineServices> Open(const std::filesystem::path& dataFolder, ServiceProject project = {});

    explicit OnlineServices(std::shared_ptr<ServiceStore> store, ServiceProject project = {})
        : Project(std::move(project)), Store(store), Accounts(std::make_shared<PlayerAccounts>(store)), Cloud(store),
          Days(store), Ads(Project.Ads ? std::optional(AdNetwork(store, *Project.Ads)) : std::nullopt) {}

    const ServiceProject Project;

    // Hold this lock to sign in or out, or to use data of the signed-in player. It is not re-entrant.
    AsyncLock AccountLock;

    const std::shared_ptr<ServiceStore> Store;
    const std::shared_ptr<PlayerAccounts> Accounts;
    const CloudItems Cloud;
    const TrustedDays Days;
    const std::optional<AdNetwork> Ads;
};

}  // namespace Platform
