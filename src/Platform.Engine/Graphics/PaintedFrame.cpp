#include "Platform.Engine/Graphics/PaintedFrame.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>

namespace Platform {

namespace {

constexpr std::size_t LargestBatch = 16384;
constexpr std::int64_t AreaCost = 10'000;  // in pixels, for going through the frame once more
constexpr int SmoothEdge = 2;  // pixels that a picture may reach beyond its corners

bool SameBytes(const auto& a, const auto& b) {
    return a.size() == b.size() && (a.empty() || std::memcmp(a.data(), b.data(), a.size() * sizeof a[0]) == 0);
}

// Adds the triangle's surroundings. Areas that are painted sooner as one are joined.
void Add(const std::array<SDL_Vertex, 3>& triangle, std::vector<SDL_Rect>& areas) {
    const auto [left, right] = std::minmax({triangle[0].position.x, triangle[1].position.x, triangle[2].position.x});
    const auto [top, bottom] = std::minmax({triangle[0].position.y, triangle[1].position.y, triangle[2].position.y});
    const int x = static_cast<int>(std::floor(left)) - SmoothEdge, y = static_cast<int>(std::floor(top)) - SmoothEdge;
    SDL_Rect area{x, y, static_cast<int>(std::ceil(right)) + SmoothEdge - x,
        static_cast<int>(std::ceil(bottom)) + SmoothEdge - y};

    const auto size = [](const SDL_Rect& rect) { return std::int64_t{rect.w} * rect.h; };
    for (auto other = areas.begin(); other != areas.end();) {
        SDL_Rect both;
        SDL_UnionRect(&area, &*other, &both);
        if (size(both) > size(area) + size(*other) + AreaCost) {
            ++other;
            continue;
        }
        area = both;
        areas.erase(other);
        other = areas.begin();
    }
    areas.push_back(area);
}

}  // namespace

bool PaintedFrame::Batch::IsLike(const Batch& other) const {
    return Texture == other.Texture && SDL_RectEquals(&Clip, &other.Clip) && Vertices == other.Vertices &&
        Indices == other.Indices;
}

PaintedFrame::Batch& PaintedFrame::Continue(SDL_Texture* texture, const SDL_Rect& clip) {
    if (Batches.empty() || Batches.back().Texture != texture || !SDL_RectEquals(&Batches.back().Clip, &clip) ||
        Batches.back().Vertices >= LargestBatch)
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

const std::vector<SDL_Rect>& PaintedFrame::DifferenceTo(const PaintedFrame& other) {
    areas.clear();
    isKnown.assign(other.Batches.size(), false);
    const auto find = [&](const Batch& batch, std::size_t place) -> const Batch* {
        if (place >= isKnown.size() || isKnown[place] || !batch.IsLike(other.Batches[place])) return nullptr;
        isKnown[place] = true;
        return &other.Batches[place];
    };
    // Where batches have come or gone, the later ones are compared with those that are as far from the end.
    const auto shift = other.Batches.size() - Batches.size();
    bool isShifted = false;
    for (std::size_t i = 0; i < Batches.size(); ++i) {
        const auto* same = isShifted ? nullptr : find(Batches[i], i);
        if (!same && shift) {
            isShifted = true;
            same = find(Batches[i], i + shift);
        }
        for (std::size_t triangle = 0; triangle < Batches[i].Indices; triangle += 3) {
            const auto now = At(Batches[i], triangle);
            if (!same) {
                Add(now, areas);
            } else if (const auto before = other.At(*same, triangle); !SameBytes(now, before)) {
                Add(now, areas);
                Add(before, areas);
            }
        }
    }
    for (std::size_t i = 0; i < isKnown.size(); ++i)
        for (std::size_t triangle = 0; !isKnown[i] && triangle < other.Batches[i].Indices; triangle += 3)
            Add(other.At(other.Batches[i], triangle), areas);
    return areas;
}

PaintedFrame::Triangle PaintedFrame::At(const Batch& batch, std::size_t index) const {
    const auto corner = [&](std::size_t which) {
        return Vertices[batch.FirstVertex + static_cast<std::size_t>(Indices[batch.FirstIndex + index + which])];
    };
    return {corner(0), corner(1), corner(2)};
}

}  // namespace Platform
