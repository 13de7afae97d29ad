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
    // A folder that was there may come back, as a shared one does: new services in its place would know nobody.
    if (wasOpen && !std::filesystem::exists(folder))
        throw IOException("The services' folder " + folder.string() + " is gone.");
    const auto file = File();
    Files::CreateFolder(folder);
    const Files::FolderLock others(folder);
    try {
        database = std::make_unique<Database>(file);
    } catch (const InvalidDataException&) {
        // Nothing in it is worth a game without services for ever: the player's save lies elsewhere.
        LogFailure("online services", std::current_exception());
        Files::Delete(folder / "services.db-journal");
        Files::Rename(file, folder / "services.db.damaged");
        database = std::make_unique<Database>(file);
    }
    wasOpen = true;
    return *database;
}

std::optional<std::string> ServiceStore::Trouble(Database& database, std::string_view name) {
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
