#pragma once

#include <filesystem>
#include <memory>
#include <string>

namespace Platform {

// One face of a typeface.
class Font {
public:
    // The name is the last part of the resource path, such as "Fredoka-SemiBold".
    Font(std::string name, const std::filesystem::path& file);
    ~Font();
    Font(const Font&) = delete;

    const std::string& Name() const { return name; }

    struct Face;  // the shaping and drawing data, for the text module alone
    const Face& Data() const { return *face; }

private:
    std::string name;
    std::unique_ptr<const Face> face;
};

}  // namespace Platform
