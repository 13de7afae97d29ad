#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Platform.Services/ServiceStore.h"

namespace Platform {

// Thrown if an item has been changed elsewhere in the meantime. Nothing was written.
PLATFORM_EXCEPTION(CloudConflictException, Exception);

struct CloudItem {
    std::string Value;
    std::string Version;  // changes with every write, even of the same value
    std::int64_t ModifiedUtcMilliseconds;
};

// A change of one item. It is refused if another device has changed the item since the writer read it.
struct CloudWrite {
    std::string Key, Value;
    // The version that the item must still have. Without one, the item may have any version or not exist.
    std::optional<std::string> ExpectedVersion = {};
    bool MustBeNew = false;  // refused if the item already exists
};

// The version that a protected item must still have; none: there must be no such item.
struct CloudProtectedVersion {
    std::string Key;
    std::optional<std::string> Version;
};

// Says which items of the signed-in player LoadAsync returns.
struct CloudQuery {
    std::vector<std::string> Keys;
    std::vector<std::string> ProtectedKeys = {};
    std::string KnownVersion = {};  // an item that still has this version comes without its value
    std::string Player = {};        // id of the player who must be signed in; empty: any player
};

// Texts that the services keep in the cloud for the signed-in player. Player support sets the protected ones; the game
// only reads them.
class CloudItems {
public:
    using Items = std::map<std::string, CloudItem, std::less<>>;
    using Versions = std::map<std::string, std::string, std::less<>>;

    explicit CloudItems(std::shared_ptr<ServiceStore> store) : store(std::move(store)) {}

    // Returns the items that exist.
    Task<Items> LoadAsync(CloudQuery query) const;
    // Makes all of the changes or none, and returns the new versions. `player` is the id of the player who must be
    // signed in; empty: any player. Throws a CloudConflictException if `unchanged` names an item that now has another
    // version.
    Task<Versions> SaveAsync(std::vector<CloudWrite> writes, std::string player = {},
        std::optional<CloudProtectedVersion> unchanged = {}) const;
    // Follows the history of any player's item from `version` to the current value, and returns that. None if a device
    // has replaced `version` without reading it, or if the services were restored from an old copy.
    Task<std::optional<std::string>> FollowAsync(std::string player, std::string key, std::string version) const;
    // Deletes the signed-in player's items, except protected ones.
    Task<> DeleteAllAsync() const;

    // For player support: sets a protected item of any player.
    Task<> ProtectAsync(std::string player, std::string key, std::string value) const;

private:
    std::shared_ptr<ServiceStore> store;
};

}  // namespace Platform
