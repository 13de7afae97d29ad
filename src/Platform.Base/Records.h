#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// What a history that only grows is made of: a journal of thousands of records is replayed in one go, and whoever
// holds an earlier state keeps it unchanged.
namespace Platform {

// What a change is made on: the value itself when its only owner hands it over, else a copy. A chain of changes
//     state = Change(std::move(state), ...);
// therefore copies nothing. Values changed this way are made by std::make_shared<T>, never as const objects.
template <class T>
std::shared_ptr<T> Editable(std::shared_ptr<const T> value) {
    if (value.use_count() != 1) return std::make_shared<T>(*value);
    std::atomic_thread_fence(std::memory_order_acquire);  // another thread may just have let go of it
    return std::const_pointer_cast<T>(std::move(value));
}

// Records in the order they came, found by their id; a copy shares them. Id names the field or function that holds it:
//     RecordList<Round, &Round::RoundId> rounds;
template <class T, auto Id>
class RecordList {
public:
    // Adds a record, unless its id is taken.
    bool Add(std::shared_ptr<const T> record) {
        if (!positions.try_emplace(std::invoke(Id, *record), records.size()).second) return false;
        records.push_back(std::move(record));
        return true;
    }
    bool Add(T record) { return Add(std::make_shared<const T>(std::move(record))); }

    // The record with the id, or null.
    std::shared_ptr<const T> Find(std::string_view id) const {
        const auto position = positions.find(id);
        return position == positions.end() ? nullptr : records[position->second];
    }
    bool Contains(std::string_view id) const { return positions.contains(id); }

    std::size_t Size() const { return records.size(); }
    bool Empty() const { return records.empty(); }
    const T& operator[](std::size_t position) const { return *records[position]; }
    const T& Last() const { return *records.back(); }
    auto begin() const { return records.begin(); }
    auto end() const { return records.end(); }

private:
    std::vector<std::shared_ptr<const T>> records;
    std::unordered_map<std::string_view, std::size_t> positions;  // the names lie in the records
};

}  // namespace Platform
