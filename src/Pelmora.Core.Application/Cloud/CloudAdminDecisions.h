#pragma once

#include <string_view>

#include "Pelmora.Core.Application/Cloud/CloudAdminAdjustment.h"
#include "Pelmora.Core.Application/Cloud/CloudConflictChoice.h"
#include "Pelmora.Core.Application/Persistence/SaveGamePayloadDocument.h"

namespace Pelmora::Core::Application {

// The player's answers to support's offers. They travel with the progress, so that no offer is made or applied twice.
// A damaged journal is an InvalidDataException in every call.
namespace CloudAdminDecisions {

inline constexpr std::string_view Root = "adminAdjustments";

// The decisions by request id.
JsonValue Read(const SaveGamePayloadDocument& payload);
inline void Validate(const SaveGamePayloadDocument& payload) {
    Read(payload);
}
bool Contains(const SaveGamePayloadDocument& payload, const CloudAdminAdjustment& request);
// The payload with the decision; a later one for the same request replaces it.
SaveGamePayloadDocument Record(
    SaveGamePayloadDocument payload, const CloudAdminAdjustment& request, CloudConflictChoice choice);

}  // namespace CloudAdminDecisions

}  // namespace Pelmora::Core::Application
