/*
 * Hands out memory from large blocks that count their owners. Take puts the block's address in
 * front of each thing, so Give finds the block from any thread without knowing the arena. An arena
 * owns its current block as well, and a block is unmapped when its last owner lets go. Arenas nest
 * per thread: each remembers the one before it, so they must end in reverse order on their own
 * thread.
 */
#include "Platform.Base/Arena.h"

#include <atomic>
#include <cstdint>
#include <new>
#include <utility>

#include <sys/mman.h>

namespace Platform {

namespace {

constexpr std::size_t LargePage = 1 << 21;
// What is larger gets a block of its own.
constexpr std::size_t LargestShare = LargePage / 16;

// Sanitizers watch each thing by itself.
#if __has_feature(address_sanitizer)
constexpr bool IsWatched = true;
#else
constexpr bool IsWatched = false;
#endif

thread_local Arena* current = nullptr;
std::atomic<std::size_t> held = 0;

std::size_t ToPages(std::size_t size) {
    constexpr std::size_t page = 4096;
    return (size + page - 1) / page * page;
}

// Fresh memory that begins where the system can put a large page.
void* Map(std::size_t size) {
    // Asks for one large page too much, so that an aligned start is sure to lie inside; the ends
    // are cut off below.
    auto* mapped = static_cast<char*>(
        ::mmap(nullptr, size + LargePage, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0));
    if (mapped == MAP_FAILED) throw std::bad_alloc();
    // The distance to the next multiple of 2 MiB: 0.5 MiB past one gives 1.5 MiB, and an aligned
    // address gives 0.
    const auto before = -reinterpret_cast<std::uintptr_t>(mapped) % LargePage;
    if (before) ::munmap(mapped, before);
    if (before < LargePage) ::munmap(mapped + before + size, LargePage - before);
    ::madvise(mapped + before, size, MADV_HUGEPAGE);  // only advice
    held += size;
    return mapped + before;
}

}  // namespace

struct Arena::Block {
    explicit Block(std::size_t size) : Size(size) {}

    std::atomic<std::size_t> Owners = 1;  // the things in it, and its arena
    std::size_t Size;

    static Block* Create(std::size_t size) {
        size = ToPages(sizeof(Block) + size);
        return new (Map(size)) Block(size);
    }
    // Gives back what lies behind that length.
    void Trim(std::size_t length) noexcept {
        const auto rest = Size - ToPages(length);
        if (rest == 0) return;
        Size -= rest;
        held -= rest;
        ::munmap(reinterpret_cast<char*>(this) + Size, rest);
    }
    void Release() noexcept {
        // The last owner must see the writes of all others before the memory goes, hence acquire
        // and release.
        if (Owners.fetch_sub(1, std::memory_order_acq_rel) != 1) return;
        held -= Size;
        ::munmap(this, Size);
    }
};

Arena::Arena() noexcept : outer(std::exchange(current, this)) {}

Arena::~Arena() {
    current = outer;
    if (!block) return;
    // Must come before Release, after which the block may be gone. Things still in it keep their
    // memory.
    block->Trim(used);
    block->Release();
}

// In front of each thing stands its block, or null.
void* Arena::Take(std::size_t size) {
    constexpr auto step = alignof(Block*);
    // Room for the address plus the size rounded up to 8 bytes: 20 becomes 8 + 24 = 32.
    const auto whole = sizeof(Block*) + (size + step - 1) / step * step;
    Block* home = nullptr;
    auto* place = current && !IsWatched ? current->TakeShare(whole, home) : ::operator new(whole);
    return new (place) Block*(home) + 1;
}

void* Arena::TakeShare(std::size_t size, Block*& home) {
    if (size > LargestShare) return (home = Block::Create(size)) + 1;
    if (!block || used + size > block->Size) {
        // Created before the old block is released, so the arena stays intact if memory runs out.
        auto* next = Block::Create(LargePage - sizeof(Block));
        if (block) block->Release();
        block = next;
        used = sizeof(Block);
    }
    home = block;
    // Relaxed is enough, since the arena's own share keeps the count above zero.
    block->Owners.fetch_add(1, std::memory_order_relaxed);
    return reinterpret_cast<char*>(block) + std::exchange(used, used + size);
}

void Arena::Give(void* place) noexcept {
    auto* front = static_cast<Block**>(place) - 1;
    if (*front) (*front)->Release();
    else ::operator delete(front);
}

std::size_t Arena::Held() noexcept {
    return held;
}

}  // namespace Platform
