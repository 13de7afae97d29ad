#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Serialization/JsonValue.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// The pictures of a truck's kitchen, each with its place, as the truck's presentation lists them. Pictures go by their
// names in the truck's folder, such as "main/main-cooked".
class TruckArtwork {
public:
    struct Picture {
        std::string Path;
        Rect Area;
    };

    // `folder` is the truck's, such as "Truck2".
    explicit TruckArtwork(std::string_view folder);

    // Null for none of that name; Require fails for it.
    const Picture* Find(std::string_view name) const;
    const Picture& Require(std::string_view name) const;
    void Draw(const Canvas& canvas, std::string_view name) const;
    // The same elsewhere.
    void Draw(const Canvas& canvas, std::string_view name, Vec2 corner, float zoom = 1) const;

    // What else the presentation says, such as where pans stand.
    const Core::Application::JsonValue& Presentation() const { return presentation; }
    Vec2 Place(std::string_view name) const { return PlaceOf(presentation.Find(name)); }
    std::vector<Vec2> Places(std::string_view name) const;
    static Vec2 PlaceOf(const Core::Application::JsonValue* point);

private:
    Core::Application::JsonValue presentation;
    std::map<std::string, Picture, std::less<>> pictures;
};

}  // namespace Pelmora::Presentation
