#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Platform.Engine/Graphics/Texture.h"

namespace Pelmora::Presentation {

// The native sizes of pictures that have numbers in their paths, such as "location1/c2-0". The layout of a view relies
// on these sizes, so a test checks them with Problems().
class ArtworkSizes {
public:
    struct Size {
        int Width, Height;
        friend bool operator==(Size, Size) = default;
    };
    // The beginnings of exception messages. The picture's path follows.
    struct Messages {
        std::string Unregistered, Changed;
    };
    using Entry = std::pair<std::string, Size>;

    ArtworkSizes(Messages messages, std::vector<Entry> entries);

    const std::vector<Entry>& Entries() const { return entries; }
    bool Contains(std::string_view path) const { return sizes.contains(path); }
    // Checks a path and returns it. Throws an InvalidOperationException if the picture is not registered.
    const std::string& Require(std::string_view path) const;
    Size NativeSize(std::string_view path) const;
    // Throws an InvalidOperationException if the picture is not registered, `texture` is null or its size is different.
    void Validate(std::string_view path, const Platform::Texture* texture) const;
    // Loads all pictures. Returns a line for each that is missing or has another size; empty if all are correct.
    std::vector<std::string> Problems() const;

private:
    Messages messages;
    std::vector<Entry> entries;
    std::map<std::string, Size, std::less<>> sizes;
};

}  // namespace Pelmora::Presentation
