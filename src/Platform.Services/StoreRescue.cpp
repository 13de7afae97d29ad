#include "Platform.Services/StoreRescue.h"

#include <algorithm>
#include <map>

#include "Platform.Base/Files.h"
#include "Platform.Services/Database.h"

namespace Platform {

namespace {

// Takes the place of what is lost of an entry. No career reads like this, so the game tells its player.
constexpr std::string_view Lost = "0";

// The first page tells where everything is. Every store begins with the same bytes, but for a list of free pages and some
// counts that can be done without.
constexpr std::size_t PageSize = 4096, HeaderSize = 100, FreeList = 32, FreeListEnd = 40, CountCheck = 92;

using Names = std::vector<std::string>;

Names FirstOf(std::vector<Database::Row> rows) {
    Names names;
    for (auto& row : rows) names.push_back(std::move(row[0]));
    return names;
}

std::string Join(const Names& names) {
    std::string list;
    for (const auto& name : names) list += (list.empty() ? "" : ", ") + name;
    return list;
}

std::size_t Count(std::string_view text, std::string_view file) {
    std::size_t count = 0;
    for (auto at = file.find(text); at != file.npos; at = file.find(text, at + 1)) ++count;
    return count;
}

// Of two readings of the same, the one that the file has more often is right, or whose beginning it has more often: an id
// stands in many places, and the names of players begin alike.
bool IsLessLikely(std::string_view reading, std::string_view other, std::string_view file) {
    for (; !reading.empty() && !other.empty(); reading.remove_suffix(1), other.remove_suffix(1)) {
        const auto count = Count(reading, file), otherCount = Count(other, file);
        if (count != otherCount) return count < otherCount;
        if (reading.size() != other.size()) break;
    }
    return reading.size() < other.size();
}

// By their number in the table, and by column. A table and its indexes may read differently.
using Entries = std::map<std::string, std::map<std::string, Names>>;

// Put together from the table and its indexes, each of them read from both ends up to where it is damaged.
Entries ReadEntries(const std::string& table, const Names& columns, Database& damaged, Database& fresh) {
    Entries entries;
    const auto read = [&](const Names& wanted, const std::string& how) {
        for (const auto& row : damaged.QueryIntact("SELECT rowid, " + Join(wanted) + " FROM " + table + how))
            for (std::size_t column = 0; column < wanted.size(); ++column) {
                auto& readings = entries[row[0]][wanted[column]];
                if (std::ranges::find(readings, row[column + 1]) == readings.end()) readings.push_back(row[column + 1]);
            }
    };
    const auto indexes = FirstOf(fresh.Query("SELECT name FROM pragma_index_list(?)", {table}));
    for (const std::string order : {"", " DESC"}) {
        read(columns, " NOT INDEXED ORDER BY rowid" + order);
        for (const auto& index : indexes) {
            const auto known = FirstOf(fresh.Query("SELECT name FROM pragma_index_info(?)", {index}));
            read(known, " INDEXED BY " + index + " ORDER BY " + known[0] + order);
        }
    }
    for (auto& [id, entry] : entries)
        for (const auto& column : columns)
            if (entry[column].empty()) read({column}, " WHERE rowid = " + id);
    return entries;
}

// False when another claims to be the same.
bool Put(const std::string& table, const Names& row, Database& fresh) {
    std::string places;
    for (std::size_t column = 0; column < row.size(); ++column) places += column ? ", NULLIF(?, '')" : "NULLIF(?, '')";
    fresh.Query("INSERT OR IGNORE INTO " + table + " VALUES (" + places + ")", {row.begin(), row.end()});
    return fresh.Find("SELECT changes()") == "1";
}

std::size_t RescueTable(const std::string& table, std::string_view file, Database& damaged, Database& fresh) {
    const auto columns = FirstOf(fresh.Query("SELECT name FROM pragma_table_info(?)", {table}));
    const auto isLessLikely = [&](const auto& one, const auto& other) { return IsLessLikely(one, other, file); };
    std::size_t lost = 0;
    auto entries = ReadEntries(table, columns, damaged, fresh);
    for (const bool isClear : {true, false})  // those first of which every value has one reading
        for (auto& [id, entry] : entries) {
            if (std::ranges::all_of(entry, [](auto& value) { return value.second.size() == 1; }) != isClear) continue;
            if (entry[columns[0]].empty()) continue;
            Names row;
            bool isWhole = true;
            for (const auto& column : columns) {
                const auto& readings = entry[column];
                isWhole &= !readings.empty();
                row.push_back(readings.empty() ? std::string(Lost) : *std::ranges::max_element(readings, isLessLikely));
            }
            if (Put(table, row, fresh) && !isWhole) ++lost;
            // Nobody looks for what is misread, so the other readings are kept as well, where that is possible.
            for (std::size_t column = 0; column < columns.size(); ++column)
                for (const auto& reading : entry[columns[column]]) {
                    if (reading == row[column]) continue;
                    auto other = row;
                    other[column] = reading;
                    Put(table, other, fresh);
                }
        }
    return lost;
}

// The file with the first page of a sound one, of which it keeps a piece of its own.
std::string WithFirstPage(std::string page, std::string file, std::size_t from, std::size_t to) {
    file.resize(std::max(file.size(), PageSize));
    page.replace(from, to - from, file, from, to - from);
    ++page[CountCheck];
    return file.replace(0, PageSize, page);
}

}  // namespace

std::size_t RescueStore(const std::filesystem::path& damaged, const std::filesystem::path& fresh) {
    Database made(fresh);
    const auto file = Files::Read(damaged).value_or("");
    const auto sound = Files::Read(fresh)->substr(0, PageSize);
    auto bytes = WithFirstPage(sound, file, FreeList, FreeListEnd);
    auto remains = Database::OfRemains(bytes);
    if (remains.QueryIntact("PRAGMA integrity_check(1)") != std::vector<Database::Row>{{"ok"}}) {
        // More is damaged, or it is an older store, whose tables lie elsewhere.
        bytes = WithFirstPage(sound, file, HeaderSize, PageSize);
        remains = Database::OfRemains(bytes);
    }
    std::size_t lost = 0;
    Database::Transaction copy(made);
    for (const auto& table : FirstOf(made.Query("SELECT name FROM sqlite_master WHERE type = 'table'")))
        lost += RescueTable(table, bytes, remains, made);
    copy.Commit();
    return lost;
}

}  // namespace Platform
