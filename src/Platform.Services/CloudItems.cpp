#include "Platform.Services/CloudItems.h"

#include <chrono>

namespace Platform {

namespace {

constexpr std::string_view Open = "open", Protected = "protected";

std::string RequirePlayer(Database& database, const std::string& device) {
    if (ServiceStore::Trouble(database, "cloud.offline")) throw ServiceException(ServiceException::Transport);
    const auto player = database.Find("SELECT player FROM sessions WHERE device = ?", {device});
    if (!player) throw ServiceException(ServiceException::Refused);
    return *player;
}

std::string Put(
    Database& database, std::string_view player, std::string_view guard, std::string_view key, std::string_view value) {
    database.Query(
        "INSERT INTO facts VALUES ('version', '1') ON CONFLICT (name) DO UPDATE SET value = CAST(value AS INTEGER) + "
        "1");
    const auto version = database.Find("SELECT value FROM facts WHERE name = 'version'").value();
    const auto now =
        std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::system_clock::now().time_since_epoch())
            .count();
    database.Query("INSERT OR REPLACE INTO items VALUES (?, ?, ?, ?, ?, ?)",
        {player, guard, key, value, version, std::to_string(now)});
    return version;
}

}  // namespace

Task<CloudItems::Items> CloudItems::LoadAsync(std::vector<std::string> keys, bool areProtected) const {
    return store->Ask([device = store->Device(), keys = std::move(keys), areProtected](Database& database) {
        const auto player = RequirePlayer(database, device);
        Items items;
        for (const auto& key : keys)
            for (const auto& row :
                database.Query("SELECT value, version, modified FROM items WHERE player = ? AND guard = ? AND key = ?",
                    {player, areProtected ? Protected : Open, key}))
                items.emplace(key, CloudItem{row[0], row[1], std::stoll(row[2])});
        return items;
    });
}

Task<std::vector<std::string>> CloudItems::ListKeysAsync() const {
    return store->Ask([device = store->Device()](Database& database) {
        const auto player = RequirePlayer(database, device);
        std::vector<std::string> keys;
        for (const auto& row :
            database.Query("SELECT key FROM items WHERE player = ? AND guard = ? ORDER BY key", {player, Open}))
            keys.push_back(row[0]);
        return keys;
    });
}

Task<CloudItems::Versions> CloudItems::SaveAsync(std::vector<CloudWrite> writes) const {
    const auto sent = std::make_shared<std::optional<int>>();
    const auto versions = co_await store->Ask([device = store->Device(), writes = std::move(writes), sent](
                                                  Database& database) {
        const auto player = RequirePlayer(database, device);
        if (ServiceStore::Trouble(database, "cloud.conflict")) throw CloudConflictException("The item has changed.");
        Versions made;
        for (const auto& write : writes) {
            const auto version = database.Find(
                "SELECT version FROM items WHERE player = ? AND guard = ? AND key = ?", {player, Open, write.Key});
            if ((write.ExpectedVersion && version != write.ExpectedVersion) || (write.OnlyWhereNothingIs && version))
                throw CloudConflictException("The item has changed.");
            made[write.Key] = Put(database, player, Open, write.Key, write.Value);
        }
        if (ServiceStore::Trouble(database, "cloud.blank-version"))
            for (auto& [key, version] : made) version.clear();
        if (const auto key = ServiceStore::Trouble(database, "cloud.missing-version")) made.erase(*key);
        if (ServiceStore::Trouble(database, "cloud.lost-answer")) *sent = ServiceException::TimedOut;
        return made;
    });
    if (*sent) throw ServiceException(**sent);
    co_return versions;
}

Task<> CloudItems::DeleteAllAsync() const {
    return store->Ask([device = store->Device()](Database& database) {
        database.Query("DELETE FROM items WHERE player = ? AND guard = ?", {RequirePlayer(database, device), Open});
    });
}

Task<> CloudItems::ProtectAsync(std::string player, std::string key, std::string value) const {
    return store->Ask([player = std::move(player), key = std::move(key), value = std::move(value)](
                          Database& database) { Put(database, player, Protected, key, value); });
}

}  // namespace Platform
