#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Platform.Services/ServiceStore.h"

namespace Platform {

// Somebody whom the services know.
struct ServicePlayer {
    std::string Id;
    std::string Subject;  // who it is on every device; empty for a player without an account

    bool operator==(const ServicePlayer&) const = default;
};

// Who plays on this device. A player without an account is known on one device only; one with an account comes back
// wherever the same subject signs in.
class PlayerAccounts : public std::enable_shared_from_this<PlayerAccounts> {
public:
    explicit PlayerAccounts(std::shared_ptr<ServiceStore> store) : store(std::move(store)) {}

    // The signed-in player as of the last answer.
    const std::optional<ServicePlayer>& Current() const { return current; }

    // Asks again; none when nobody is signed in.
    Task<std::optional<ServicePlayer>> FetchAsync();
    // The player of this device as before, else a new one without an account; with `create` false that is a failure.
    Task<ServicePlayer> SignInAnonymouslyAsync(bool create = true);
    // The player with this account; without one a new one or, when `create` is false, a failure.
    Task<ServicePlayer> SignInAsync(std::string subject, bool create = true);
    // All players who have an account, signed in or not.
    Task<std::vector<ServicePlayer>> ListAsync() const;
    Task<> SignOutAsync();
    // Removes the signed-in player with the account and everything that the services keep for them.
    Task<> DeleteAsync();
    // Whether the player with this id did that. Anybody else whom the services do not know may come back, as when an old
    // copy of their store has taken its place.
    Task<bool> WasDeletedAsync(std::string id) const;

private:
    using Work = std::function<std::optional<ServicePlayer>(Database& database, const std::string& device)>;
    Task<std::optional<ServicePlayer>> ChangeAsync(Work work);

    const std::shared_ptr<ServiceStore> store;
    std::optional<ServicePlayer> current;
};

}  // namespace Platform
