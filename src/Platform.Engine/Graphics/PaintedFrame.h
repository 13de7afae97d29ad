#pragma once

#include <array>
#include <cstddef>
#include <span>
#include <vector>

#include <SDL.h>

namespace Platform {

// The pixels that a shape with these corners may touch.
SDL_Rect Surroundings(std::span<const SDL_Vertex> corners);

// What one frame hands to the renderer: triangles in the order in which they are painted.
struct PaintedFrame {
    // Triangles of one texture that are cut alike.
    struct Batch {
        SDL_Texture* Texture;
        SDL_Rect Clip;
        std::size_t Vertices, Indices;  // how many of the frame's are its own
        std::size_t FirstVertex, FirstIndex;

        bool IsLike(const Batch& other) const;
    };

    std::vector<Batch> Batches;
    std::vector<SDL_Vertex> Vertices;
    std::vector<int> Indices;  // counted from their batch's first vertex

    // The batch for the next triangles.
    Batch& Continue(SDL_Texture* texture, const SDL_Rect& clip);
    void Clear();

    bool operator==(const PaintedFrame& other) const;
    // The areas outside of which both frames look alike, until the next comparison.
    std::vector<SDL_Rect>& DifferenceTo(const PaintedFrame& other);

private:
    using Triangle = std::array<SDL_Vertex, 3>;

    Triangle At(const Batch& batch, std::size_t index) const;

    // Kept from frame to frame, so that a comparison asks for no memory.
    std::vector<SDL_Rect> areas;
    std::vector<bool> isKnown;  // the other frame's batches that are in this one, too
};

}  // namespace Platform
