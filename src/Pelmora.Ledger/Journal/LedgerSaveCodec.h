#pragma once

#include "Pelmora.Core.Application/Persistence/SaveGamePayloadDocument.h"
#include "Pelmora.Ledger/Journal/LedgerHistory.h"

namespace Pelmora::Ledger {

// Reads the ledger from a save and writes it.
namespace LedgerSaveCodec {

inline constexpr std::string_view Root = "economy";

// Returns an empty ledger if the save has none. Throws an InvalidDataException if an entry breaks a rule or the stored
// balances differ from the sum of the entries, and an OverflowException if a balance is too large.
LedgerHistory Read(
    const Core::Application::SaveGamePayloadDocument& document, const LedgerConfiguration& configuration);
// Adds the last entry of the ledger to the document and updates the stored balances.
void WriteLast(Core::Application::SaveGamePayloadDocument& document, const LedgerHistory& history);

}  // namespace LedgerSaveCodec

}  // namespace Pelmora::Ledger
