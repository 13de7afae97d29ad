#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Platform.Services/ServiceStore.h"

namespace Platform {

struct ServicePlayer {
    std::string Id;
    std::string Subject;  // the name of the account, the same on every device; empty without an account

    bool operator==(const ServicePlayer&) const = default;
};

// Signs players in and out on this device. A player without an account exists only on one device; a player with an
// account can sign in on any device.
class PlayerAccounts : public std::enable_shared_from_this<PlayerAccounts> {
public:
    explicit PlayerAccounts(std::shared_ptr<ServiceStore> store) : store(std::move(store)) {}

    // The signed-in player when the services last answered; none if no player was signed in.
    const std::optional<ServicePlayer>& Current() const { return current; }

    // Asks the services for the signed-in player. None if signed out.
    Task<std::optional<ServicePlayer>> FetchAsync();
    // Returns the signed-in player. If there is none, creates one without an account or, if `create` is false, throws a
    // ServiceException.
    Task<ServicePlayer> SignInAnonymouslyAsync(bool create = true);
    // Signs in the player with this account. If the account does not exist, creates it or, if `create` is false, throws
    // a ServiceException.
    Task<ServicePlayer> SignInAsync(std::string subject, bool create = true);
    // All players who have an account, signed in or not.
    Task<std::vector<ServicePlayer>> ListAsync() const;
    Task<> SignOutAsync();
    // Deletes the signed-in player, the account and all data that the services keep for the player.
    Task<> DeleteAsync();
    // Whether this player has deleted the account. False if the player is unknown for another reason: the services may
    // have been restored from an old copy.
    Task<bool> WasDeletedAsync(std::string id) const;

private:
    using Work = std::function<std::optional<ServicePlayer>(Database& database, const std::string& device)>;
    Task<std::optional<ServicePlayer>> ChangeAsync(Work work);

    const std::shared_ptr<ServiceStore> store;
    std::optional<ServicePlayer> current;
};

}  // namespace Platform
