/*
 * Opens a font file for two libraries over the same bytes: HarfBuzz shapes with it, and FreeType
 * draws its outlines. All open faces share one FreeType library, and each gets its own Id.
 */
#include "Platform.Base/Errors.h"
#include "Platform.Engine/Text/FontFace.h"

namespace Platform {

namespace {

// The FreeType library. It is closed when the last font is destroyed.
std::shared_ptr<FT_LibraryRec_> FreeType() {
    // Weak, so that only the faces keep the library open. The next font after the last one is gone
    // opens it again.
    static std::weak_ptr<FT_LibraryRec_> shared;
    auto library = shared.lock();
    if (!library) {
        FT_Library opened;
        if (FT_Init_FreeType(&opened) != 0) throw InvalidOperationException("FreeType could not be started.");
        shared = library = {opened, FT_Done_FreeType};
    }
    return library;
}

std::uint32_t NextId() {
    static std::uint32_t last = 0;
    return ++last;
}

}  // namespace

Font::Face::Face(const std::filesystem::path& path)
    : Id(NextId()), File(hb_blob_create_from_file_or_fail(path.c_str())), Library(FreeType()) {
    if (!File) throw FileNotFoundException("The font file " + path.string() + " cannot be read.");
    unsigned length;
    const char* data = hb_blob_get_data(File.get(), &length);
    FT_Face outlines;
    // FreeType does not copy the bytes, so File must outlive Outlines. The member order in
    // FontFace.h ensures it: later members are destroyed first.
    if (FT_New_Memory_Face(Library.get(), reinterpret_cast<const FT_Byte*>(data), length, 0, &outlines) != 0)
        throw InvalidDataException("The file " + path.string() + " is no font.");
    Outlines.reset(outlines);

    hb_face_t* const opened = hb_face_create(File.get(), 0);
    Shaper.reset(hb_font_create(opened));
    UnitsPerEm = static_cast<float>(hb_face_get_upem(opened));
    hb_face_destroy(opened);

    hb_font_extents_t extents;
    hb_font_get_h_extents(Shaper.get(), &extents);
    Ascent = extents.ascender / UnitsPerEm;
    // The descender is negative: 950, -250 and no gap at 1000 units per em give 1.2.
    LineHeight = (extents.ascender - extents.descender + extents.line_gap) / UnitsPerEm;
}

std::uint32_t Font::Face::GlyphOf(char32_t character) const {
    hb_codepoint_t glyph = 0;
    hb_font_get_nominal_glyph(Shaper.get(), character, &glyph);
    return glyph;
}

Font::Font(std::string name, const std::filesystem::path& file)
    : name(std::move(name)), face(std::make_unique<Face>(file)) {}

// Must stand here, where Face is complete: unique_ptr needs that to delete it.
Font::~Font() = default;

}  // namespace Platform
