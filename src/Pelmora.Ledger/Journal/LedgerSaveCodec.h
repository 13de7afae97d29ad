#pragma once

#include "Pelmora.Core.Application/Persistence/SaveGamePayloadDocument.h"
#include "Pelmora.Ledger/Journal/LedgerHistory.h"

namespace Pelmora::Ledger {

// Keeps the ledger's entries in the save. Whoever reads them lets everything happen again, and the stored balances must
// come out.
namespace LedgerSaveCodec {

inline constexpr std::string_view Root = "economy";

// Fails with an InvalidDataException when the ledger breaks its format or its rules, and with an OverflowException
// when a balance cannot be counted.
LedgerHistory Read(
    const Core::Application::SaveGamePayloadDocument& document, const LedgerConfiguration& configuration);
// Adds the last entry to those in the document.
void WriteLast(Core::Application::SaveGamePayloadDocument& document, const LedgerHistory& history);

}  // namespace LedgerSaveCodec

}  // namespace Pelmora::Ledger
