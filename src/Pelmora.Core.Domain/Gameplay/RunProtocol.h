/*
 * Fixes the protocol version text and the two-minute length of a run.
 */
#pragma once

#include <cstdint>
#include <string_view>

namespace Pelmora::Core::Domain::RunProtocol {

inline constexpr std::string_view Version = "run-kernel.v1";
inline constexpr std::int64_t DurationMilliseconds = 120'000;

}  // namespace Pelmora::Core::Domain::RunProtocol
