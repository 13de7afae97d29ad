/*
 * Draws glyphs with FreeType on first use and keeps them in shared texture pages. Find looks a
 * glyph up by face, index, size and shift; on a miss, Draw renders it and copies it to a spot that
 * Reserve finds. A page is filled with shelves from top to bottom, and a shelf from left to right.
 * Find stamps the page of each visible glyph it returns, and these stamps decide which page is
 * emptied when no room is left.
 */
#include "Platform.Engine/Text/GlyphAtlas.h"

#include <algorithm>

#include <SDL.h>

#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/Text/FontFace.h"

#include FT_OUTLINE_H

namespace Platform {

namespace {

constexpr int PageSize = 1024;
constexpr std::size_t MostPages = 6;
constexpr int Border = 1;  // transparent pixels around each glyph, so that its edges stay smooth when scaled

}  // namespace

const GlyphAtlas::Picture& GlyphAtlas::Find(const Font::Face& face, std::uint32_t glyph, int size, int shift) {
    if (renderer != Painter::Renderer()) {
        Clear();
        renderer = Painter::Renderer();
    }
    // From the top: 32 bits of face Id, 20 of glyph, 10 of size and 2 of shift, exactly 64
    // together. A size must stay below 1024 and a shift within 0 to 3, or two glyphs could share a
    // key.
    const std::uint64_t key =
        ((std::uint64_t{face.Id} << 20 | glyph) << 10 | static_cast<unsigned>(size)) * Shifts + shift;
    auto found = pictures.find(key);
    if (found == pictures.end()) {
        const Picture picture = Draw(face, glyph, size, shift);  // may remove other pictures
        // Invisible glyphs are cached too, so they are not rendered again.
        found = pictures.emplace(key, picture).first;
    }
    if (found->second.Texture) pages[found->second.Page].LastUse = ++uses;
    return found->second;
}

void GlyphAtlas::Clear() {
    if (renderer && renderer == Painter::Renderer()) {  // otherwise SDL has already destroyed the textures
        Painter::Flush();
        for (const Page& page : pages) SDL_DestroyTexture(page.Texture);
    }
    renderer = nullptr;
    pages.clear();
    pictures.clear();
}

GlyphAtlas::Picture GlyphAtlas::Draw(const Font::Face& face, std::uint32_t glyph, int size, int shift) {
    const FT_Face outlines = face.Outlines.get();
    if (outlines->size->metrics.y_ppem != size) FT_Set_Pixel_Sizes(outlines, 0, static_cast<FT_UInt>(size));
    if (FT_Load_Glyph(outlines, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return {};
    const FT_GlyphSlot slot = outlines->glyph;
    constexpr int UnitsPerPixel = 64;
    // FreeType counts in 1/64 pixel: shift 3 moves the outline by 64 * 3 / 4 = 48 units, three
    // quarters of a pixel.
    if (slot->format == FT_GLYPH_FORMAT_OUTLINE)
        FT_Outline_Translate(&slot->outline, UnitsPerPixel * shift / Shifts, 0);
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0 || slot->bitmap.width == 0) return {};

    const FT_Bitmap& ink = slot->bitmap;
    const int width = static_cast<int>(ink.width) + 2 * Border, height = static_cast<int>(ink.rows) + 2 * Border;
    const auto place = Reserve(width, height);
    if (!place) return {};
    // The transparent pixels are white, not black, because linear scaling mixes them into the
    // edges and would darken them.
    pixels.assign(static_cast<std::size_t>(width) * height, SDL_SwapBE32(0xFFFFFF00));
    for (unsigned y = 0; y < ink.rows; ++y)
        for (unsigned x = 0; x < ink.width; ++x)
            pixels[(y + Border) * width + x + Border] = SDL_SwapBE32(0xFFFFFF00 | ink.buffer[y * ink.pitch + x]);
    const SDL_Rect target{place->X, place->Y, width, height};
    SDL_Texture* const texture = pages[place->Page].Texture;
    SDL_UpdateTexture(texture, &target, pixels.data(), width * 4);

    const auto partOfPage = [](int pixelCount) { return static_cast<float>(pixelCount) / PageSize; };
    // bitmap_top counts upwards from the baseline, but Area counts downwards: a top of 20 becomes
    // -20 - 1 = -21, border included.
    return {texture, {partOfPage(place->X), partOfPage(place->Y), partOfPage(width), partOfPage(height)},
        {static_cast<float>(slot->bitmap_left - Border), static_cast<float>(-slot->bitmap_top - Border),
            static_cast<float>(width), static_cast<float>(height)},
        place->Page};
}

std::optional<GlyphAtlas::Place> GlyphAtlas::Reserve(int width, int height) {
    // Such a glyph would not fit even on an empty page. Thanks to this check, the last Reserve
    // below cannot fail.
    if (width > PageSize || height > PageSize) return std::nullopt;
    for (std::size_t i = 0; i < pages.size(); ++i)
        if (const auto spot = pages[i].Reserve(width, height))
            return Place{static_cast<std::uint8_t>(i), spot->x, spot->y};

    std::size_t index = pages.size();
    if (index < MostPages) {
        SDL_Texture* texture =
            SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, PageSize, PageSize);
        if (!texture) return std::nullopt;
        SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
        SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
        pages.push_back({texture});
    } else {
        Painter::Flush();  // renders text with the old glyphs before they are removed
        // The pictures of the emptied page must leave the map too, or they would show the glyphs
        // drawn over them later.
        index = std::ranges::min_element(pages, {}, &Page::LastUse) - pages.begin();
        // Invisible glyphs, such as blanks, have no texture and are on no page.
        std::erase_if(pictures, [&](const auto& item) { return item.second.Texture && item.second.Page == index; });
        // The texture itself stays and is overwritten glyph by glyph.
        pages[index].Shelves.clear();
        pages[index].Filled = 0;
    }
    const auto spot = pages[index].Reserve(width, height);
    return Place{static_cast<std::uint8_t>(index), spot->x, spot->y};
}

// Finds room on a shelf, which is a row of glyphs of about the same height. None if the page is full.
std::optional<SDL_Point> GlyphAtlas::Page::Reserve(int width, int height) {
    // A glyph 32 high opens a shelf of 32 + 4 = 36, which then takes heights from 27 to 36. Lower
    // glyphs go elsewhere, so that little height is wasted.
    for (Shelf& shelf : Shelves) {
        if (height > shelf.Height || height < shelf.Height * 3 / 4 || shelf.Filled + width > PageSize) continue;
        const SDL_Point corner{shelf.Filled, shelf.Y};
        shelf.Filled += width;
        return corner;
    }
    // Full for this height only: a lower glyph may still fit.
    if (Filled + height > PageSize) return std::nullopt;
    // Later glyphs on the shelf may be a little higher than this one.
    const int shelfHeight = std::min(height + height / 8, PageSize - Filled);
    const SDL_Point corner{0, Filled};
    Shelves.push_back({Filled, shelfHeight, width});
    Filled += shelfHeight;
    return corner;
}

}  // namespace Platform
