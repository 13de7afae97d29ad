#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Accounts/VerifiedPlatformAccount.h"
#include "Pelmora.Core.Application/Cloud/CloudAdminAdjustment.h"
#include "Pelmora.Core.Application/Cloud/CloudConflictChoice.h"
#include "Pelmora.Core.Application/Persistence/SaveGameEnvelope.h"

namespace Pelmora::Core::Application {

class CloudProgressDocument;
// Any thread may read a document. Making and comparing one costs as much as reading a save: that is for workers.
using CloudDocument = std::shared_ptr<const CloudProgressDocument>;

// A player's progress as the cloud keeps it: the roots of the save that follow the player from device to device, and
// whose they are.
class CloudProgressDocument {
public:
    // The cloud's name for an account's player.
    static std::string OwnerKeyOf(PlatformAccountProvider provider, const std::string& gamePlayerId);
    static std::string OwnerKeyOf(const VerifiedPlatformAccount& account) {
        return OwnerKeyOf(account.Provider, account.GamePlayerId);
    }

    // The progress in this device's save. `known` is given back when the save still holds just that.
    static CloudDocument Capture(const SaveGame& save, std::string ownerKey, CloudDocument known = nullptr);
    // The progress of somebody new, who may begin with what another player has.
    static CloudDocument Begin(
        const std::string& ownerKey, SaveGamePayloadDocument progress = SaveGamePayloadDocument::Empty());
    // What Serialize wrote, be it a newer game's; older ones put that into a JSON string. Damage is an
    // InvalidDataException.
    static JsonValue Verify(std::string_view json);
    // The progress in there. What this game does not know is an InvalidDataException, too.
    static CloudDocument Read(const JsonValue& verified, const std::string& ownerKey);

    const std::string& OwnerKey() const { return ownerKey; }
    // The install id of the player whose progress this is.
    const std::string& PlayerIdentity() const { return playerIdentity; }
    const SaveGamePayloadDocument& Payload() const { return payload; }
    const std::string& Hash() const { return hash; }
    std::string Serialize() const;

    // Whether both are the same player at the same point.
    bool HasSamePlayerState(const CloudProgressDocument& other) const;
    // Whether the player of a save has finished a run, or bought or claimed anything.
    static bool HasProgress(const SaveGamePayloadDocument& save);
    bool HasProgress() const { return HasProgress(payload); }

    CloudDocument WithAdminDecision(const CloudAdminAdjustment& request, CloudConflictChoice choice) const;
    // A device's save with this progress in place of its own. The device's settings stay.
    SaveGamePayloadDocument ReplacePlayerDomain(SaveGamePayloadDocument local) const;
    // A save that holds this progress alone, to see what the game makes of it.
    SaveGame ToSave() const;

private:
    CloudProgressDocument(std::string ownerKey, std::string playerIdentity, SaveGamePayloadDocument payload);
    static CloudDocument Make(std::string ownerKey, std::string playerIdentity, SaveGamePayloadDocument payload);
    std::string Body() const;

    std::string ownerKey, playerIdentity;
    SaveGamePayloadDocument payload;
    std::string hash;
};

}  // namespace Pelmora::Core::Application
