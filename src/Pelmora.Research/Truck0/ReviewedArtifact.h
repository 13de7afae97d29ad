#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Serialization/JsonValue.h"

namespace Pelmora::Research {

// The result of a balance study, with the hash that it had when a developer reviewed it.
struct ReviewedArtifact {
    std::string Text;
    std::string Digest;  // SHA-256 of the text, with "\n" as line end
    std::string EvidenceHash;  // id of the study; later studies name their sources by this id

    // Returns the artifact's data. Throws an InvalidDataException if the text was changed after the review; the message
    // is `subject` followed by `messageEnd`.
    Core::Application::JsonValue Read(const std::string& subject, const std::string& messageEnd) const;
};

// Throws an InvalidDataException if one of these fields is missing or has another value. The message is the name of the
// field followed by `messageEnd`.
void RequireReviewed(const Core::Application::JsonValue& artifact,
    std::initializer_list<Core::Application::JsonMember> fields, const std::string& messageEnd);

}  // namespace Pelmora::Research
