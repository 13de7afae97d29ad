#pragma once

#include <string_view>

#include "Pelmora.Core.Application/Cloud/CloudAdminAdjustment.h"
#include "Pelmora.Core.Application/Cloud/CloudConflictChoice.h"
#include "Pelmora.Core.Application/Persistence/SaveGamePayloadDocument.h"

namespace Pelmora::Core::Application {

// The player's answers to offers from player support. They are part of the cloud save, so that no offer is made or
// applied twice. Every function throws an InvalidDataException if the stored answers are damaged.
namespace CloudAdminDecisions {

inline constexpr std::string_view Root = "adminAdjustments";

// Returns the player's answers to player support, by the ids of its offers; an empty object if there are none.
JsonValue Read(const SaveGamePayloadDocument& payload);
inline void Validate(const SaveGamePayloadDocument& payload) {
    Read(payload);
}
bool Contains(const SaveGamePayloadDocument& payload, const CloudAdminAdjustment& request);
// Returns the payload with the player's answer to an offer from player support. Replaces an earlier answer to the same
// offer.
SaveGamePayloadDocument Record(
    SaveGamePayloadDocument payload, const CloudAdminAdjustment& request, CloudConflictChoice choice);

}  // namespace CloudAdminDecisions

}  // namespace Pelmora::Core::Application
