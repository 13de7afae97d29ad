#include "Platform.Services/Database.h"

#include <chrono>
#include <thread>

#include <sqlite3.h>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/Worker.h"

namespace Platform {

namespace {

// SQLite calls this while another connection has locked the database. Returns 1 to try again, or 0 to give up.
int WaitForOthers(void*, int) {
    if (IsProgramEnding()) return 0;
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return 1;
}

struct Finish {
    void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};

struct Table {
    std::string_view Name, Columns;

    std::string Description() const { return "CREATE TABLE " + std::string(Name) + " (" + std::string(Columns) + ")"; }
};

// Players already have databases with these tables. You may add tables, but never change one that was released.
//
// `past` contains the ids of earlier versions of cloud items, so that a device can ask whether the current version is
// based on the one it knows. `deleted` contains the ids of players who deleted their accounts.
constexpr Table Tables[] = {
    {"players", "id TEXT PRIMARY KEY, subject TEXT UNIQUE"},
    {"sessions", "device TEXT PRIMARY KEY, player TEXT NOT NULL"},
    {"items",
        "player TEXT, guard TEXT, key TEXT, value TEXT NOT NULL, version INTEGER NOT NULL,\n"
        "    modified INTEGER NOT NULL, PRIMARY KEY (player, guard, key)"},
    {"past", "version TEXT PRIMARY KEY, player TEXT NOT NULL"},
    {"deleted", "player TEXT PRIMARY KEY"},
    {"consents", "device TEXT PRIMARY KEY, wantsAds TEXT NOT NULL"},
    {"facts", "name TEXT PRIMARY KEY, value TEXT NOT NULL"},
    {"troubles", "name TEXT PRIMARY KEY, value TEXT NOT NULL"},
};

// Returns a row if SQLite's list of tables is damaged: a table has the name ?1 but not the SQL text ?2, or the reverse.
// Ignores SQL texts of another length: a newer version of the game has written them.
constexpr const char* FindDamagedTable =
    "SELECT 1 FROM sqlite_master WHERE length(sql) = length(?2) AND (name = ?1) <> (sql = ?2)";

}  // namespace

void Database::Close::operator()(sqlite3* open) const {
    sqlite3_close(open);
}

Database::Database(const std::filesystem::path& file) : copy(CopyOf(file)) {
    Files::CreateFolder(file.parent_path());
    sqlite3* opened = nullptr;
    const int result = sqlite3_open_v2(
        file.c_str(), &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_FULLMUTEX, nullptr);
    handle.reset(opened);
    if (result != SQLITE_OK) throw IOException("The services' store " + file.string() + " cannot be opened.");
    sqlite3_busy_handler(opened, WaitForOthers, nullptr);
    // Never switch on the write-ahead log: it fails in a folder that several computers share.
    Query("PRAGMA synchronous = NORMAL");
    Transaction opening(*this);
    // If there is a backup copy, an empty database is not new, but damaged. ServiceStore then restores the copy.
    if (!Find("SELECT 1 FROM sqlite_master") && std::filesystem::exists(copy))
        throw InvalidDataException("The services' store is gone.");
    for (const auto& table : Tables) {
        const auto description = table.Description();
        if (Find(FindDamagedTable, {table.Name, description}))
            throw InvalidDataException("The services' store has forgotten what is in it.");
        if (!Find("SELECT 1 FROM sqlite_master WHERE name = ?", {table.Name})) Query(description);
    }
    KeepCopy();
    opening.Commit();
}

std::filesystem::path Database::CopyOf(const std::filesystem::path& file) {
    return file.string() + ".bak";
}

std::string Database::Bytes() const {
    sqlite3_int64 size = 0;
    const std::unique_ptr<unsigned char, void (*)(void*)> bytes(
        sqlite3_serialize(handle.get(), "main", &size, 0), sqlite3_free);
    if (!bytes) throw IOException("The services' store cannot be copied.");
    return {reinterpret_cast<const char*>(bytes.get()), static_cast<std::size_t>(size)};
}

void Database::KeepCopy() {
    const auto health = Find("PRAGMA integrity_check(1)");
    isDamaged = health != "ok";
    if (isDamaged) throw InvalidDataException("The services' store is damaged: " + health.value_or(""));
    const auto unfinished = copy.string() + ".new";
    try {
        Files::Delete(unfinished);
        Files::WriteNew(unfinished, Bytes());
        Files::Rename(unfinished, copy);
        Files::FlushFolder(copy.parent_path());
    } catch (const IOException&) {  // such as a full disk; the database itself is fine
        LogFailureOnce("online services", std::current_exception());
        std::error_code failure;
        std::filesystem::remove(unfinished, failure);  // on a full disk, the save needs the room
    }
}

void Database::Fail() {
    const std::string message = std::string("The services' store: ") + sqlite3_errmsg(handle.get());
    const int code = sqlite3_errcode(handle.get());
    // An SQLITE_ERROR usually means wrong SQL. The game's SQL is correct, so the file must be damaged.
    isDamaged = code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_ERROR;
    if (isDamaged) throw InvalidDataException(message);
    throw IOException(message);
}

bool Database::IsCurrent() const {
    int hasMoved = 0;
    sqlite3_file_control(handle.get(), "main", SQLITE_FCNTL_HAS_MOVED, &hasMoved);
    return !hasMoved && !isDamaged;
}

std::vector<Database::Row> Database::Query(std::string_view sql, const Values& values) {
    sqlite3_stmt* prepared = nullptr;
    if (sqlite3_prepare_v2(handle.get(), sql.data(), static_cast<int>(sql.size()), &prepared, nullptr) != SQLITE_OK)
        Fail();
    const std::unique_ptr<sqlite3_stmt, Finish> statement(prepared);
    for (int position = 0; const auto value : values)
        sqlite3_bind_text(prepared, ++position, value.data(), static_cast<int>(value.size()), SQLITE_TRANSIENT);

    std::vector<Row> rows;
    int step;
    while ((step = sqlite3_step(prepared)) == SQLITE_ROW) {
        auto& row = rows.emplace_back();
        for (int column = 0; column < sqlite3_column_count(prepared); ++column) {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(prepared, column));
            row.emplace_back(text ? text : "", static_cast<std::size_t>(sqlite3_column_bytes(prepared, column)));
        }
    }
    if (step != SQLITE_DONE) Fail();
    return rows;
}

std::optional<std::string> Database::Find(std::string_view sql, const Values& values) {
    const auto rows = Query(sql, values);
    return rows.empty() ? std::nullopt : std::optional(rows.front().front());
}

Database::Transaction::Transaction(Database& database) : database(database) {
    database.Query("BEGIN IMMEDIATE");
}

Database::Transaction::~Transaction() {
    if (isOpen) sqlite3_exec(database.handle.get(), "ROLLBACK", nullptr, nullptr, nullptr);
}

void Database::Transaction::Commit() {
    database.Query("COMMIT");
    isOpen = false;
}

}  // namespace Platform
