/*
 * Signs players in and out by linking this device to a player in the table `sessions`. The methods
 * that change or fetch the sign-in pass a function to ChangeAsync, which runs it on the database
 * and keeps the resulting player in `current`. ListAsync and WasDeletedAsync ask the store
 * directly and leave `current` alone. Functions that change the sign-in update the database's
 * backup copy after their last write, so that the copy includes it.
 */
#include "Platform.Services/PlayerAccounts.h"

#include "Platform.Base/Text.h"

namespace Platform {

namespace {

// Returns none if the device has no session or its player no longer exists. An anonymous player
// has an empty subject here, because Query turns NULL into an empty text.
std::optional<ServicePlayer> PlayerOf(Database& database, const std::string& device) {
    const auto rows =
        database.Query("SELECT id, subject FROM players JOIN sessions ON player = id WHERE device = ?", {device});
    if (rows.empty()) return std::nullopt;
    return ServicePlayer{rows[0][0], rows[0][1]};
}

void Open(Database& database, const std::string& device, const std::string& player) {
    database.Query("INSERT OR REPLACE INTO sessions VALUES (?, ?)", {device, player});
    database.KeepCopy();  // if the database is damaged later, its backup must contain this sign-in
}

std::string Create(Database& database, const std::string& subject) {
    const auto id = NewGuid();
    // `subject` is UNIQUE, which allows many NULLs but only one empty text. With empty texts,
    // creating a second anonymous player would fail.
    if (subject.empty()) database.Query("INSERT INTO players VALUES (?, NULL)", {id});
    else database.Query("INSERT INTO players VALUES (?, ?)", {id, subject});
    return id;
}

// Waits for a sign-in and returns its player. A refused sign-in throws, so `answer` always contains a player.
Task<ServicePlayer> Require(Task<std::optional<ServicePlayer>> answer) {
    co_return (co_await answer).value();
}

}  // namespace

Task<std::optional<ServicePlayer>> PlayerAccounts::ChangeAsync(Work work) {
    // If the work throws, the assignment is not reached and `current` keeps the previous player.
    current = co_await store->Ask([device = store->Device(), work](Database& database) {
        if (const auto code = ServiceStore::SimulatedTrouble(database, "accounts.fail"))
            throw ServiceException(std::stoi(*code));
        return work(database, device);
    });
    co_return current;
}

Task<std::optional<ServicePlayer>> PlayerAccounts::FetchAsync() {
    return ChangeAsync(PlayerOf);
}

Task<ServicePlayer> PlayerAccounts::SignInAnonymouslyAsync(bool create) {
    return Require(ChangeAsync([create](Database& database, const std::string& device) {
        // A device that is already signed in keeps its player, even one with a subject. So
        // repeated calls do not create more players.
        if (const auto known = PlayerOf(database, device)) return known;
        if (!create) throw ServiceException(ServiceException::Refused);
        Open(database, device, Create(database, ""));
        return PlayerOf(database, device);
    }));
}

Task<ServicePlayer> PlayerAccounts::SignInAsync(std::string subject, bool create) {
    return Require(ChangeAsync([subject = std::move(subject), create](Database& database, const auto& device) {
        auto player = database.Find("SELECT id FROM players WHERE subject = ?", {subject});
        if (!player && !create) throw ServiceException(ServiceException::Refused);
        if (!player) player = Create(database, subject);
        // Replaces the device's session, if it has one. The former player stays in `players`, and
        // sessions of other devices are not affected.
        Open(database, device, *player);
        return PlayerOf(database, device);
    }));
}

Task<std::vector<ServicePlayer>> PlayerAccounts::ListAsync() const {
    return store->Ask([](Database& database) {
        std::vector<ServicePlayer> players;
        for (auto& row : database.Query("SELECT id, subject FROM players WHERE subject IS NOT NULL"))
            players.push_back({std::move(row[0]), std::move(row[1])});
        return players;
    });
}

Task<> PlayerAccounts::SignOutAsync() {
    co_await ChangeAsync([](Database& database, const std::string& device) {
        database.Query("DELETE FROM sessions WHERE device = ?", {device});
        database.KeepCopy();  // the player's progress may now exist only in this database, so back up the database
        // Returning none clears `current`. Signing out without a session is no error: the DELETE
        // then matches no row.
        return std::optional<ServicePlayer>();
    });
}

Task<> PlayerAccounts::DeleteAsync() {
    co_await ChangeAsync([](Database& database, const std::string& device) {
        const auto player = PlayerOf(database, device);
        if (!player) throw ServiceException(ServiceException::Refused);
        // Each text completes a statement, such as "DELETE FROM players WHERE id = ?". This ends
        // the player's sessions on all devices and, unlike CloudItems::DeleteAllAsync, also
        // removes protected items.
        for (const char* table :
            {"sessions WHERE player", "items WHERE player", "past WHERE player", "players WHERE id"})
            database.Query(std::string("DELETE FROM ") + table + " = ?", {player->Id});
        database.Query("INSERT INTO deleted VALUES (?)", {player->Id});
        database.KeepCopy();  // otherwise the database's backup would still contain the player
        return std::optional<ServicePlayer>();
    });
}

// Needs no sign-in. An id that never existed gives false, just like that of an existing player.
Task<bool> PlayerAccounts::WasDeletedAsync(std::string id) const {
    return store->Ask([id = std::move(id)](Database& database) {
        return database.Find("SELECT 1 FROM deleted WHERE player = ?", {id}).has_value();
    });
}

}  // namespace Platform
