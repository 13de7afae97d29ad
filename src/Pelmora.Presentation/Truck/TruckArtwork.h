#pragma once

#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Serialization/JsonValue.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// The pictures of a truck's kitchen and their areas, as listed in the truck's presentation file. A picture's name is
// its path in the truck's "gameplay" folder, such as "main/main-cooked".
class TruckArtwork {
public:
    // Reads the file "Configuration/presentation.v1" in `folder`, the truck's resource folder, such as "Truck2".
    explicit TruckArtwork(const std::string& folder);

    void Draw(const Canvas& canvas, std::string_view name) const;
    const Rect& Area(std::string_view name) const { return Require(name).Area; }
    Vec2 Size(std::string_view name) const { return Area(name).Size(); }
    // Draws a picture with its upper left corner at `corner` instead of its usual position.
    void Draw(const Canvas& canvas, std::string_view name, Vec2 corner, float zoom = 1) const;
    Rect Area(std::string_view name, Vec2 corner) const;

    using JsonValue = Core::Application::JsonValue;
    // The functions below read values from the truck's presentation file, such as the positions of pans. They throw an
    // InvalidDataException if a value is missing or a list does not have `count` entries.
    std::span<const JsonValue> List(std::string_view name) const { return List(presentation, name); }
    std::span<const JsonValue> List(std::string_view name, std::size_t count) const {
        return List(presentation, name, count);
    }
    std::string Text(std::string_view name) const;
    Rect Box(std::string_view name) const;
    Vec2 Place(std::string_view name) const { return Place(presentation, name); }
    std::vector<Vec2> Places(std::string_view name, std::size_t count) const {
        return Places(presentation, name, count);
    }
    static Vec2 Place(const JsonValue& object, std::string_view name);
    static std::vector<Vec2> Places(const JsonValue& object, std::string_view name, std::size_t count);

private:
    struct Picture {
        std::string Path;
        Rect Area;
    };
    const Picture& Require(std::string_view name) const;
    static std::span<const JsonValue> List(const JsonValue& object, std::string_view name);
    static std::span<const JsonValue> List(const JsonValue& object, std::string_view name, std::size_t count);

    JsonValue presentation;
    std::map<std::string, Picture, std::less<>> pictures;
};

}  // namespace Pelmora::Presentation
