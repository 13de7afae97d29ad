#pragma once

#include <algorithm>
#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/StableIdentifier.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Domain {

// All versions of one table, from the oldest to the newest. A table lists, for example, the items of a shop or the daily
// tasks. Each version has a unique name (its fingerprint or Id). A save stores the name of the version that was valid
// and is checked against this version. So never change a version: add a new one at the end.
//
//     static const TablesOf<DailyRewardTasks> tables{{"daily-rewards.v1", ...}, {"daily-rewards.v2", ...}};
template <class Table>
class TablesOf {
public:
    using Pointer = std::shared_ptr<const Table>;

    TablesOf() = default;
    TablesOf(std::initializer_list<Table> fromTheOldest)
        requires(!std::is_abstract_v<Table>)
    {
        for (const auto& table : fromTheOldest) tables.push_back(std::make_shared<const Table>(table));
        Check();
    }
    explicit TablesOf(std::vector<Pointer> fromTheOldest) : tables(std::move(fromTheOldest)) { Check(); }
    template <std::derived_from<Table> Known>
    TablesOf(const TablesOf<Known>& known) : tables(known.begin(), known.end()) {}

    // The newest version, which is valid now; null if there are no versions.
    Pointer Newest() const { return tables.empty() ? nullptr : tables.back(); }
    // Returns the version of the table with this name; null if there is none.
    Pointer Find(std::string_view name) const {
        const auto table = std::ranges::find(tables, name, NameOf);
        return table == tables.end() ? nullptr : *table;
    }

    std::vector<std::string_view> Names() const {
        std::vector<std::string_view> names;
        for (const auto& table : tables) names.push_back(NameOf(table));
        return names;
    }

    std::size_t Size() const { return tables.size(); }
    const Pointer& operator[](std::size_t position) const { return tables[position]; }
    auto begin() const { return tables.begin(); }
    auto end() const { return tables.end(); }

private:
    static std::string_view NameOf(const Pointer& table) {
        if constexpr (requires { table->Fingerprint(); }) return table->Fingerprint();
        else return table->Id;
    }
    void Check() const {
        for (const auto& table : tables) {
            StableIdentifier::Require(std::string(NameOf(table)), "tables");
            if (Find(NameOf(table)) != table)
                throw Platform::ArgumentException(
                    "Saves could not tell two tables apart: both are named " + std::string(NameOf(table)) + ".",
                    "tables");
        }
    }

    std::vector<Pointer> tables;
};

}  // namespace Pelmora::Core::Domain
