#pragma once

#include <concepts>
#include <string>
#include <string_view>

#include "Platform.Base/Sha256.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Domain {

// A text of items that each begin with their length in characters, "5:hello": whatever an item holds, two
// different lists never give the same text. Fingerprints are taken from such texts.
class CanonicalWriter {
public:
    CanonicalWriter& Add(std::string_view item) {
        text += std::to_string(Platform::Utf16Length(item));
        text += ':';
        text += item;
        return *this;
    }
    CanonicalWriter& Add(std::integral auto item) { return Add(std::string_view(std::to_string(item))); }

    // A named item: the name goes before the value in the same form.
    CanonicalWriter& Field(std::string_view name, const auto& value) { return Add(name).Add(value); }

    std::string Fingerprint() const { return Platform::Sha256Hex(text); }

private:
    std::string text;
};

}  // namespace Pelmora::Core::Domain
