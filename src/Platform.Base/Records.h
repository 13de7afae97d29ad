#pragma once

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Data structures for the journals of the save, which only grow. Replaying thousands of records is fast, and code that
// still holds an earlier state never sees it change.
namespace Platform {

// Returns an object that the caller may change: the value itself if the caller passes the only reference to it, else a
// copy. So a chain of changes copies nothing:
//     state = Change(std::move(state), ...);
// No other argument of such a call may read the state, because it may have been moved already. Create these values with
// std::make_shared<T>, never as const objects.
template <class T>
std::shared_ptr<T> Editable(std::shared_ptr<const T> value) {
    if (value.use_count() != 1) return std::make_shared<T>(*value);
    std::atomic_thread_fence(std::memory_order_acquire);  // makes the writes of earlier owners visible
    return std::const_pointer_cast<T>(std::move(value));
}

// A list of records in the order they were added, with fast search by id. Copies of the list share the records. `Id` is
// the field or function that returns a record's id:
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
    std::vector<std::uint32_t> slots;  // indices into `records`, hashed by id; at least half of the slots are free
};

}  // namespace Platform
