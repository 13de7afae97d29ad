#pragma once

#include <atomic>
#include <compare>
#include <concepts>
#include <cstdint>
#include <iosfwd>
#include <string>
#include <string_view>
#include <utility>

namespace Platform {

// The reference count of a shared text. The last owner deletes the text.
struct SharedNode {
    // A text with at least this number of owners is never deleted, and its owners are no longer counted. Once a short
    // text has 1,000 owners, their number is set above this limit, because counting is slow if many threads use the
    // text.
    static constexpr std::uint32_t Forever = 1u << 30;

    std::atomic<std::uint32_t> Owners = 1;

    void Hold() noexcept {
        if (Owners.load(std::memory_order_relaxed) < Forever) Owners.fetch_add(1, std::memory_order_relaxed);
    }
};

// A text that cannot change. Equal texts share their memory, because journals repeat ids and names thousands of times.
// Any thread may create, copy and destroy shared texts.
class SharedText {
public:
    SharedText() noexcept = default;
    SharedText(std::string_view text) : node(text.empty() ? nullptr : Keep(text)) {}
    SharedText(const std::string& text) : SharedText(std::string_view(text)) {}
    SharedText(const char* text) : SharedText(std::string_view(text)) {}

    SharedText(const SharedText& other) noexcept : node(other.node) {
        if (node) node->Hold();
    }
    SharedText(SharedText&& other) noexcept : node(std::exchange(other.node, nullptr)) {}
    SharedText& operator=(SharedText other) noexcept {
        std::swap(node, other.node);
        return *this;
    }
    ~SharedText() {
        if (node) Release(node);
    }

    std::string_view View() const noexcept { return ViewOf(node); }
    operator std::string_view() const noexcept { return View(); }
    operator std::string() const { return std::string(View()); }

    bool empty() const noexcept { return !node; }
    bool starts_with(std::string_view start) const noexcept { return View().starts_with(start); }

    // Only for JsonValue: Detach turns the text into a raw pointer, and Attach turns that back into a text. Without
    // Attach, the text is never deleted.
    static SharedText Attach(SharedNode* taken) noexcept { return SharedText(static_cast<Node*>(taken)); }
    SharedNode* Detach() noexcept { return std::exchange(node, nullptr); }
    // Returns the text behind a pointer from Detach; empty if the pointer is null. The pointer stays valid.
    static std::string_view ViewOf(const SharedNode* held) noexcept {
        const auto* text = static_cast<const Node*>(held);
        return text ? std::string_view(reinterpret_cast<const char*>(text + 1), text->Length) : std::string_view();
    }

    friend bool operator==(const SharedText& a, const SharedText& b) noexcept { return a.node == b.node; }
    template <std::convertible_to<std::string_view> Other>
        requires(!std::same_as<Other, SharedText>)
    friend bool operator==(const SharedText& a, const Other& b) noexcept {
        return a.View() == std::string_view(b);
    }
    // Compares the characters, not the pointers.
    friend auto operator<=>(const SharedText& a, const SharedText& b) noexcept { return a.View() <=> b.View(); }
    friend std::string operator+(std::string a, const SharedText& b) { return std::move(a.append(b.View())); }

    friend std::ostream& operator<<(std::ostream& out, const SharedText& text);

private:
    friend class SharedTexts;

    // A stored text. Its characters follow the node in memory.
    struct alignas(void*) Node : SharedNode {
        explicit Node(std::uint32_t length) : Length(length) {}

        std::uint32_t Length;
        Node* Next = nullptr;  // next node in the same slot of the hash table
    };

    explicit SharedText(Node* owned) noexcept : node(owned) {}
    static Node* Keep(std::string_view text);
    static void Release(Node* node) noexcept;

    Node* node = nullptr;
};

}  // namespace Platform
