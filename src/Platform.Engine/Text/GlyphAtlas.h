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

// A cache of drawn glyphs, white on transparent, in up to 6 textures. When all are full, the least recently used
// texture is emptied.
class GlyphAtlas {
public:
    // The largest font size of the cached glyphs, in pixels. Larger text stretches them.
    static constexpr int LargestSize = 192;
    // Each glyph is stored in 4 positions, a quarter of a pixel apart, so that the letters' distances are right.
    static constexpr int Shifts = 4;

    struct Picture {
        SDL_Texture* Texture;  // null if the glyph is invisible
        Rect Source;           // part of the texture, in 0 to 1
        Rect Area;             // relative to the glyph's origin on the baseline, in pixels
        std::uint8_t Page;
    };
    // Returns the glyph's picture, drawn now if necessary. It is valid until the next call.
    const Picture& Find(const Font::Face& face, std::uint32_t glyph, int size, int shift);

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
