/*
 * Keeps the answers under one root of the save, as an object that maps each request id to the
 * choice and the full receipt. Contains() and Record() both start with Read(), which checks the
 * whole journal, so one damaged entry makes them throw.
 */
#include "Pelmora.Core.Application/Cloud/CloudAdminDecisions.h"

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Core::Application {

using namespace Platform;

namespace {

constexpr std::int64_t SchemaVersion = 1;

}  // namespace

JsonValue CloudAdminDecisions::Read(const SaveGamePayloadDocument& payload) {
    const auto* root = payload.Root().Find(Root);
    if (!root) return JsonValue::Object();
    const auto* decisions = root->FindObject("decisions");
    RequireData(root->Members().size() == 2 && root->ReadInteger("schemaVersion") == SchemaVersion && decisions,
        "Invalid admin decision journal.");
    for (const auto& [requestId, decision] : decisions->Members()) {
        const auto choice = decision.ReadText("choice");
        const auto* request = decision.Find("request");
        RequireData(IsSha256Hex(requestId) && decision.Members().size() == 2 &&
                (choice == "local" || choice == "cloud") && request,
            "Invalid admin decision.");
        // Parsing the receipt again checks its values and its canonical form. The id inside must
        // also match the key, or Contains() would find an answer that belongs to another offer.
        RequireData(CloudAdminAdjustment::ParseReceipt(CanonicalJson::Serialize(*request)).RequestId() == requestId,
            "Admin request identity mismatch.");
    }
    return *decisions;
}

bool CloudAdminDecisions::Contains(const SaveGamePayloadDocument& payload, const CloudAdminAdjustment& request) {
    return Read(payload).Find(request.RequestId());
}

SaveGamePayloadDocument CloudAdminDecisions::Record(
    SaveGamePayloadDocument payload, const CloudAdminAdjustment& request, CloudConflictChoice choice) {
    auto decisions = Read(payload);
    // The offer must not be empty: Parse() accepts an empty one, but ParseReceipt() does not, so
    // the next Read() of this payload would throw.
    decisions.Set(request.RequestId(),
        JsonValue::Object(
            {{"choice", choice == CloudConflictChoice::Cloud ? "cloud" : "local"}, {"request", request.Receipt()}}));
    payload.Set({}, Root, JsonValue::Object({{"decisions", decisions}, {"schemaVersion", SchemaVersion}}));
    return payload;
}

}  // namespace Pelmora::Core::Application
