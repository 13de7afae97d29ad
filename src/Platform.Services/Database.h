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

    explicit Database(const std::filesystem::path& file);
    // What is left in a damaged file, in memory.
    static Database OfRemains(std::string_view file);

    // False when the file was taken away or replaced, or turned out to be damaged: then it is to be opened anew.
    bool IsCurrent() const;

    using Values = std::vector<std::string_view>;
    std::vector<Row> Query(std::string_view sql, const Values& values = {});
    // The rows that come before the first failure.
    std::vector<Row> QueryIntact(std::string_view sql, const Values& values = {});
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
    Database() = default;

    struct Close {
        void operator()(sqlite3* handle) const;
    };
    // Says whether all rows could be read.
    bool Read(std::string_view sql, const Values& values, std::vector<Row>& rows);
    [[noreturn]] void Fail();

    std::unique_ptr<sqlite3, Close> handle;
    bool isDamaged = false;
};

}  // namespace Platform
