#include "Platform.Services/ServiceStore.h"

#include <algorithm>

#include "Platform.Base/Files.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Text.h"
#include "Platform.Services/Troubles.h"

namespace Platform {

Database& ServiceStore::Open() {
    if (database && database->IsCurrent()) return *database;
    database = nullptr;
    // A shared folder may be missing for a moment. Do not create a new one: its database would have no players.
    if (wasOpen && !std::filesystem::exists(folder))
        throw IOException("The services' folder " + folder.string() + " is gone.");
    Files::CreateFolder(folder);
    // Tries the database, then its backup copy, and creates a new database if both are damaged.
    for (bool isRestoredCopy = false; !database; isRestoredCopy = true) {
        try {
            database = std::make_unique<Database>(File());
        } catch (const InvalidDataException&) {
            Repair(isRestoredCopy);
        }
    }
    wasOpen = true;
    return *database;
}

void ServiceStore::Repair(bool isRestoredCopy) const {
    try {
        const Database repaired(File());  // succeeds if another computer that shares the file has repaired it
        return;
    } catch (const InvalidDataException&) {
        LogFailureOnce("online services", std::current_exception());
    }
    const auto copy = Database::CopyOf(File()), damaged = folder / "services.db.damaged";
    // SQLite would otherwise write the damaged database's journal into the database that replaces it.
    Files::Delete(folder / "services.db-journal");
    if (std::filesystem::exists(copy)) Files::ReplaceKeeping(copy, File(), damaged);
    else if (isRestoredCopy) Files::Delete(File());  // the copy is damaged, too; `damaged` keeps the original file
    else Files::Rename(File(), damaged);
    Files::FlushFolder(folder);
}

Task<std::optional<Files::Mark>> ServiceStore::FindMarkAsync() {
    try {
        co_return co_await InTimeAsync([file = File()](const CancellationToken&) { return Files::FindMark(file); });
    } catch (const ServiceException&) {
        co_return std::nullopt;
    }
}

std::optional<std::string> ServiceStore::SimulatedTrouble(Database& database, std::string_view name) {
    return database.Find("SELECT value FROM troubles WHERE name = ?", {name});
}

Task<> ServiceStore::MakeTrouble(std::string name, std::string value) {
    const auto* known = std::ranges::find(Troubles, name, &KnownTrouble::Name);
    if (known == std::end(Troubles)) throw ArgumentException("The services know no trouble " + name + ".", "name");
    if (known->NeedsNumber && !value.empty() && !ParseInteger<std::int64_t>(value))
        throw ArgumentException("The trouble " + name + " needs a number.", "value");
    return Ask([name = std::move(name), value = std::move(value)](Database& database) {
        database.Query("DELETE FROM troubles WHERE name = ?", {name});
        if (!value.empty()) database.Query("INSERT INTO troubles VALUES (?, ?)", {name, value});
    });
}

}  // namespace Platform
