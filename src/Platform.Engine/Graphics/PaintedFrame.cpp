#include "Platform.Engine/Graphics/PaintedFrame.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace Platform {

namespace {

constexpr std::size_t LargestBatch = 16384;
constexpr int SmoothEdge = 2;  // pixels that a picture may reach beyond its corners

bool SameBytes(const auto& a, const auto& b) {
    return a.size() == b.size() && std::memcmp(a.data(), b.data(), a.size() * sizeof a[0]) == 0;
}

}  // namespace

bool PaintedFrame::Batch::operator==(const Batch& other) const {
    return Texture == other.Texture && SDL_RectEquals(&Clip, &other.Clip) && Vertices == other.Vertices &&
        Indices == other.Indices;
}

PaintedFrame::Batch& PaintedFrame::Continue(SDL_Texture* texture, const SDL_Rect& clip) {
    if (Batches.empty() || Batches.back().Texture != texture || !SDL_RectEquals(&Batches.back().Clip, &clip) ||
        Batches.back().Vertices >= LargestBatch)
        Batches.push_back({texture, clip, 0, 0});
    return Batches.back();
}

void PaintedFrame::Clear() {
    Batches.clear();
    Vertices.clear();
    Indices.clear();
}

bool PaintedFrame::operator==(const PaintedFrame& other) const {
    return Batches == other.Batches && SameBytes(Vertices, other.Vertices) && SameBytes(Indices, other.Indices);
}

std::optional<SDL_Rect> PaintedFrame::DifferenceTo(const PaintedFrame& other) const {
    if (Batches != other.Batches || !SameBytes(Indices, other.Indices)) return std::nullopt;
    float left = 1e6f, top = 1e6f, right = -1e6f, bottom = -1e6f;
    std::size_t firstVertex = 0, index = 0;
    for (const auto& batch : Batches) {
        for (const auto end = index + batch.Indices; index < end; index += 3) {
            const auto corner = [&](int which) {
                return firstVertex + static_cast<std::size_t>(Indices[index + which]);
            };
            const auto isSame = [&](int which) {
                return std::memcmp(&Vertices[corner(which)], &other.Vertices[corner(which)], sizeof(SDL_Vertex)) == 0;
            };
            if (isSame(0) && isSame(1) && isSame(2)) continue;
            for (int which = 0; which < 3; ++which)
                for (const auto& at : {Vertices[corner(which)].position, other.Vertices[corner(which)].position}) {
                    left = std::min(left, at.x);
                    top = std::min(top, at.y);
                    right = std::max(right, at.x);
                    bottom = std::max(bottom, at.y);
                }
        }
        firstVertex += batch.Vertices;
    }
    const int x = static_cast<int>(std::floor(left)) - SmoothEdge, y = static_cast<int>(std::floor(top)) - SmoothEdge;
    return SDL_Rect{x, y, static_cast<int>(std::ceil(right)) + SmoothEdge - x,
        static_cast<int>(std::ceil(bottom)) + SmoothEdge - y};
}

}  // namespace Platform
