#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Platform.Services/ServiceStore.h"

namespace Platform {

// Somebody else has changed the item in the meantime; nothing was written.
PLATFORM_EXCEPTION(CloudConflictException, Exception);

struct CloudItem {
    std::string Value;
    std::string Version;  // a new one after every write, also of equal content
    std::int64_t ModifiedUtcMilliseconds;
};

// A change to one item. It is made only while the item is as the writer knows it.
struct CloudWrite {
    std::string Key, Value;
    // The version that must be there still. Without one anything may be there.
    std::optional<std::string> ExpectedVersion = {};
    bool OnlyWhereNothingIs = false;
};

// The version that a protected item must still have; none: there must be no such item.
struct CloudProtectedVersion {
    std::string Key;
    std::optional<std::string> Version;
};

// What to load of the signed-in player's.
struct CloudQuery {
    std::vector<std::string> Keys;
    std::vector<std::string> ProtectedKeys = {};
    std::string KnownVersion = {};  // an item of this version comes without its value
    std::string Player = {};        // who it has to be; empty: whoever is signed in
};

// Texts that the services keep for the signed-in player. Protected ones are set by player support and only read here.
class CloudItems {
public:
    using Items = std::map<std::string, CloudItem, std::less<>>;
    using Versions = std::map<std::string, std::string, std::less<>>;

    explicit CloudItems(std::shared_ptr<ServiceStore> store) : store(std::move(store)) {}

    // Those that exist.
    Task<Items> LoadAsync(CloudQuery query) const;
    // Makes all of the changes or none, and returns the new versions. `player` as in a query. Throws a
    // CloudConflictException if `unchanged` is given and has another version by now.
    Task<Versions> SaveAsync(std::vector<CloudWrite> writes, std::string player = {},
        std::optional<CloudProtectedVersion> unchanged = {}) const;
    // What an item of any player holds, if it still has the version, or goes back to it, each writer having known what was
    // there. Where an old copy of the store has taken its place, it does not know what came after.
    Task<std::optional<std::string>> FollowAsync(std::string player, std::string key, std::string version) const;
    // Protected items stay.
    Task<> DeleteAllAsync() const;

    // For player support: sets a protected item of any player.
    Task<> ProtectAsync(std::string player, std::string key, std::string value) const;

private:
    std::shared_ptr<ServiceStore> store;
};

}  // namespace Platform
