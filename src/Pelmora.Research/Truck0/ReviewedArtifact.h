#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Serialization/JsonValue.h"

namespace Pelmora::Research {

// The result of a balance study, exactly as it was reviewed.
struct ReviewedArtifact {
    std::string Text;
    std::string Digest;  // SHA-256 of the text, with "\n" as line end
    std::string EvidenceHash;  // hash by which this and later artifacts refer to these findings

    // Returns the artifact's data. If the text is not the reviewed one, throws an InvalidDataException with subject +
    // difference.
    Core::Application::JsonValue Read(const std::string& subject, const std::string& difference) const;
};

// Throws an InvalidDataException with field name + difference for the first of these fields that has another value.
void RequireReviewed(const Core::Application::JsonValue& artifact,
    std::initializer_list<Core::Application::JsonMember> fields, const std::string& difference);

}  // namespace Pelmora::Research
