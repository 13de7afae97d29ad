/*
 * Converts the state of the first-home gift to and from one object in the save document. Read
 * checks the fields one by one and leaves their consistency to the record's constructor. A gift
 * without any recorded step has no object: Read returns a default record for it, and Write refuses
 * revision 0.
 */
#include "Pelmora.Core.Application/Offers/FirstHomeGiftSaveCodec.h"

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Core::Application {

using Platform::ArgumentException;
using Platform::InvalidDataException;

namespace {

constexpr std::string_view Root = "firstHomeGift";
// Read accepts only this number, so raising it makes objects saved with the former one unreadable
// unless Read handles them too.
constexpr std::int64_t Version = 1;

}  // namespace

FirstHomeGiftSaveRecord::FirstHomeGiftSaveRecord(
    Domain::FirstHomeGiftState state, std::int64_t revision, std::int64_t creditSequence, std::string creditIdentity)
    : State(state), Revision(revision), CreditSequence(creditSequence), CreditIdentity(std::move(creditIdentity)) {
    // Checks the member, because the parameter `creditIdentity` has been moved from.
    const bool hasCredit = CreditSequence >= 1 && Platform::IsSha256Hex(CreditIdentity);
    const bool hasNoCredit = CreditSequence == 0 && CreditIdentity.empty();
    const int steps = State.GameplayEntered + State.ActuallyShown + State.Claimed;  // each has added 1 to the revision
    // A gift entered and shown but not claimed needs revision 2, sequence 0 and an empty identity.
    // A claim adds one step and needs a full credit.
    if (Revision != steps || !(State.Claimed ? hasCredit : hasNoCredit))
        throw ArgumentException("Gift state and its atomic credit receipt are inconsistent.");
}

FirstHomeGiftSaveRecord FirstHomeGiftSaveCodec::Read(const SaveGamePayloadDocument& document) {
    const auto* node = document.Find({Root});
    if (!node) return {};
    const auto revision = node->ReadInteger("revision"), sequence = node->ReadInteger("creditSequence"),
               entered = node->ReadInteger("gameplayEntered"), shown = node->ReadInteger("actuallyShown"),
               claimed = node->ReadInteger("claimed");
    const auto identity = node->ReadText("creditIdentity");
    // A missing value equals neither 0 nor 1, so it is rejected as well.
    const auto isFlag = [](const auto& value) { return value == 0 || value == 1; };
    // An unknown property is an error here; otherwise the next Write would silently drop it.
    const bool hasRightFields = CanonicalJson::HasOnlyProperties(*node,
        {"schemaVersion", "revision", "gameplayEntered", "actuallyShown", "claimed", "creditSequence",
            "creditIdentity"});
    const bool isSupported = hasRightFields && node->ReadInteger("schemaVersion") == Version && revision > 0;
    if (!isSupported || !isFlag(entered) || !isFlag(shown) || !isFlag(claimed) || !sequence || !identity)
        throw InvalidDataException("First-home gift must be an exact supported versioned object.");
    // The constructor reports bad arguments, but here the values come from a save, so the error
    // becomes one about invalid data and keeps the first as its cause.
    try {
        return {{entered == 1, shown == 1, claimed == 1}, *revision, *sequence, std::string(*identity)};
    } catch (const ArgumentException&) {
        throw InvalidDataException("First-home gift state is invalid.", std::current_exception());
    }
}

void FirstHomeGiftSaveCodec::Write(SaveGamePayloadDocument& document, const FirstHomeGiftSaveRecord& record) {
    // Read would reject an object with revision 0.
    if (record.Revision == 0) throw ArgumentException("Only a recorded gift state may be persisted.", "record");
    // Flags are stored as 1 and 0, because Read expects integers.
    document.Set({}, Root,
        JsonValue::Object({{"schemaVersion", Version}, {"revision", record.Revision},
            {"gameplayEntered", record.State.GameplayEntered ? 1 : 0},
            {"actuallyShown", record.State.ActuallyShown ? 1 : 0}, {"claimed", record.State.Claimed ? 1 : 0},
            {"creditSequence", record.CreditSequence}, {"creditIdentity", record.CreditIdentity}}));
}

}  // namespace Pelmora::Core::Application
