/*
 * Builds, checks and serializes the cloud copy of a player's progress, which belongs to one owner
 * key and one player identity. Capture() makes a document from a local save, and Serialize() turns
 * it into text. On the way back, Verify() checks the text against its checksum, and then Read()
 * checks the owner, the members and the payload. ReplacePlayerDomain() puts the progress into an
 * existing save, while ToSave() makes a new one. The hash is computed once, on construction.
 */
#include "Pelmora.Core.Application/Cloud/CloudProgressDocument.h"

#include <algorithm>

#include "Pelmora.Core.Application/Cloud/CloudAdminDecisions.h"
#include "Pelmora.Core.Application/Cloud/PlayerRoots.h"
#include "Pelmora.Core.Application/Persistence/SaveGameJsonCodec.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Tasks/Worker.h"

namespace Pelmora::Core::Application {

using Platform::InvalidDataException;
using Platform::RequireData;

namespace {

constexpr std::int64_t SchemaVersion = 1;
// The selected truck. Only old documents have this member; today each device remembers its own selection.
constexpr std::string_view Selection = "truckProfile";
constexpr std::string_view Checksum = "checksum";
constexpr const char* Unsupported = "Invalid or unsupported cloud progress document.";

// The old selection is accepted in addition to the player roots, or documents that still contain
// it could not be read.
bool IsKnown(const JsonMember& root) {
    return root.Name == Selection || std::ranges::find(PlayerRoots, root.Name.View()) != PlayerRoots.end();
}

void Validate(const SaveGamePayloadDocument& payload) {
    for (const auto& root : payload.Root().Members())
        if (!IsKnown(root) || !root.Value.IsObject())
            throw InvalidDataException("Unknown or invalid cloud player node: " + std::string(root.Name));
    CloudAdminDecisions::Validate(payload);
}

}  // namespace

// The number of the provider is part of the key, so renumbering the enum would separate players
// from their cloud saves. The line break keeps the two parts apart: provider 1 with id "23" and
// provider 12 with id "3" give different texts.
std::string CloudProgressDocument::OwnerKeyOf(PlatformAccountProvider provider, const std::string& gamePlayerId) {
    return Platform::Sha256Hex(std::to_string(static_cast<int>(provider)) + "\n" + gamePlayerId);
}

// Body() reads the other three fields, so the class must declare them before the hash; members are
// initialized in the order of their declaration.
CloudProgressDocument::CloudProgressDocument(std::string owner, std::string identity, SaveGamePayloadDocument player)
    : ownerKey(std::move(owner)), playerIdentity(std::move(identity)), payload(std::move(player)),
      hash(Platform::Sha256Hex(Body())) {}

CloudDocument CloudProgressDocument::Make(std::string owner, std::string identity, SaveGamePayloadDocument payload) {
    // Deletes the document on a worker thread, because that is slow.
    return {new CloudProgressDocument(std::move(owner), std::move(identity), std::move(payload)),
        [](const CloudProgressDocument* last) {
            Platform::ReleaseOnWorker(std::unique_ptr<const CloudProgressDocument>(last));
        }};
}

CloudDocument CloudProgressDocument::Capture(const SaveGame& save, std::string ownerKey, CloudDocument known) {
    if (!Platform::IsSha256Hex(ownerKey)) throw Platform::ArgumentException("Invalid cloud owner key.", "ownerKey");
    auto payload = SaveGamePayloadDocument::Empty();
    for (const auto name : PlayerRoots)
        if (const auto* root = save->Payload().Root().Find(name)) payload.Set({}, name, *root);
    // If nothing has changed, the known document is returned, which saves validating and hashing
    // the payload again. A known document that still contains the old selection does not match,
    // because the captured payload has only player roots.
    const bool isKnown = known && known->ownerKey == ownerKey && known->playerIdentity == save->InstallId() &&
        known->payload.Root() == payload.Root();
    if (isKnown) return known;
    Validate(payload);
    return Make(std::move(ownerKey), save->InstallId(), std::move(payload));
}

// The identity is derived from the owner key, so the same owner gets the same one each time. The
// progress is not validated here: it must already consist of known roots, or Read() will reject
// the serialized document.
CloudDocument CloudProgressDocument::Begin(const std::string& ownerKey, SaveGamePayloadDocument progress) {
    return Make(ownerKey, "local-" + ownerKey.substr(0, 32), std::move(progress));
}

// Checks only that the text is intact. Whose document it is and whether its members are valid is
// checked by Read(), which must get the result of this function.
JsonValue CloudProgressDocument::Verify(std::string_view json) {
    try {
        auto document = CanonicalJson::Parse(json);
        // Old versions of the game stored the document inside a JSON string.
        if (const auto text = document.AsText()) document = CanonicalJson::Parse(std::string(*text));
        // Read() needs a sorted payload, because a SaveGamePayloadDocument does not sort its members itself.
        if (document.FindObject("payload")) CanonicalJson::Canonicalize(document.Member("payload"));
        // The checksum covers the members in their stored order, but serializing the document would sort them.
        std::string body;
        // For a document from Serialize(), this loop rebuilds the text of Body() without its last
        // brace, which is added for the hash. The checksum member is skipped because it cannot
        // cover itself.
        for (const auto& [name, value] : document.Members()) {
            if (name == Checksum) continue;
            body += body.empty() ? "{" : ",";
            body += CanonicalJson::Serialize(name) + ":" + CanonicalJson::Serialize(value);
        }
        const auto checksum = document.ReadText(Checksum);
        RequireData(checksum.has_value(), Unsupported);
        RequireData(checksum == Platform::Sha256Hex(body + "}"), "Cloud checksum mismatch.");
        return document;
    } catch (const Platform::JsonException&) {
        throw InvalidDataException("Cloud document cannot be decoded.", std::current_exception());
    }
}

CloudDocument CloudProgressDocument::Read(const JsonValue& verified, const std::string& ownerKey) {
    const auto identity = verified.ReadText("playerIdentity");
    const auto* payload = verified.FindObject("payload");
    // A document of another owner is rejected here, even if its checksum is correct. Additional
    // members are also rejected, because the new document would lose them.
    RequireData(CanonicalJson::HasOnlyProperties(
                    verified, {"schemaVersion", "ownerKey", "playerIdentity", "payload", Checksum}) &&
            verified.ReadInteger("schemaVersion") == SchemaVersion && verified.ReadText("ownerKey") == ownerKey &&
            identity && payload,
        Unsupported);
    // The hash is computed again from the parts and not copied from the JSON.
    auto document = Make(ownerKey, std::string(*identity), SaveGamePayloadDocument(*payload));
    Validate(document->payload);
    return document;
}

// The hash covers this text. Never change its format: saves store the hash, and older versions of the game check it.
std::string CloudProgressDocument::Body() const {
    // The owner key needs no escaping because it is a hex digest. The identity can be any text, so
    // it is serialized as a JSON string.
    return R"({"schemaVersion":)" + std::to_string(SchemaVersion) + R"(,"ownerKey":")" + ownerKey +
        R"(","playerIdentity":)" + CanonicalJson::Serialize(playerIdentity) + R"(,"payload":)" +
        payload.ToCanonicalJson() + "}";
}

std::string CloudProgressDocument::Serialize() const {
    auto text = Body();
    // Replaces the closing brace, so that the checksum becomes the last member: {"a":1} would
    // become {"a":1,"checksum":"..."}.
    text.back() = ',';
    return text + R"("checksum":")" + hash + R"("})";
}

bool CloudProgressDocument::HasSamePlayerState(const CloudProgressDocument& other) const {
    if (ownerKey != other.ownerKey || playerIdentity != other.playerIdentity) return false;
    if (hash == other.hash) return true;
    // Old documents also contain the selected truck, so the same progress can have different hashes.
    const bool hasOldDocument = payload.Root().Find(Selection) || other.payload.Root().Find(Selection);
    // Without an old document, different hashes already mean different progress, so the payloads
    // need not be copied and compared.
    if (!hasOldDocument) return false;
    auto own = payload, others = other.payload;
    own.RemoveRoot(Selection);
    others.RemoveRoot(Selection);
    return own.Root() == others.Root();
}

bool CloudProgressDocument::HasProgress(const SaveGamePayloadDocument& save) {
    if (save.Root().Find("economy")) return true;
    const auto* trucks = save.Root().FindObject("trucks");
    return trucks && std::ranges::any_of(trucks->Members(), [](const auto& truck) {
        const auto* progress = truck.Value.Find("progress");
        return progress && progress->ReadInteger("revision") != 0;  // 0: the truck was selected but never played
    });
}

// Returns a new document with its own hash; this one stays as it is, because others may share it.
CloudDocument CloudProgressDocument::WithAdminDecision(
    const CloudAdminAdjustment& request, CloudConflictChoice choice) const {
    return Make(ownerKey, playerIdentity, CloudAdminDecisions::Record(payload, request, choice));
}

SaveGamePayloadDocument CloudProgressDocument::ReplacePlayerDomain(SaveGamePayloadDocument local) const {
    // All player roots are removed first. A root that the cloud does not have must not survive
    // from the local save, or the result would mix two states of progress. Other local roots stay.
    for (const auto name : PlayerRoots) local.RemoveRoot(name);
    // Must be read before the loop, which may itself add the selection. An old document's
    // selection is used only if the device has none.
    const bool hasSelection = local.Root().Find(Selection);
    for (const auto& [name, value] : payload.Root().Members()) {
        if (name == Selection && hasSelection) continue;  // the device keeps its selected truck
        local.Set({}, name, value);
    }
    return local;
}

SaveGame CloudProgressDocument::ToSave() const {
    // The new save gets nothing but this payload. To keep the other data of a device, use
    // ReplacePlayerDomain().
    return SaveGameJsonCodec::Create(0, playerIdentity, payload);
}

}  // namespace Pelmora::Core::Application
