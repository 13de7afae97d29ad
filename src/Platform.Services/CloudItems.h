#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Platform.Services/ServiceStore.h"

namespace Platform {

// Thrown if another device has changed an item first. Nothing is written then.
PLATFORM_EXCEPTION(CloudConflictException, Exception);

struct CloudItem {
    std::string Value;
    std::string Version;  // changes with every write, even of the same value
    std::int64_t ModifiedUtcMilliseconds;
};

// A new value for one item.
struct CloudWrite {
    std::string Key, Value;
    // The change is refused if the item now has another version than this. If none, any version is accepted.
    std::optional<std::string> ExpectedVersion = {};
    bool MustBeNew = false;  // refused if the item already exists
};

// A condition for changing other items: the item `Key`, which only player support can change, still has this version.
// If Version is none, the condition is that the item does not exist.
struct CloudProtectedVersion {
    std::string Key;
    std::optional<std::string> Version;
};

// The items of the signed-in player that LoadAsync should return.
struct CloudQuery {
    std::vector<std::string> Keys;
    std::vector<std::string> ProtectedKeys = {};
    std::string KnownVersion = {};  // an item with this version is returned without its value
    std::string Player = {};        // id of the player who must be signed in; empty: any player
};

// Texts that the services keep in the cloud for the signed-in player. Player support sets the protected ones; the game
// only reads them.
class CloudItems {
public:
    using Items = std::map<std::string, CloudItem, std::less<>>;
    using Versions = std::map<std::string, std::string, std::less<>>;

    explicit CloudItems(std::shared_ptr<ServiceStore> store) : store(std::move(store)) {}

    // Returns the items that the query names, without those that do not exist.
    Task<Items> LoadAsync(CloudQuery query) const;
    // Makes all changes and returns the new versions. Throws a CloudConflictException, and changes nothing, if another
    // device has changed one of the items or the item `unchanged`. If `player` is not empty, this player must be signed
    // in.
    Task<Versions> SaveAsync(std::vector<CloudWrite> writes, std::string player = {},
        std::optional<CloudProtectedVersion> unchanged = {}) const;
    // Returns the item's current value if `version` is or was the version of any of the player's items; otherwise none.
    // An earlier version only counts if the write that replaced it named it as ExpectedVersion. The player need not be
    // signed in.
    Task<std::optional<std::string>> LoadByVersionAsync(std::string player, std::string key, std::string version) const;
    // Deletes the signed-in player's items, except those that player support has set.
    Task<> DeleteAllAsync() const;

    // For player support: sets an item for any player. The game can read this item, but neither change nor delete it.
    Task<> ProtectAsync(std::string player, std::string key, std::string value) const;

private:
    std::shared_ptr<ServiceStore> store;
};

}  // namespace Platform
