#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Persistence/SaveGamePayloadDocument.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

// On what a device and the cloud last agreed; empty texts until they first do.
struct CloudBaseline {
    std::string RemoteVersion;  // the cloud's name for what it held
    std::string BaseHash;       // of the document that both held
    std::int64_t AcknowledgedLocalRevision = -1;  // the save that held it

    bool operator==(const CloudBaseline&) const = default;
};

// A document that was sent, and perhaps stored, without an answer.
struct CloudUploadAttempt {
    std::string Hash;
    std::int64_t LocalRevision;
};

// What the save itself notes of its cloud save. It stays on the device.
struct CloudSyncRecords {
    static constexpr std::size_t MaximumNamespaces = 16, MaximumAttempts = 8;

    std::string OwnerKey;
    std::string NamespaceId;  // of the services that keep the cloud save
    CloudBaseline Baseline;
    // What this owner agreed on with other services, for the way back.
    std::map<std::string, CloudBaseline, Platform::OrdinalLess> PreviousBaselines = {};

    struct Uploads {
        std::string OwnerKey;
        CloudBaseline Base;  // that they were to follow; its revision does not matter
        std::vector<CloudUploadAttempt> Attempts;  // oldest first
    };
    std::map<std::string, Uploads, Platform::OrdinalLess> UploadsByNamespace = {};
    // The progress was there before the account came, and may be somebody else's. It waits for a choice.
    bool IsUnclaimed = false;

    // None when the save was never bound to a cloud save. Damage is an InvalidDataException.
    static std::optional<CloudSyncRecords> Read(const SaveGamePayloadDocument& save, std::int64_t saveRevision);
    void Write(SaveGamePayloadDocument& save) const;

    // On what the device last agreed with these services.
    CloudBaseline BaselineIn(const std::string& namespaceId) const;
    // The uploads that the present baseline still waits for.
    std::vector<CloudUploadAttempt> PendingUploads() const;
};

}  // namespace Pelmora::Core::Application
