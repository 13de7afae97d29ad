#pragma once

#include <cstdint>
#include <optional>
#include <unordered_map>
#include <vector>

#include "Platform.Engine/Graphics/Geometry.h"
#include "Platform.Engine/Text/Font.h"

struct SDL_Point;
struct SDL_Renderer;
struct SDL_Texture;

namespace Platform {

// The drawn glyphs, white on nothing, in a few textures. When these are full, the one that was not used for longest
// begins anew.
class GlyphAtlas {
public:
    // Larger glyphs are drawn at this size and stretched.
    static constexpr int LargestSize = 192;
    // A glyph comes in versions that lie a quarter of a pixel apart, so that letters keep their distances.
    static constexpr int Shifts = 4;

    struct Picture {
        SDL_Texture* Texture;  // none: the glyph has no ink
        Rect Source;           // in the texture, from 0 to 1
        Rect Area;             // around the glyph's origin on the baseline, in pixels
        std::uint8_t Page;
    };
    // Lasts until the next call.
    const Picture& Find(const Font::Face& face, std::uint32_t glyph, int size, int shift);

    // Forgets everything; gives the textures back if their renderer still draws.
    void Clear();

private:
    struct Shelf {
        int Y, Height, Filled;
    };
    struct Page {
        SDL_Texture* Texture;
        std::vector<Shelf> Shelves;
        int Filled = 0;
        std::uint64_t LastUse = 0;

        std::optional<SDL_Point> Reserve(int width, int height);
    };
    struct Place {
        std::uint8_t Page;
        int X, Y;
    };

    Picture Draw(const Font::Face& face, std::uint32_t glyph, int size, int shift);
    std::optional<Place> Reserve(int width, int height);

    SDL_Renderer* renderer = nullptr;
    std::vector<Page> pages;
    std::unordered_map<std::uint64_t, Picture> pictures;
    std::uint64_t uses = 0;
    std::vector<std::uint32_t> pixels;
};

}  // namespace Platform
