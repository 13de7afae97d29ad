/*
 * Defines how many coins a gem is worth, as a validated policy with a canonical JSON form and a
 * fingerprint. Parse reads the fields and passes them to the constructor, so both ways of creating
 * a policy obey the same rules.
 */
#include "Pelmora.Core.Application/Commerce/GemToCoinExchangePolicy.h"

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Core::Application {

using Platform::ArgumentException;
using Platform::InvalidDataException;

GemToCoinExchangePolicy::GemToCoinExchangePolicy(std::string id, std::int64_t coins, std::string source)
    : policyId(std::move(id)), coinsPerGem(coins), sourceFingerprint(std::move(source)) {
    // The checks use the members because the parameters have been moved from.
    Identifiers::RequireOperationId(
        policyId, "policyId", "Policy IDs must contain 1-128 lowercase ASCII ID characters.");
    if (coinsPerGem < 1) throw Platform::ArgumentOutOfRangeException("coinsPerGem");
    if (!Platform::IsSha256Hex(sourceFingerprint))
        throw ArgumentException("Policy source fingerprint must be a lowercase SHA-256.", "sourceFingerprint");

    canonicalJson =
        CanonicalJson::Serialize(JsonValue::Object({{"schemaVersion", SchemaVersion}, {"policyId", policyId},
            {"direction", Direction}, {"coinsPerGem", coinsPerGem}, {"sourceFingerprint", sourceFingerprint}}));
    // The hash covers the JSON built from the fields, not the text given to Parse. The prefix
    // separates it from hashes of the same JSON made for other purposes.
    fingerprint = Platform::Sha256Hex("gem-to-coin-exchange-policy.v1\n" + canonicalJson);
}

GemToCoinExchangePolicy GemToCoinExchangePolicy::Parse(std::string_view json) {
    JsonValue document;
    try {
        document = CanonicalJson::ParseObject(json, "json", "Exchange policy");
    } catch (const ArgumentException&) {
        throw InvalidDataException("Exchange policy is not a valid JSON object.", std::current_exception());
    }
    const auto version = document.ReadInteger("schemaVersion");
    // Checked before the fields, so that a newer policy with additional fields is reported as a
    // future version and not as invalid.
    if (version && *version > SchemaVersion)
        throw InvalidDataException("Unsupported future exchange policy schema version: " + std::to_string(*version));

    const auto id = document.ReadText("policyId"), source = document.ReadText("sourceFingerprint");
    const auto coins = document.ReadInteger("coinsPerGem");
    const bool hasRightFields = CanonicalJson::HasOnlyProperties(
        document, {"schemaVersion", "policyId", "direction", "coinsPerGem", "sourceFingerprint"});
    if (!hasRightFields || version != SchemaVersion || document.ReadText("direction") != Direction || !id || !source ||
        !coins)
        throw InvalidDataException("Exchange policy fields are missing or invalid.");
    try {
        // The constructor checks the values. Its ArgumentException becomes an
        // InvalidDataException, because here the data is wrong and not the caller's argument.
        return {std::string(*id), *coins, std::string(*source)};
    } catch (const ArgumentException&) {
        throw InvalidDataException("Exchange policy violates its invariants.", std::current_exception());
    }
}

std::int64_t GemToCoinExchangePolicy::GetCoinAmount(std::int64_t gemAmount) const {
    if (gemAmount < 1) throw Platform::ArgumentOutOfRangeException("gemAmount");
    // With 25 coins per gem, 4 gems give 100 coins.
    return Platform::CheckedMultiply(gemAmount, coinsPerGem);
}

}  // namespace Pelmora::Core::Application
