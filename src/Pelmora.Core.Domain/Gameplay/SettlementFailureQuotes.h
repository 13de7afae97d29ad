#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// What the crew says after a run without a star.
namespace Pelmora::Core::Domain::SettlementFailureQuotes {

inline constexpr std::int32_t Count = 9;

// The text key of a quote, from 0.
std::string KeyAt(std::int32_t index);
// The quote of a run; looking at the same settlement again shows the same one.
std::string DeterministicKey(std::string_view sessionId);

}  // namespace Pelmora::Core::Domain::SettlementFailureQuotes
