#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Platform.Engine/Graphics/Texture.h"

namespace Pelmora::Presentation {

// The expected sizes of pictures that the game chooses by number, such as "location1/c2-0". A test calls Problems() to
// compare them with the picture files.
class ArtworkSizes {
public:
    struct Size {
        int Width, Height;
        friend bool operator==(Size, Size) = default;
    };
    // Texts of exceptions. The path of the picture is added at the end.
    struct Messages {
        std::string Unregistered, Changed;
    };
    using Entry = std::pair<std::string, Size>;

    ArtworkSizes(Messages messages, std::vector<Entry> entries);

    const std::vector<Entry>& Entries() const { return entries; }
    bool Contains(std::string_view path) const { return sizes.contains(path); }
    // Returns `path` if this picture is registered; otherwise throws an InvalidOperationException.
    const std::string& Require(std::string_view path) const;
    Size NativeSize(std::string_view path) const;
    // Throws an InvalidOperationException if `texture` is null or does not have the expected size.
    void Validate(std::string_view path, const Platform::Texture* texture) const;
    // Loads all pictures. Returns an error message for each one that is missing or has another size.
    std::vector<std::string> Problems() const;

private:
    Messages messages;
    std::vector<Entry> entries;
    std::map<std::string, Size, std::less<>> sizes;
};

}  // namespace Pelmora::Presentation
