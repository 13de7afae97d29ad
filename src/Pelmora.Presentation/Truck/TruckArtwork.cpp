#include "Pelmora.Presentation/Truck/TruckArtwork.h"

#include "Platform.Base/Errors.h"
#include "Platform.Engine/Resources/Resources.h"

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"

namespace Pelmora::Presentation {

using Core::Application::JsonValue;
using Platform::InvalidDataException;

namespace {

float Number(const JsonValue& object, std::string_view name) {
    const auto* value = object.Find(name);
    const auto number = value ? value->AsNumber() : std::nullopt;
    if (!number) throw InvalidDataException("A place without " + std::string(name) + ".");
    return static_cast<float>(*number);
}

}  // namespace

TruckArtwork::TruckArtwork(std::string_view folder) {
    const std::string root(folder);
    const auto text = Platform::Resources::LoadText(root + "/Configuration/presentation.v1");
    if (!text) throw InvalidDataException("The presentation of " + root + " is missing.");
    presentation = Core::Application::CanonicalJson::Parse(*text);
    const auto* assets = presentation.FindArray("assets");
    if (!assets) throw InvalidDataException("The presentation of " + root + " lists no pictures.");
    for (const auto& asset : assets->Items()) {
        const std::string name(asset.ReadText("id").value_or(""));
        const Rect area{Number(asset, "x"), Number(asset, "y"), Number(asset, "width"), Number(asset, "height")};
        if (!pictures.emplace(name, Picture{root + "/gameplay/" + name, area}).second)
            throw InvalidDataException("The presentation of " + root + " lists a picture twice: " + name);
    }
}

const TruckArtwork::Picture* TruckArtwork::Find(std::string_view name) const {
    const auto found = pictures.find(name);
    return found == pictures.end() ? nullptr : &found->second;
}

const TruckArtwork::Picture& TruckArtwork::Require(std::string_view name) const {
    if (const auto* picture = Find(name)) return *picture;
    throw Platform::KeyNotFoundException("The truck has no such picture: " + std::string(name));
}

void TruckArtwork::Draw(const Canvas& canvas, std::string_view name) const {
    const auto& [path, area] = Require(name);
    canvas.Art(path, area);
}

void TruckArtwork::Draw(const Canvas& canvas, std::string_view name, Vec2 corner, float zoom) const {
    const auto& [path, area] = Require(name);
    canvas.Art(path, {corner.X, corner.Y, area.Width * zoom, area.Height * zoom}, zoom);
}

std::vector<Vec2> TruckArtwork::Places(std::string_view name) const {
    std::vector<Vec2> places;
    if (const auto* points = presentation.FindArray(name))
        for (const auto& point : points->Items()) places.push_back(PlaceOf(&point));
    if (places.empty()) throw InvalidDataException("The presentation has no places for " + std::string(name) + ".");
    return places;
}

Vec2 TruckArtwork::PlaceOf(const JsonValue* point) {
    if (!point) throw InvalidDataException("The presentation lacks a place.");
    return {Number(*point, "x"), Number(*point, "y")};
}

}  // namespace Pelmora::Presentation
