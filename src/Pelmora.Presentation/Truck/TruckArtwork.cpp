/*
 * Loads a truck's presentation file once and answers questions about it by name. The constructor
 * parses the JSON and turns its "assets" list into a map of picture paths and areas, rejecting bad
 * entries at once. Drawing and area lookups go through Require(), while the other readers look
 * into the parsed JSON at each call. Missing data ends in an exception instead of a default value.
 */
#include "Pelmora.Presentation/Truck/TruckArtwork.h"

#include "Pelmora.Core.Application/Serialization/StoredFields.h"
#include "Platform.Base/Errors.h"
#include "Platform.Engine/Resources/Resources.h"

namespace Pelmora::Presentation {

using Core::Application::JsonValue;
using Core::Application::StoredFields;
using Platform::InvalidDataException;

namespace {

// Coordinates and sizes are read as 32-bit integers and then converted for drawing.
float Number(const JsonValue& object, std::string_view name) {
    return static_cast<float>(StoredFields(object, "A place").Int32(name));
}

Vec2 Point(const JsonValue& point) {
    return {Number(point, "x"), Number(point, "y")};
}

// The result refers into `object` and is valid only as long as that value lives.
const JsonValue& PlaceOf(const JsonValue& object, std::string_view name) {
    if (const auto* place = object.Find(name)) return *place;
    throw InvalidDataException("A truck's presentation has no place for " + std::string(name) + ".");
}

// The position and the size lie side by side in the same object: x, y, width and height.
Rect BoxOf(const JsonValue& object) {
    const auto [x, y] = Point(object);
    return {x, y, Number(object, "width"), Number(object, "height")};
}

}  // namespace

TruckArtwork::TruckArtwork(const std::string& folder) {
    const auto text = Platform::Resources::LoadText(folder + "/Configuration/presentation.v1");
    if (!text) throw InvalidDataException("The presentation of " + folder + " is missing.");
    presentation = Core::Application::CanonicalJson::Parse(*text);
    for (const auto& asset : List("assets")) {
        const auto name = StoredFields(asset, "A picture").Text("id");
        const Rect area = BoxOf(asset);
        // emplace() does not replace an existing entry, so its flag reveals a name listed twice.
        // The path is made from folder and name: "main/main-cooked" in "Truck2" becomes
        // "Truck2/gameplay/main/main-cooked".
        const bool isNew = pictures.emplace(name, Picture{folder + "/gameplay/" + name, area}).second;
        if (!isNew || area.Width <= 0 || area.Height <= 0)
            throw InvalidDataException("A truck's picture has no size or is listed twice: " + name);
    }
}

const TruckArtwork::Picture& TruckArtwork::Require(std::string_view name) const {
    // The map's transparent comparison allows a search by string_view without building a string.
    if (const auto found = pictures.find(name); found != pictures.end()) return found->second;
    throw Platform::KeyNotFoundException("The truck has no such picture: " + std::string(name));
}

void TruckArtwork::Draw(const Canvas& canvas, std::string_view name) const {
    const auto& [path, area] = Require(name);
    canvas.Art(path, area);
}

// The picture's listed position is ignored and only its size is used. An area of 200 by 100 with
// zoom 0.5 is drawn 100 wide and 50 high from `corner`.
void TruckArtwork::Draw(const Canvas& canvas, std::string_view name, Vec2 corner, float zoom) const {
    const auto& [path, area] = Require(name);
    canvas.Art(path, {corner.X, corner.Y, area.Width * zoom, area.Height * zoom}, zoom);
}

// Gives the unzoomed size, so it matches Draw() at the same corner only with a zoom of 1.
Rect TruckArtwork::Area(std::string_view name, Vec2 corner) const {
    const auto size = Size(name);
    return {corner.X, corner.Y, size.X, size.Y};
}

std::string TruckArtwork::Text(std::string_view name) const {
    return StoredFields(presentation, "A truck's presentation").Text(name);
}

// The span points into `object` and copies nothing, so it must not outlive that value. An empty
// list is accepted here.
std::span<const JsonValue> TruckArtwork::List(const JsonValue& object, std::string_view name) {
    if (const auto* list = object.FindArray(name)) return list->Items();
    throw InvalidDataException("A truck's presentation has no list of " + std::string(name) + ".");
}

// The exact count lets callers index the list in step with the kitchen: 3 entries for a count of 4
// are refused, and so are 5.
std::span<const JsonValue> TruckArtwork::List(const JsonValue& object, std::string_view name, std::size_t count) {
    const auto list = List(object, name);
    if (list.size() == count) return list;
    throw InvalidDataException("A truck's presentation lists " + std::to_string(list.size()) + " " + std::string(name) +
        ", and its kitchen has " + std::to_string(count) + ".");
}

Rect TruckArtwork::Box(std::string_view name) const {
    return BoxOf(PlaceOf(presentation, name));
}

Vec2 TruckArtwork::Place(const JsonValue& object, std::string_view name) {
    return Point(PlaceOf(object, name));
}

// Unlike List(), this returns copies, which stay valid without the JSON.
std::vector<Vec2> TruckArtwork::Places(const JsonValue& object, std::string_view name, std::size_t count) {
    std::vector<Vec2> places;
    for (const auto& point : List(object, name, count)) places.push_back(Point(point));
    return places;
}

}  // namespace Pelmora::Presentation
