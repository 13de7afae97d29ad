/*
 * Keeps a table of expected picture sizes and checks loaded textures against it. NativeSize() and
 * Validate() go through Require(), so an unknown path throws the `Unregistered` text instead of a
 * map error. Problems() runs Validate() on each entry and turns its exceptions into a list.
 */
#include "Pelmora.Presentation/Canvas/ArtworkSizes.h"

#include "Platform.Base/Errors.h"
#include "Platform.Engine/Resources/Resources.h"

namespace Pelmora::Presentation {

using Platform::InvalidOperationException;

ArtworkSizes::ArtworkSizes(Messages messages, std::vector<Entry> entries)
    : messages(std::move(messages)), entries(std::move(entries)) {
    // Needs `this->`, because the parameter with the same name has already been moved from.
    for (const auto& [path, size] : this->entries)
        if (!sizes.emplace(path, size).second)
            throw Platform::ArgumentException("Registered twice: " + path, "entries");
}

const std::string& ArtworkSizes::Require(std::string_view path) const {
    const auto found = sizes.find(path);
    if (found == sizes.end()) throw InvalidOperationException(messages.Unregistered + std::string(path));
    return found->first;
}

ArtworkSizes::Size ArtworkSizes::NativeSize(std::string_view path) const {
    return sizes.at(Require(path));
}

void ArtworkSizes::Validate(std::string_view path, const Platform::Texture* texture) const {
    const Size size = NativeSize(path);
    if (!texture || Size{texture->Width(), texture->Height()} != size)
        throw InvalidOperationException(messages.Changed + std::string(path));
}

std::vector<std::string> ArtworkSizes::Problems() const {
    std::vector<std::string> problems;
    // Goes through the vector, not the map, so that the messages keep the order of registration. A
    // wrong picture does not end the loop.
    for (const auto& [path, size] : entries) {
        try {
            Validate(path, Platform::Resources::LoadTexture(path).get());
        } catch (const InvalidOperationException& problem) {
            const auto expected = std::to_string(size.Width) + "x" + std::to_string(size.Height);
            problems.push_back(std::string(problem.what()) + " (" + expected + ")");
        }
    }
    return problems;
}

}  // namespace Pelmora::Presentation
