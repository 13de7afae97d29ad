#pragma once

#include <cstdint>
#include <string_view>

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Ledger::LedgerArguments {

// Checks for the arguments of ledger operations. Each operation calls them before it loads the save.
inline void RequireRevision(std::int64_t expectedRevision) {
    Platform::RequireAtLeast(expectedRevision, 0, "value");
}
inline void RequireOperation(std::string_view operationId, std::int64_t expectedRevision) {
    Core::Application::Identifiers::RequireOperationId(operationId);
    RequireRevision(expectedRevision);
}
inline void RequireReason(std::string_view reason) {
    Core::Application::Identifiers::RequireOperationId(
        reason, "value", "Credit reasons must contain 1-128 lowercase ASCII ID characters.");
}

}  // namespace Pelmora::Ledger::LedgerArguments
