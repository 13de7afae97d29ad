/*
 * Stores a player's texts in the table `items`, under a guard and a key. LoadAsync, SaveAsync and
 * DeleteAllAsync take the player from this device's session, while LoadByVersionAsync and
 * ProtectAsync are told the player and need no session. A write gives the item a new version.
 * Callers send back the version they last saw, so that SaveAsync can detect changes by others; it
 * notes the versions replaced this way in `past`, where LoadByVersionAsync still finds them.
 */
#include "Platform.Services/CloudItems.h"

#include <chrono>

#include "Platform.Base/Text.h"

namespace Platform {

namespace {

// The guard is part of the primary key of `items`, so an open and a protected item can share a
// key. Players' databases contain these words; with other words, existing rows would no longer be
// found.
constexpr std::string_view Open = "open", Protected = "protected";

void RequireConnection(Database& database) {
    if (ServiceStore::SimulatedTrouble(database, "cloud.offline")) throw ServiceException(ServiceException::Transport);
}

// The connection is checked first, so a game that is both offline and signed out gets Transport,
// not Refused. An empty `expected` accepts whoever is signed in.
std::string RequirePlayer(Database& database, const std::string& device, const std::string& expected = {}) {
    RequireConnection(database);
    const auto player = database.Find("SELECT player FROM sessions WHERE device = ?", {device});
    if (!player || (!expected.empty() && player != expected)) throw ServiceException(ServiceException::Refused);
    return *player;
}

std::string Put(
    Database& database, std::string_view player, std::string_view guard, std::string_view key, std::string_view value) {
    // The column `version` has integer affinity, so SQLite would convert an id that looks like a
    // number. The letter prevents this and lets IsKnownVersion tell these ids from the numbers of
    // older games.
    const auto version = "v" + NewGuid();
    const auto now =
        std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::system_clock::now().time_since_epoch())
            .count();
    database.Query("INSERT OR REPLACE INTO items VALUES (?, ?, ?, ?, ?, ?)",
        {player, guard, key, value, version, std::to_string(now)});
    return version;
}

// Whether an item of the player has this version now or had it before.
bool IsKnownVersion(Database& database, const std::string& player, const std::string& version) {
    // In older games, a version was a number: 17 for the 17th change of any item.
    if (const auto number = ParseInteger<std::int64_t>(version)) {
        const auto last = database.Find("SELECT value FROM facts WHERE name = 'version'");
        // If the counter stands at 20, version 17 is known and 21 is not. Without a counter, 0
        // applies and 17 is unknown.
        return number <= ParseInteger<std::int64_t>(last.value_or("0"));
    }
    const auto found = database.Find(
        "SELECT 1 FROM items WHERE version = ?1 AND player = ?2 "
        "UNION SELECT 1 FROM past WHERE version = ?1 AND player = ?2",
        {version, player});
    return found.has_value();
}

}  // namespace

Task<CloudItems::Items> CloudItems::LoadAsync(CloudQuery query) const {
    return store->Ask([device = store->Device(), query = std::move(query)](Database& database) {
        const auto player = RequirePlayer(database, device, query.Player);
        Items items;
        // If an item still has the version query.KnownVersion, its value stays empty: the caller already has the value.
        const auto load = [&](std::string_view guard, const std::vector<std::string>& keys) {
            for (const auto& key : keys)
                for (auto& row : database.Query("SELECT CASE version WHEN ? THEN '' ELSE value END, version, modified "
                                                "FROM items WHERE player = ? AND guard = ? AND key = ?",
                         {query.KnownVersion, player, guard, key}))
                    items.emplace(key, CloudItem{std::move(row[0]), std::move(row[1]), std::stoll(row[2])});
        };
        // If a key is in both lists, the open item is returned, because emplace keeps the entry
        // that is already there.
        load(Open, query.Keys);
        load(Protected, query.ProtectedKeys);
        return items;
    });
}

Task<CloudItems::Versions> CloudItems::SaveAsync(
    std::vector<CloudWrite> writes, std::string expectedPlayer, std::optional<CloudProtectedVersion> unchanged) const {
    const auto [versions, isAnswerLost] = co_await store->Ask([device = store->Device(), writes = std::move(writes),
                                                                  expectedPlayer, unchanged](Database& database) {
        const auto player = RequirePlayer(database, device, expectedPlayer);
        const auto versionOf = [&](std::string_view guard, const std::string& key) {
            return database.Find(
                "SELECT version FROM items WHERE player = ? AND guard = ? AND key = ?", {player, guard, key});
        };
        // Both sides are optional: a missing item equals an expected Version of none, so the
        // condition holds. If the item has been created since, the save is refused before the
        // first write.
        const bool hasProtectedChanged = unchanged && versionOf(Protected, unchanged->Key) != unchanged->Version;
        if (hasProtectedChanged || ServiceStore::SimulatedTrouble(database, "cloud.conflict"))
            throw CloudConflictException("The item has changed.");
        Versions made;
        for (const auto& write : writes) {
            const auto version = versionOf(Open, write.Key);
            // `version` includes earlier writes of this loop, so a second write to the same key
            // conflicts if it expects the version from before the call. An ExpectedVersion also
            // conflicts with a missing item.
            const bool hasChanged = write.ExpectedVersion && version != write.ExpectedVersion;
            const bool existsAlready = write.MustBeNew && version;
            if (hasChanged || existsAlready) throw CloudConflictException("The item has changed.");
            if (write.ExpectedVersion)  // LoadByVersionAsync must still know the replaced version
                database.Query("INSERT OR IGNORE INTO past VALUES (?, ?)", {*version, player});
            made[write.Key] = Put(database, player, Open, write.Key, write.Value);
        }
        if (ServiceStore::SimulatedTrouble(database, "cloud.blank-version"))
            for (auto& [key, version] : made) version.clear();
        if (const auto key = ServiceStore::SimulatedTrouble(database, "cloud.missing-version")) made.erase(*key);
        // Simulates that the game gets no answer, although the items are stored.
        return std::pair(std::move(made), ServiceStore::SimulatedTrouble(database, "cloud.lost-answer").has_value());
    });
    // Thrown only after Ask has finished, so the items stay stored. Repeating the save with the
    // same ExpectedVersion then causes a conflict, because the first attempt has replaced that
    // version.
    if (isAnswerLost) throw ServiceException(ServiceException::TimedOut);
    co_return versions;
}

Task<std::optional<std::string>> CloudItems::LoadByVersionAsync(
    std::string player, std::string key, std::string version) const {
    return store->Ask([player = std::move(player), key = std::move(key), version = std::move(version)](
                          Database& database) -> std::optional<std::string> {
        RequireConnection(database);
        if (!IsKnownVersion(database, player, version)) return std::nullopt;
        // The caller gets the current value, even if `version` is an earlier one.
        return database.Find("SELECT value FROM items WHERE player = ? AND guard = ? AND key = ?", {player, Open, key});
    });
}

Task<> CloudItems::DeleteAllAsync() const {
    return store->Ask([device = store->Device()](Database& database) {
        const auto player = RequirePlayer(database, device);
        database.Query("DELETE FROM items WHERE player = ? AND guard = ?", {player, Open});
        database.Query("DELETE FROM past WHERE player = ?", {player});
    });
}

// Setting the same value again also changes the version, so a SaveAsync whose `unchanged` names
// the old one is refused.
Task<> CloudItems::ProtectAsync(std::string player, std::string key, std::string value) const {
    return store->Ask([player = std::move(player), key = std::move(key), value = std::move(value)](
                          Database& database) { Put(database, player, Protected, key, value); });
}

}  // namespace Platform
