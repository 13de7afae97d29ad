/*
 * Picks a quote key by hashing the session id, so the same id gives the same key while Count is
 * unchanged.
 */
#include "Pelmora.Core.Domain/Gameplay/SettlementFailureQuotes.h"

#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Domain::SettlementFailureQuotes {

std::string KeyAt(std::int32_t index) {
    if (index < 0 || index >= Count) throw Platform::ArgumentOutOfRangeException("index");
    return "settlement.failure.quote." + std::to_string(index);
}

std::string DeterministicKey(std::string_view sessionId) {
    if (Platform::IsBlank(sessionId)) throw Platform::ArgumentException("A session ID is required.", "sessionId");
    std::uint32_t hash = 0x811C9DC5;
    // Hashes UTF-16 units, not bytes; the unsigned product wraps at 32 bits.
    for (const char16_t unit : Platform::ToUtf16(sessionId)) hash = (hash ^ unit) * 16'777'619;
    // The remainder lies below Count, so KeyAt accepts it.
    return KeyAt(static_cast<std::int32_t>(hash % Count));
}

}  // namespace Pelmora::Core::Domain::SettlementFailureQuotes
