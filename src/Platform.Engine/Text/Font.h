#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>

namespace Platform {

// One face of a typeface. Heights are in pixels at a size.
class Font {
public:
    // The name is the last part of the resource path, such as "Fredoka-SemiBold".
    Font(std::string name, const std::filesystem::path& file);
    ~Font();
    Font(const Font&) = delete;

    const std::string& Name() const { return name; }
    // The size at which Ascent() is given and a style without a size is drawn.
    static constexpr int OwnSize = 16;
    float Ascent() const;
    float LineHeight(int size) const;

    // How far a glyph's ink reaches over the baseline at a size, upwards positive; none for what has no ink or no glyph.
    struct InkHeights {
        float Minimum, Maximum;
    };
    std::optional<InkHeights> Ink(char32_t character, int size) const;

    struct Face;  // the shaping and drawing data, for the text module alone
    const Face& Data() const { return *face; }

private:
    std::string name;
    std::unique_ptr<const Face> face;
};

}  // namespace Platform
