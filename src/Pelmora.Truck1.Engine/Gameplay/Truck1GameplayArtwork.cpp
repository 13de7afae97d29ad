#include "Pelmora.Truck1.Engine/Gameplay/Truck1GameplayArtwork.h"

#include <map>
#include <string>

#include "Pelmora.Core.Application/Serialization/StoredFields.h"
#include "Platform.Base/Encoding.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Engine/Resources/Resources.h"

namespace Pelmora::Truck1::Engine::Truck1GameplayArtwork {

using Core::Application::StoredFields;
using Platform::InvalidDataException;
using Presentation::GameplayHitRegion;

namespace {

std::map<std::string, GameplayHitRegion> LoadShapes() {
    const auto text = Platform::Resources::LoadText("Truck1/gameplay/main-hit-regions");
    if (!text) throw InvalidDataException("The outlines of the tubs are missing.");
    const auto document = Core::Application::CanonicalJson::Parse(*text);
    const auto* regions = document.FindArray("regions");
    if (!regions || StoredFields(document, "Tub outlines").Int32("schemaVersion") != 1)
        throw InvalidDataException("The outlines of the tubs have another form.");
    std::map<std::string, GameplayHitRegion> shapes;
    for (const auto& region : regions->Items()) {
        const StoredFields fields(region, "Tub outline");
        const auto width = fields.Int32("width"), height = fields.Int32("height");
        const auto byteCount = (static_cast<std::size_t>(width) * height + 7) / 8;  // one bit per pixel
        auto pixels = Platform::Unzip(Platform::DecodeBase64(fields.Text("gzipBase64")), byteCount);
        const std::string_view bytes(reinterpret_cast<const char*>(pixels.data()), pixels.size());
        if (Platform::Sha256Hex(bytes) != fields.Text("maskSha256"))
            throw InvalidDataException("The outline of a tub is damaged: " + fields.Text("id"));
        shapes.emplace(fields.Text("id"), GameplayHitRegion(width, height, std::move(pixels)));
    }
    return shapes;
}

}  // namespace

const GameplayHitRegion& MainHitRegion(const std::string& flavorId, std::int32_t tier) {
    static const auto shapes = LoadShapes();
    const auto picture = flavorId + "-" + std::to_string(tier);
    const auto shape = shapes.find(picture);
    if (shape == shapes.end()) throw InvalidDataException("A tub has no outline: " + picture);
    return shape->second;
}

}  // namespace Pelmora::Truck1::Engine::Truck1GameplayArtwork
