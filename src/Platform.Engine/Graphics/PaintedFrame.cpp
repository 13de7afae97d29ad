/*
 * Stores a frame's triangles and finds where two frames differ, so that just those areas need
 * repainting. Batches are slices of shared vertex and index arrays: callers take one from
 * Continue, append to both arrays and raise its counts themselves. DifferenceTo pairs similar
 * batches of both frames, compares their triangles and lets Add merge the areas of those that
 * changed.
 */
#include "Platform.Engine/Graphics/PaintedFrame.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>

namespace Platform {

namespace {

constexpr std::size_t LargestBatch = 16384;
constexpr std::int64_t AreaCost = 10'000;  // one more area takes as long to paint as this many pixels

// The check for empty vectors is needed because their data may be null, which memcmp does not
// allow.
bool SameBytes(const auto& a, const auto& b) {
    return a.size() == b.size() && (a.empty() || std::memcmp(a.data(), b.data(), a.size() * sizeof a[0]) == 0);
}

// Adds the visible area of a triangle. Areas are merged if that makes painting faster.
void Add(const std::array<SDL_Vertex, 3>& triangle, const SDL_Rect& clip, std::vector<SDL_Rect>& areas) {
    SDL_Rect area = Surroundings(triangle);
    if (!SDL_IntersectRect(&area, &clip, &area)) return;

    const auto size = [](const SDL_Rect& rect) { return std::int64_t{rect.w} * rect.h; };
    for (auto other = areas.begin(); other != areas.end();) {
        SDL_Rect merged;
        SDL_UnionRect(&area, &*other, &merged);
        // Two areas of 100 x 100 pixels in opposite corners of a 1000 x 1000 square stay apart:
        // 1,000,000 is more than 30,000. Side by side, they merge.
        if (size(merged) > size(area) + size(*other) + AreaCost) {
            ++other;
            continue;
        }
        area = merged;
        areas.erase(other);
        other = areas.begin();  // the larger area may now merge with one that was too far away
    }
    areas.push_back(area);
}

}  // namespace

// Needs at least one corner. For x from 10.3 to 20.6, the result reaches from 10 - 2 = 8 to 21 + 2
// = 23.
SDL_Rect Surroundings(std::span<const SDL_Vertex> corners) {
    constexpr int SmoothEdge = 2;  // pixels that a shape may reach beyond its corners
    SDL_FPoint low = corners[0].position, high = low;
    for (const auto& [at, color, source] : corners) {
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    const int x = static_cast<int>(std::floor(low.x)) - SmoothEdge;
    const int y = static_cast<int>(std::floor(low.y)) - SmoothEdge;
    return {x, y, static_cast<int>(std::ceil(high.x)) + SmoothEdge - x,
        static_cast<int>(std::ceil(high.y)) + SmoothEdge - y};
}

// Ignores where the batches begin in the arrays, since a change in an earlier batch moves the
// later ones. Equal index counts let DifferenceTo walk through both batches in step.
bool PaintedFrame::Batch::IsLike(const Batch& other) const {
    return Texture == other.Texture && SDL_RectEquals(&Clip, &other.Clip) && VertexCount == other.VertexCount &&
        IndexCount == other.IndexCount;
}

// The reference is valid until another batch is added. One large addition can exceed the limit,
// which is checked just here.
PaintedFrame::Batch& PaintedFrame::Continue(SDL_Texture* texture, const SDL_Rect& clip) {
    if (Batches.empty() || Batches.back().Texture != texture || !SDL_RectEquals(&Batches.back().Clip, &clip) ||
        Batches.back().VertexCount >= LargestBatch)
        Batches.push_back({texture, clip, 0, 0, Vertices.size(), Indices.size()});
    return Batches.back();
}

void PaintedFrame::Clear() {
    Batches.clear();
    Vertices.clear();
    Indices.clear();
}

bool PaintedFrame::operator==(const PaintedFrame& other) const {
    return std::ranges::equal(Batches, other.Batches, &Batch::IsLike) && SameBytes(Vertices, other.Vertices) &&
        SameBytes(Indices, other.Indices);
}

std::vector<SDL_Rect>& PaintedFrame::DifferenceTo(const PaintedFrame& other) {
    areas.clear();
    isMatched.assign(other.Batches.size(), false);
    const auto match = [&](const Batch& batch, std::size_t index) -> const Batch* {
        if (index >= isMatched.size() || isMatched[index] || !batch.IsLike(other.Batches[index])) return nullptr;
        isMatched[index] = true;
        return &other.Batches[index];
    };
    // If batches were added or removed, all later ones have moved by `shift`. A negative `shift` wraps around, but an
    // index plus `shift` is still right.
    const auto shift = other.Batches.size() - Batches.size();
    // For example, if a batch is inserted at index 2 of 5, `shift` is -1. Batches 0 and 1 match in
    // place. Batch 2, if unlike the old one there, tries old batch 1, which is taken, and counts
    // as new. Batches 3 to 5 then try 2 to 4.
    bool isShifted = false;
    for (std::size_t i = 0; i < Batches.size(); ++i) {
        const auto* old = isShifted ? nullptr : match(Batches[i], i);
        if (!old && shift) {
            isShifted = true;
            old = match(Batches[i], i + shift);
        }
        for (std::size_t triangle = 0; triangle < Batches[i].IndexCount; triangle += 3) {
            const auto now = At(Batches[i], triangle);
            if (!old) {
                Add(now, Batches[i].Clip, areas);
            } else if (const auto before = other.At(*old, triangle); !SameBytes(now, before)) {
                Add(now, Batches[i].Clip, areas);
                // The old place must be repainted too, or the triangle would remain visible there.
                Add(before, old->Clip, areas);
            }
        }
    }
    for (std::size_t i = 0; i < isMatched.size(); ++i) {
        if (isMatched[i]) continue;
        const Batch& gone = other.Batches[i];
        for (std::size_t triangle = 0; triangle < gone.IndexCount; triangle += 3)
            Add(other.At(gone, triangle), gone.Clip, areas);
    }
    return areas;
}

PaintedFrame::Triangle PaintedFrame::At(const Batch& batch, std::size_t index) const {
    const auto corner = [&](std::size_t which) {
        return Vertices[batch.FirstVertex + static_cast<std::size_t>(Indices[batch.FirstIndex + index + which])];
    };
    return {corner(0), corner(1), corner(2)};
}

}  // namespace Platform
