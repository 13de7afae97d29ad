/*
 * Reads and changes a truck's level directly in its progress document, without adding a ledger
 * entry. Set returns before it calls EditDocument if the level is already right, so an unchanged
 * save does not get a new revision.
 */
#pragma once

#include <string>

#include "Pelmora.Core.Application/Persistence/TruckProgressDocumentCodec.h"
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"

namespace Pelmora::Ledger::TruckLevels {

inline std::int32_t Read(const LedgerTransaction& save, const std::string& truckId) {
    return Core::Application::TruckProgressDocumentCodec::Read(save.Document(), truckId, save.SaveGameRevision())
        .State.TruckLevel;
}

// Sets a truck's level, for player support and development tools.
inline void Set(
    LedgerTransaction& save, const std::string& truckId, std::int32_t level, const std::string& operationId) {
    namespace TruckProgressDocumentCodec = Core::Application::TruckProgressDocumentCodec;
    auto progress = TruckProgressDocumentCodec::Read(save.Document(), truckId, save.SaveGameRevision());
    if (progress.State.TruckLevel == level) return;
    // Only the level is carried over; the other two values of the state start again at 0.
    TruckProgressDocumentCodec::Write(save.EditDocument(), std::move(progress), {level, 0, 0}, operationId);
}

}  // namespace Pelmora::Ledger::TruckLevels
