#pragma once

#include <array>
#include <cstddef>
#include <span>
#include <vector>

#include <SDL.h>

namespace Platform {

// The pixels that a shape with these corners may touch.
SDL_Rect Surroundings(std::span<const SDL_Vertex> corners);

// The triangles of one frame, in the order in which the renderer paints them.
struct PaintedFrame {
    // Triangles with the same texture and the same clip area.
    struct Batch {
        SDL_Texture* Texture;
        SDL_Rect Clip;
        std::size_t VertexCount, IndexCount;
        std::size_t FirstVertex, FirstIndex;

        bool IsLike(const Batch& other) const;
    };

    std::vector<Batch> Batches;
    std::vector<SDL_Vertex> Vertices;
    std::vector<int> Indices;  // the triangles' corners, counted from the batch's first vertex

    // Returns a batch for more triangles: the last one if it has this texture and clip area, else a new one.
    Batch& Continue(SDL_Texture* texture, const SDL_Rect& clip);
    void Clear();

    bool operator==(const PaintedFrame& other) const;
    // The areas in which the two frames differ. The result is valid until the next call.
    std::vector<SDL_Rect>& DifferenceTo(const PaintedFrame& other);

private:
    using Triangle = std::array<SDL_Vertex, 3>;

    Triangle At(const Batch& batch, std::size_t index) const;

    // Only for DifferenceTo, which reuses their memory in each frame.
    std::vector<SDL_Rect> areas;
    std::vector<bool> isMatched;  // for each batch of the frame `other`: whether this frame has a similar batch
};

}  // namespace Platform
