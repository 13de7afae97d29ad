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
// Any thread may read a document. Make and compare documents on worker threads: that takes as long as loading a save.
using CloudDocument = std::shared_ptr<const CloudProgressDocument>;

// A player's progress as the cloud save stores it: its owner, and the parts of the save that the
// player takes along to other devices.
class CloudProgressDocument {
public:
    // The key by which the cloud identifies an account's player.
    static std::string OwnerKeyOf(PlatformAccountProvider provider, const std::string& gamePlayerId);
    static std::string OwnerKeyOf(const VerifiedPlatformAccount& account) {
        return OwnerKeyOf(account.Provider, account.GamePlayerId);
    }

    // Makes a document of the progress in the device's save. If `known` contains the same progress, returns `known`.
    static CloudDocument Capture(const SaveGame& save, std::string ownerKey, CloudDocument known = nullptr);
    // Makes the first document of a new player: without progress, or with a copy of another player's.
    static CloudDocument Begin(
        const std::string& ownerKey, SaveGamePayloadDocument progress = SaveGamePayloadDocument::Empty());
    // Parses a document stored by any version of the game. Throws an InvalidDataException if it is damaged.
    static JsonValue Verify(std::string_view json);
    // Reads a document that Verify has returned. Throws an InvalidDataException if this version of the game does not
    // know its content.
    static CloudDocument Read(const JsonValue& verified, const std::string& ownerKey);

    const std::string& OwnerKey() const { return ownerKey; }
    // The install id of the player whose progress this is.
    const std::string& PlayerIdentity() const { return playerIdentity; }
    const SaveGamePayloadDocument& Payload() const { return payload; }
    const std::string& Hash() const { return hash; }
    std::string Serialize() const;

    // Whether both documents hold the same progress of the same player.
    bool HasSamePlayerState(const CloudProgressDocument& other) const;
    // Whether the player of a save has finished a run, or bought or claimed anything.
    static bool HasProgress(const SaveGamePayloadDocument& save);
    bool HasProgress() const { return HasProgress(payload); }

    CloudDocument WithAdminDecision(const CloudAdminAdjustment& request, CloudConflictChoice choice) const;
    // Returns a device's save with this progress instead of its own. The device's settings stay.
    SaveGamePayloadDocument ReplacePlayerDomain(SaveGamePayloadDocument local) const;
    // Returns a save with nothing but this progress, for functions that work on whole saves.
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
