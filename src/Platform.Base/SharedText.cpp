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

// All texts that are held at the moment, found by their characters.
class SharedTexts {
public:
    using Node = SharedText::Node;

    static SharedTexts& Of(std::size_t hash) {
        // In parts, so that threads rarely wait for each other. Texts may be dropped until the very end of the process.
        static auto& parts = *new std::array<SharedTexts, Parts>;
        return parts[hash % Parts];
    }
    static std::size_t Hash(std::string_view text) { return std::hash<std::string_view>()(text); }

    Node* Keep(std::string_view text, std::size_t hash) {
        const std::lock_guard lock(mutex);
        for (auto* node = *Slot(hash); node; node = node->Next)
            if (SharedText::ViewOf(node) == text) {
                node->Owners.fetch_add(1, std::memory_order_relaxed);
                return node;
            }
        if (count == slots.size()) Grow();
        const auto length = CheckedCast<std::uint32_t>(text.size());
        auto*& slot = *Slot(hash);
        slot = new (::operator new(sizeof(Node) + length)) Node(length, slot);
        std::memcpy(slot + 1, text.data(), length);
        ++count;
        return slot;
    }

    // Gives up the last ownership, unless somebody has asked for the text meanwhile.
    void Release(Node* node, std::size_t hash) noexcept {
        const std::lock_guard lock(mutex);
        if (node->Owners.fetch_sub(1, std::memory_order_acq_rel) != 1) return;
        auto** place = Slot(hash);
        while (*place != node) place = &(*place)->Next;
        *place = node->Next;
        --count;
        node->~Node();
        ::operator delete(node);
    }

private:
    static constexpr std::size_t Parts = 64;

    Node** Slot(std::size_t hash) { return &slots[hash / Parts % slots.size()]; }
    void Grow() {
        const auto old = std::exchange(slots, std::vector<Node*>(2 * slots.size()));
        for (auto* node : old)
            while (node) {
                auto*& slot = *Slot(Hash(SharedText::ViewOf(node)));
                node = std::exchange(node->Next, std::exchange(slot, node));
            }
    }

    std::mutex mutex;
    std::vector<Node*> slots = std::vector<Node*>(8);  // the first text of each; the others follow it
    std::size_t count = 0;
};

SharedText::Node* SharedText::Keep(std::string_view text) {
    const auto hash = SharedTexts::Hash(text);
    return SharedTexts::Of(hash).Keep(text, hash);
}

void SharedText::Release(Node* node) noexcept {
    auto owners = node->Owners.load(std::memory_order_relaxed);
    while (owners > 1)
        if (node->Owners.compare_exchange_weak(owners, owners - 1, std::memory_order_acq_rel)) return;
    const auto hash = SharedTexts::Hash(SharedText::ViewOf(node));
    SharedTexts::Of(hash).Release(node, hash);
}

std::ostream& operator<<(std::ostream& out, const SharedText& text) {
    return out << text.View();
}

}  // namespace Platform
