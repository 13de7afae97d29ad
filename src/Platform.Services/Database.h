#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;

namespace Platform {

// The database in which the online services store their data. All values are texts. Calls wait while another program or
// computer writes, so use this class only on worker threads. Throws an InvalidDataException if the file is damaged, or
// an IOException after any other failure.
class Database {
public:
    using Row = std::vector<std::string>;

    // Opens or creates the file and updates its backup copy.
    explicit Database(const std::filesystem::path& file);
    static std::filesystem::path CopyOf(const std::filesystem::path& file);
    // Updates the backup copy. The caller must have begun a transaction, so that no other computer changes the database
    // meanwhile. Throws an InvalidDataException if the database is damaged. If the disk is full, the old copy stays.
    void KeepCopy();
    // Returns the content of the whole file, with the changes of the current transaction.
    std::string Bytes() const;

    // False if the file was deleted, replaced or found damaged. The caller must then open it again.
    bool IsCurrent() const;

    using Values = std::vector<std::string_view>;
    std::vector<Row> Query(std::string_view sql, const Values& values = {});
    // The first value of the first row, or none if there is no row.
    std::optional<std::string> Find(std::string_view sql, const Values& values = {});

    // While this exists, only this Database can write. Without Commit, all changes are undone.
    class Transaction {
    public:
        explicit Transaction(Database& database);
        ~Transaction();
        Transaction(const Transaction&) = delete;
        void Commit();

    private:
        Database& database;
        bool isOpen = true;
    };

private:
    struct Close {
        void operator()(sqlite3* handle) const;
    };
    [[noreturn]] void Fail();

    const std::filesystem::path copy;
    std::unique_ptr<sqlite3, Close> handle;
    bool isDamaged = false;
};

}  // namespace Platform
