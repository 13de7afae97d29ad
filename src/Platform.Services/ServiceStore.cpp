#include "Platform.Services/ServiceStore.h"

namespace Platform {

Database& ServiceStore::Open() {
    if (!database) database = std::make_unique<Database>(folder / "services.db");
    return *database;
}

std::optional<std::string> ServiceStore::Trouble(Database& database, std::string_view name) {
    return database.Find("SELECT value FROM troubles WHERE name = ?", {name});
}

Task<> ServiceStore::MakeTrouble(std::string name, std::string value) {
    return Ask([name = std::move(name), value = std::move(value)](Database& database) {
        database.Query("DELETE FROM troubles WHERE name = ?", {name});
        if (!value.empty()) database.Query("INSERT INTO troubles VALUES (?, ?)", {name, value});
    });
}

}  // namespace Platform
