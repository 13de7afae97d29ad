#pragma once

#include <cstddef>

namespace Platform {

// Memory for what a long text turns into: a hundred thousand small things that come together and go together.
//
// While an arena lives, what its thread takes lies side by side in large pages: the first touch of a page costs more
// than filling it. The things may outlive the arena and end on any thread; memory is given back with the last one in it.
// Without an arena each thing has memory of its own.
class Arena {
public:
    Arena() noexcept;
    Arena(const Arena&) = delete;
    Arena& operator=(const Arena&) = delete;
    ~Arena();

    // Aligned for pointers and numbers.
    static void* Take(std::size_t size);
    static void Give(void* place) noexcept;
    // What all arenas take up together, in bytes.
    static std::size_t Held() noexcept;

private:
    struct Block;

    void* TakeShare(std::size_t size, Block*& home);

    Arena* outer;
    Block* block = nullptr;
    std::size_t used = 0;
};

// Lets containers and shared records lie in an arena.
template <class T>
struct ArenaAllocator {
    static_assert(alignof(T) <= alignof(void*));
    using value_type = T;

    ArenaAllocator() noexcept = default;
    template <class Other>
    ArenaAllocator(const ArenaAllocator<Other>&) noexcept {}

    T* allocate(std::size_t count) { return static_cast<T*>(Arena::Take(count * sizeof(T))); }
    void deallocate(T* place, std::size_t) noexcept { Arena::Give(place); }
    friend bool operator==(const ArenaAllocator&, const ArenaAllocator&) noexcept { return true; }
};

}  // namespace Platform
