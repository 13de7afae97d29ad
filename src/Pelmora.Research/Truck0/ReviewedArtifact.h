#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Serialization/JsonValue.h"

namespace Pelmora::Research {

// The result of a balance study as its reviewers saw it.
struct ReviewedArtifact {
    std::string Text;
    std::string Digest;        // SHA-256 of the text with plain line feeds
    std::string EvidenceHash;  // under which the artifact, and those that build on it, name its findings

    // The artifact's data, if it is the text that was reviewed: anything else is an InvalidDataException. The subject
    // and the difference are the words for it.
    Core::Application::JsonValue Read(const std::string& subject, const std::string& difference) const;
};

// Fails with "field + difference" for the first field that has another value.
void RequireReviewed(const Core::Application::JsonValue& artifact,
    std::initializer_list<Core::Application::JsonMember> fields, const std::string& difference);

}  // namespace Pelmora::Research
