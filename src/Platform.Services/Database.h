#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;

namespace Platform {

// The services' tables. Everything goes in and comes out as text. Several games may have them open at once: a change is
// made whole or not at all, and each waits its turn, however long that takes. For worker threads; a failure is an
// IOException, or an InvalidDataException when the file is damaged.
class Database {
public:
    using Row = std::vector<std::string>;

    // Keeps a copy, too.
    explicit Database(const std::filesystem::path& file);
    static std::filesystem::path CopyOf(const std::filesystem::path& file);
    // For the day on which the store is damaged; fails when that is today. Within a transaction: nobody else writes then.
    // Where there is no room for a copy, the last one stays.
    void KeepCopy();
    // The whole file, as this transaction sees it.
    std::string Bytes() const;

    // False when the file was taken away or replaced, or turned out to be damaged: then it is to be opened anew.
    bool IsCurrent() const;

    using Values = std::vector<std::string_view>;
    std::vector<Row> Query(std::string_view sql, const Values& values = {});
    // The first value of the first row, or none.
    std::optional<std::string> Find(std::string_view sql, const Values& values = {});

    // Holds off all others until it goes. What was not committed is undone.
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
