#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>

#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb.h>

#include "Platform.Engine/Text/Font.h"

namespace Platform {

// A font file, opened by HarfBuzz and FreeType. Lengths are in ems, so that they are valid for every font size.
struct Font::Face {
    explicit Face(const std::filesystem::path& path);

    template <auto Release>
    struct Releaser {
        void operator()(auto* object) const { Release(object); }
    };

    std::uint32_t Id;  // unique, even after the font is destroyed: GlyphAtlas finds glyphs by it
    std::unique_ptr<hb_blob_t, Releaser<hb_blob_destroy>> File;
    std::unique_ptr<hb_font_t, Releaser<hb_font_destroy>> Shaper;
    std::shared_ptr<FT_LibraryRec_> Library;
    std::unique_ptr<FT_FaceRec_, Releaser<FT_Done_Face>> Outlines;
    float UnitsPerEm;
    float Ascent, LineHeight;

    // The glyph of a character, or 0 if the font has none.
    std::uint32_t GlyphOf(char32_t character) const;
};

}  // namespace Platform
