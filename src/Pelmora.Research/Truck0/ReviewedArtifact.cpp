/*
 * Checks that the text of a study is still the reviewed one before anybody uses its data. Read
 * compares the hash, parses the text and returns its root object; RequireReviewed can then compare
 * single fields with their expected values.
 */
#include "Pelmora.Research/Truck0/ReviewedArtifact.h"

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

using namespace Core::Application;
using Platform::RequireData;

namespace {

// Makes the hash independent of the line ends a file was saved with. A "\r" without a "\n" after
// it stays.
std::string WithPlainLineFeeds(std::string text) {
    for (std::size_t at = 0; (at = text.find("\r\n", at)) != std::string::npos; ++at) text.erase(at, 1);
    return text;
}

}  // namespace

JsonValue ReviewedArtifact::Read(const std::string& subject, const std::string& messageEnd) const {
    if (Platform::IsBlank(Text)) throw Platform::ArgumentException(subject + " is required.", "serializedArtifact");
    // Comes before parsing, so a changed text is reported as changed even if it is no longer valid
    // JSON.
    RequireData(Platform::Sha256Hex(WithPlainLineFeeds(Text)) == Digest, subject + messageEnd);
    JsonValue root;
    try {
        root = CanonicalJson::Parse(Text);
    } catch (const Platform::JsonException&) {
        throw Platform::InvalidDataException(subject + " is not valid strict JSON.", std::current_exception());
    }
    RequireData(root.IsObject(), subject + " root must be an object.");
    return root;
}

void RequireReviewed(
    const JsonValue& artifact, std::initializer_list<JsonMember> fields, const std::string& messageEnd) {
    // Stops at the first field that differs, so the message names only that one.
    for (const auto& [name, reviewed] : fields) {
        const auto* value = artifact.Find(name);
        RequireData(value && *value == reviewed, std::string(name) + messageEnd);
    }
}

}  // namespace Pelmora::Research
