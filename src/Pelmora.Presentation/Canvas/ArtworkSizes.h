#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Platform.Engine/Graphics/Texture.h"

namespace Pelmora::Presentation {

// The pictures of one family with the native sizes that the layout counts on, for views that choose them by rule.
// The resource tests check each family with Problems().
class ArtworkSizes {
public:
    struct Size {
        int Width, Height;
        friend bool operator==(Size, Size) = default;
    };
    // What its errors say, followed by the path.
    struct Messages {
        std::string Unregistered, Changed;
    };
    using Entry = std::pair<std::string, Size>;

    ArtworkSizes(Messages messages, std::vector<Entry> entries);

    const std::vector<Entry>& Entries() const { return entries; }
    bool Contains(std::string_view path) const { return sizes.contains(path); }
    // The path itself; fails for one that is not registered.
    const std::string& Require(std::string_view path) const;
    Size NativeSize(std::string_view path) const;
    // Fails for a picture that is not registered, does not exist or has another size.
    void Validate(std::string_view path, const Platform::Texture* texture) const;
    // What is wrong with the built resources, one line each.
    std::vector<std::string> Problems() const;

private:
    Messages messages;
    std::vector<Entry> entries;
    std::map<std::string, Size, std::less<>> sizes;
};

}  // namespace Pelmora::Presentation
