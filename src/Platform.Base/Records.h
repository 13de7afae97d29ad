#pragma once

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Data structures for the journals of the save. Adding a record is fast even if there are thousands.
namespace Platform {

// Returns an object that the caller may change: the value itself if nothing else uses it, else a copy. To avoid the
// copy, move the value:
//     state = Change(std::move(state), ...);
// No other argument of Change may use `state`, because it may have been moved already. Create the value with
// std::make_shared<T>, not std::make_shared<const T>: C++ forbids changing an object that was created as const.
template <class T>
std::shared_ptr<T> Editable(std::shared_ptr<const T> value) {
    if (value.use_count() != 1) return std::make_shared<T>(*value);
    std::atomic_thread_fence(std::memory_order_acquire);  // makes changes by other threads visible
    return std::const_pointer_cast<T>(std::move(value));
}

// A list of records with fast search by id. Copies of the list share the records. `Id` is the field or function that
// returns a record's id:
//     RecordList<Round, &Round::RoundId> rounds;
template <class T, auto Id>
class RecordList {
public:
    // Adds a record. Returns false if the list already has one with this id.
    bool Add(std::shared_ptr<const T> record) {
        if (2 * records.size() >= slots.size()) Grow();
        auto& slot = slots[SlotOf(std::invoke(Id, *record))];
        if (slot != Free) return false;
        slot = static_cast<std::uint32_t>(records.size());
        records.push_back(std::move(record));
        return true;
    }
    bool Add(T record) { return Add(std::make_shared<T>(std::move(record))); }

    // The record with the id, or null.
    std::shared_ptr<const T> Find(std::string_view id) const {
        return Contains(id) ? records[slots[SlotOf(id)]] : nullptr;
    }
    bool Contains(std::string_view id) const { return !records.empty() && slots[SlotOf(id)] != Free; }

    std::size_t Size() const { return records.size(); }
    bool Empty() const { return records.empty(); }
    const T& operator[](std::size_t position) const { return *records[position]; }
    const T& Last() const { return *records.back(); }
    auto begin() const { return records.begin(); }
    auto end() const { return records.end(); }

private:
    static constexpr std::uint32_t Free = UINT32_MAX;

    // Returns the slot with this id, or the free slot where the id belongs.
    std::size_t SlotOf(std::string_view id) const {
        std::size_t slot = std::hash<std::string_view>()(id) % slots.size();
        while (slots[slot] != Free && std::invoke(Id, *records[slots[slot]]) != id) slot = (slot + 1) % slots.size();
        return slot;
    }
    void Grow() {
        slots.assign(std::max<std::size_t>(8, 2 * slots.size()), Free);
        for (std::uint32_t i = 0; i < records.size(); ++i) slots[SlotOf(std::invoke(Id, *records[i]))] = i;
    }

    std::vector<std::shared_ptr<const T>> records;
    std::vector<std::uint32_t> slots;  // a hash table of indices into `records`; at least half is free
};

}  // namespace Platform
