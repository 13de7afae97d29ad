#include "Platform.Base/SharedText.h"

#include <array>
#include <cstring>
#include <functional>
#include <mutex>
#include <new>
#include <ostream>
#include <vector>

#include "Platform.Base/Checked.h"

namespace Platform {

// A hash table of shared texts. There are 64 tables with a lock each, so that threads rarely wait for each other.
class SharedTexts {
public:
    using Node = SharedText::Node;

    static SharedTexts& Of(std::size_t hash) {
        static auto& tables = *new std::array<SharedTexts, Tables>;  // never deleted: static destructors use them
        return tables[hash % Tables];
    }
    static std::size_t Hash(std::string_view text) { return std::hash<std::string_view>()(text); }

    Node* Keep(std::string_view text, std::size_t hash) {
        if (auto* node = Find(text, hash)) return node;
        // Allocates the memory before Add takes the lock, so that other threads do not wait for this.
        const auto length = CheckedCast<std::uint32_t>(text.size());
        auto* made = ::new (::operator new(sizeof(Node) + length)) Node(length);
        std::memcpy(made + 1, text.data(), length);
        return Add(made, hash);
    }

    // Removes a reference. Deletes the text if it was the last one.
    void Release(Node* node, std::size_t hash) noexcept {
        const std::lock_guard lock(mutex);
        if (node->Owners.fetch_sub(1, std::memory_order_acq_rel) != 1) return;
        auto** link = Slot(hash);
        while (*link != node) link = &(*link)->Next;
        *link = node->Next;
        --count;
        Delete(node);
    }

private:
    static constexpr std::size_t Tables = 64;

    static void Delete(Node* node) noexcept {
        node->~Node();
        ::operator delete(node);
    }
    // Returns the text's node with one more reference, or null if there is none.
    Node* Find(std::string_view text, std::size_t hash) {
        const std::lock_guard lock(mutex);
        return FindLocked(text, hash);
    }
    Node* FindLocked(std::string_view text, std::size_t hash) {
        auto* node = *Slot(hash);
        while (node && SharedText::ViewOf(node) != text) node = node->Next;
        if (node) node->Hold();
        return node;
    }
    // Adds the node. If another thread has just added the same text, deletes `made` and returns that thread's node.
    Node* Add(Node* made, std::size_t hash) {
        const std::lock_guard lock(mutex);
        if (auto* node = FindLocked(SharedText::ViewOf(made), hash)) {
            Delete(made);
            return node;
        }
        if (count == slots.size()) Grow();
        made->Next = std::exchange(*Slot(hash), made);
        ++count;
        return made;
    }

    Node** Slot(std::size_t hash) { return &slots[hash / Tables % slots.size()]; }
    void Grow() {
        const auto old = std::exchange(slots, std::vector<Node*>(2 * slots.size()));
        for (auto* node : old)
            while (node) {
                auto* const next = node->Next;
                auto*& slot = *Slot(Hash(SharedText::ViewOf(node)));
                node->Next = slot;
                slot = node;
                node = next;
            }
    }

    std::mutex mutex;
    std::vector<Node*> slots = std::vector<Node*>(8);  // a hash table; each slot is the first node of a linked list
    std::size_t count = 0;
};

SharedText::Node* SharedText::Keep(std::string_view text) {
    const auto hash = SharedTexts::Hash(text);
    constexpr std::size_t longestRecent = 32;
    if (text.size() > longestRecent) return SharedTexts::Of(hash).Keep(text, hash);
    // A cache without a lock: most short texts are names that this thread has just used.
    // It is emptied when the thread ends, but stays usable: static destructors run after that and may create texts.
    thread_local std::array<Node*, 256> recent{};
    thread_local const struct Emptied {
        ~Emptied() {
            for (auto*& slot : recent) const SharedText last(std::exchange(slot, nullptr));
        }
    } emptied;
    auto*& slot = recent[hash % recent.size()];
    if (ViewOf(slot) != text) const SharedText replaced(std::exchange(slot, SharedTexts::Of(hash).Keep(text, hash)));
    constexpr std::uint32_t popular = 1000;
    const auto owners = slot->Owners.load(std::memory_order_relaxed);
    // Sets twice the limit, because threads that are just releasing the text may still subtract 1 each.
    if (owners >= popular && owners < SharedNode::Forever)
        slot->Owners.store(2 * SharedNode::Forever, std::memory_order_relaxed);
    slot->Hold();
    return slot;
}

void SharedText::Release(Node* node) noexcept {
    auto owners = node->Owners.load(std::memory_order_relaxed);
    if (owners >= SharedNode::Forever) return;
    while (owners > 1)
        if (node->Owners.compare_exchange_weak(owners, owners - 1, std::memory_order_acq_rel)) return;
    // No other reference seems to be left. The table checks that again under its lock before it deletes the text.
    const auto hash = SharedTexts::Hash(SharedText::ViewOf(node));
    SharedTexts::Of(hash).Release(node, hash);
}

std::ostream& operator<<(std::ostream& out, const SharedText& text) {
    return out << text.View();
}

}  // namespace Platform
