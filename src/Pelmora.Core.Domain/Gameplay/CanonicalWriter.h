#pragma once

#include <concepts>
#include <string>
#include <string_view>

#include "Platform.Base/Sha256.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Domain {

// Joins items to one text and hashes it. Each item is written with its length before it ("5:hello"), so that two
// different lists never give the same text.
class CanonicalWriter {
public:
    CanonicalWriter& Add(std::string_view item) {
        text += std::to_string(Platform::Utf16Length(item));
        text += ':';
        text += item;
        return *this;
    }
    CanonicalWriter& Add(std::integral auto item) { return Add(std::string_view(std::to_string(item))); }

    // Adds two items: the name and the value.
    CanonicalWriter& Field(std::string_view name, const auto& value) { return Add(name).Add(value); }

    std::string Fingerprint() const { return Platform::Sha256Hex(text); }

private:
    std::string text;
};

}  // namespace Pelmora::Core::Domain
