#pragma once

#include <filesystem>
#include <memory>
#include <string>

namespace Platform {

// A font, read from one file.
class Font {
public:
    // The name is the last part of the resource path, such as "Fredoka-SemiBold".
    Font(std::string name, const std::filesystem::path& file);
    ~Font();
    Font(const Font&) = delete;

    const std::string& Name() const { return name; }

    struct Face;  // the opened font file; only the code in Text/ uses it
    const Face& Data() const { return *face; }

private:
    std::string name;
    std::unique_ptr<const Face> face;
};

}  // namespace Platform
