/*
 * Turns the JSON of an offer into checked values, and these back into canonical JSON. Parse()
 * reads a new offer and derives its request id from the owner, the version and the values.
 * ParseReceipt() reads a stored offer and takes the id from the text. Both use the same
 * constructor, so the same limits apply to both.
 */
#include "Pelmora.Core.Application/Cloud/CloudAdminAdjustment.h"

#include <algorithm>

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using namespace Platform;

namespace {

constexpr std::size_t MaximumLength = 16'384;
constexpr std::string_view Trucks[] = {"truck0", "truck1", "truck2"};

// Checks the length before parsing, so that an oversized text costs no parsing work. A parser
// error is rethrown as an InvalidDataException that carries the original one, so callers need to
// handle only one type for bad input.
JsonValue ParseObject(std::string_view json) {
    RequireData(Utf16Length(json) <= MaximumLength, "Invalid admin JSON object.");
    JsonValue value;
    try {
        value = CanonicalJson::Parse(json);
    } catch (const Exception&) {
        throw InvalidDataException("Invalid admin JSON.", std::current_exception());
    }
    RequireData(value.IsObject(), "Invalid admin JSON object.");
    return value;
}

// Returns the member; nullptr if it is missing or a JSON null.
const JsonValue* FindNonNull(const JsonValue& values, std::string_view name) {
    const auto* value = values.Find(name);
    return value && !value->IsNull() ? value : nullptr;
}

std::optional<std::int64_t> ReadCurrency(const JsonValue& values, std::string_view name) {
    const auto* value = FindNonNull(values, name);
    if (!value) return std::nullopt;
    // A value that is not an integer becomes -1 and so fails the range check. An amount of 0
    // passes: it is an offer to set the currency to 0, unlike a missing or null amount, which
    // offers no change.
    const auto amount = value->AsInteger().value_or(-1);
    RequireData(amount >= 0 && amount <= CloudAdminAdjustment::MaximumCurrency,
        "Admin currency must be a nonnegative exact JSON integer.");
    return amount;
}

}  // namespace

CloudAdminAdjustment::CloudAdminAdjustment(const JsonValue& values, std::string id)
    : coins(ReadCurrency(values, "coins")), diamonds(ReadCurrency(values, "diamonds")), requestId(std::move(id)) {
    if (const auto* levels = FindNonNull(values, "truckLevels")) {
        RequireData(levels->IsObject(), "Admin truckLevels must be an object.");
        for (const auto& [truckId, value] : levels->Members()) {
            RequireData(std::ranges::find(Trucks, truckId.View()) != std::end(Trucks), "Unknown admin truck.");
            // A null level means no change for this truck. The name has been checked before, so an
            // unknown truck throws even with a null level.
            if (value.IsNull()) continue;
            const auto level = value.AsInteger().value_or(0);
            RequireData(level >= 1 && level <= 99, "Admin level must be an integer from1 to99.");
            truckLevels.emplace(truckId.View(), static_cast<std::int32_t>(level));
        }
    }
    // An unknown member throws instead of being dropped. Otherwise a misspelled field would turn
    // into an offer that silently changes less than intended.
    for (const auto& member : values.Members())
        RequireData(member.Name == "coins" || member.Name == "diamonds" || member.Name == "truckLevels",
            "Unknown admin adjustment field.");
}

CloudAdminAdjustment CloudAdminAdjustment::Parse(
    std::string_view json, const std::string& ownerKey, const std::string& protectedVersion) {
    RequireData(IsSha256Hex(ownerKey) && !IsBlank(protectedVersion) && Utf16Length(protectedVersion) <= 512,
        "Admin command requires a verified owner and protected server version.");
    CloudAdminAdjustment request(ParseObject(json), "");
    // The id is computed from the values as they were read, so the object is first built with an
    // empty id. Missing and null members give the same id: {"coins":5} and
    // {"coins":5,"diamonds":null} both hash the same ValuesJson(). Reading the same version again
    // for the same owner also gives the same id.
    request.requestId = Sha256Hex(ownerKey + "\n" + protectedVersion + "\n" + request.ValuesJson());
    return request;
}

CloudAdminAdjustment CloudAdminAdjustment::ParseReceipt(std::string_view json) {
    const auto receipt = ParseObject(json);
    const auto id = receipt.ReadText("requestId");
    const auto* values = receipt.FindObject("values");
    RequireData(receipt.Members().size() == 2 && id && IsSha256Hex(*id) && values, "Invalid admin receipt.");
    CloudAdminAdjustment request(*values, std::string(*id));
    // Writing the receipt again must give exactly the same text. A receipt without "diamonds"
    // passes the constructor, but ReceiptJson() writes "diamonds":null, so the texts differ and it
    // throws.
    RequireData(
        request.ReceiptJson() == json && !request.IsEmpty(), "Admin receipt must be a canonical nonempty command.");
    return request;
}

JsonValue CloudAdminAdjustment::Values() const {
    auto levels = JsonValue::Object();
    for (const auto& [truckId, level] : truckLevels) levels.Set(truckId, level);
    // A missing amount is written as null and not left out. Request ids and stored receipts depend
    // on this form, so a change here would make ParseReceipt() reject the receipts in existing
    // saves.
    const auto amount = [](const std::optional<std::int64_t>& value) {
        return value ? JsonValue(*value) : JsonValue();
    };
    return JsonValue::Object({{"coins", amount(coins)}, {"diamonds", amount(diamonds)}, {"truckLevels", levels}});
}

JsonValue CloudAdminAdjustment::Receipt() const {
    return JsonValue::Object({{"requestId", requestId}, {"values", Values()}});
}

std::string CloudAdminAdjustment::ValuesJson() const {
    return CanonicalJson::Serialize(Values());
}
std::string CloudAdminAdjustment::ReceiptJson() const {
    return CanonicalJson::Serialize(Receipt());
}
std::string CloudAdminAdjustment::Fingerprint() const {
    return Sha256Hex(ReceiptJson());
}

}  // namespace Pelmora::Core::Application
