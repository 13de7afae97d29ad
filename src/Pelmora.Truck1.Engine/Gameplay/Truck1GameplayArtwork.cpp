/*
 * Loads the outlines of the ice-cream tubs from a resource and looks them up by flavor and tier.
 * The first lookup reads and checks the whole resource; later ones use the same map.
 */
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
using Platform::InvalidOperationException;
using Presentation::GameplayHitRegion;

namespace {

constexpr std::size_t RegionCount = 8;  // four flavors with two upgrade tiers each
constexpr std::int32_t Width = 466, Height = 214;  // the size of the pictures in pixels
// Rounds up to whole bytes: 466 * 214 = 99724 pixels need 12465.5 bytes, so 12466.
constexpr std::size_t ByteCount = (Width * Height + 7) / 8;  // one bit per pixel

std::map<std::string, GameplayHitRegion> LoadShapes() {
    const auto text = Platform::Resources::LoadText("Truck1/gameplay/main-hit-regions");
    if (!text) throw InvalidOperationException("Missing formal main hit metadata.");
    const auto document = Core::Application::CanonicalJson::Parse(*text);
    const auto* regions = document.FindArray("regions");
    // A null `regions` must be caught before its items are counted.
    if (document.ReadInteger("schemaVersion") != 1 || !regions || regions->Items().size() != RegionCount)
        throw InvalidDataException("Invalid formal main hit metadata.");
    std::map<std::string, GameplayHitRegion> shapes;
    for (const auto& region : regions->Items()) {
        const StoredFields fields(region, "Tub outline");
        // The outlines must have the size of the pictures, or presses would be tested against the
        // wrong pixels.
        if (fields.Int32("width") != Width || fields.Int32("height") != Height)
            throw InvalidDataException("Main hit canvas drifted.");
        auto pixels = Platform::Unzip(Platform::DecodeBase64(fields.Text("gzipBase64")), ByteCount);
        const std::string_view bytes(reinterpret_cast<const char*>(pixels.data()), pixels.size());
        // `bytes` only refers to `pixels`, so the checksum must be compared before the pixels are
        // moved into the region below.
        if (Platform::Sha256Hex(bytes) != fields.Text("maskSha256"))
            throw InvalidDataException("Main hit metadata checksum failed.");
        shapes.emplace(fields.Text("id"), GameplayHitRegion(Width, Height, std::move(pixels)));
    }
    return shapes;
}

}  // namespace

const GameplayHitRegion& MainHitRegion(const std::string& flavorId, std::int32_t tier) {
    // If loading throws, the next call tries again. After it succeeds, the map does not change, so
    // callers may keep pointers to its outlines while the program runs.
    static const auto shapes = LoadShapes();
    const auto picture = flavorId + "-" + std::to_string(tier);
    const auto shape = shapes.find(picture);
    if (shape == shapes.end())
        throw InvalidOperationException("Unknown main hit region; no fallback to another flavor.");
    return shape->second;
}

}  // namespace Pelmora::Truck1::Engine::Truck1GameplayArtwork
