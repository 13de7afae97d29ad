#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Persistence/SaveGamePayloadDocument.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

// The version of the cloud save that the device's progress is based on. The texts are empty if there is none yet.
struct CloudBaseline {
    std::string RemoteVersion;                    // the cloud's id of this version
    std::string BaseHash;                         // hash of the cloud save's document
    std::int64_t AcknowledgedLocalRevision = -1;  // the save's revision when it was last synchronized

    bool operator==(const CloudBaseline&) const = default;
};

// An upload that got no answer. The cloud save may contain its document.
struct CloudUploadAttempt {
    std::string Hash;
    std::int64_t LocalRevision;
};

// The save's records of its synchronization with the cloud save. They are never uploaded.
struct CloudSyncRecords {
    static constexpr std::size_t MaximumNamespaces = 16, MaximumAttempts = 8;

    std::string OwnerKey;
    std::string NamespaceId;  // id of the services that keep the cloud save
    CloudBaseline Baseline;
    // The Baseline for each of the services that the player's save was linked to before, by their NamespaceIds.
    std::map<std::string, CloudBaseline, Platform::OrdinalLess> PreviousBaselines = {};

    struct Uploads {
        std::string OwnerKey;
        CloudBaseline Base;  // the cloud save before these uploads; only its version and hash are stored
        std::vector<CloudUploadAttempt> Attempts;  // oldest first
    };
    std::map<std::string, Uploads, Platform::OrdinalLess> UploadsByNamespace = {};
    // Whether the progress is from before the sign-in and not uploaded yet. It may be another player's.
    bool IsUnclaimed = false;

    // Returns none if the save was never linked to an account. Throws an InvalidDataException if the data is damaged.
    static std::optional<CloudSyncRecords> Read(const SaveGamePayloadDocument& save, std::int64_t saveRevision);
    void Write(SaveGamePayloadDocument& save) const;

    // Returns the version of the cloud save on which the progress is based, for the services with this id. If there is
    // none, RemoteVersion and BaseHash are empty.
    CloudBaseline BaselineIn(const std::string& namespaceId) const;
    // The uploads without an answer since the last successful synchronization.
    std::vector<CloudUploadAttempt> PendingUploads() const;
};

}  // namespace Pelmora::Core::Application
