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
// Any thread may read a document. Create and compare documents on worker threads, because that is slow.
using CloudDocument = std::shared_ptr<const CloudProgressDocument>;

// A player's progress as the cloud save stores it, without the device's settings.
class CloudProgressDocument {
public:
    // Returns the key of an account's cloud save.
    static std::string OwnerKeyOf(PlatformAccountProvider provider, const std::string& gamePlayerId);
    static std::string OwnerKeyOf(const VerifiedPlatformAccount& account) {
        return OwnerKeyOf(account.Provider, account.GamePlayerId);
    }

    // Returns a document with the progress in a save. Returns `known` if that contains the same progress.
    static CloudDocument Capture(const SaveGame& save, std::string ownerKey, CloudDocument known = nullptr);
    // Creates an account's first document: without progress, or with a copy of the progress on this device.
    static CloudDocument Begin(
        const std::string& ownerKey, SaveGamePayloadDocument progress = SaveGamePayloadDocument::Empty());
    // Parses a document stored by any version of the game. Throws an InvalidDataException if it is damaged.
    static JsonValue Verify(std::string_view json);
    // Reads a document that Verify has returned. Throws an InvalidDataException if only a newer game can read it.
    static CloudDocument Read(const JsonValue& verified, const std::string& ownerKey);

    const std::string& OwnerKey() const { return ownerKey; }
    // The id that a player gets with a new save and keeps on all devices.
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
    // Returns the device's save `local` with this progress. The device's settings stay.
    SaveGamePayloadDocument ReplacePlayerDomain(SaveGamePayloadDocument local) const;
    // Returns a save that contains only this progress.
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
