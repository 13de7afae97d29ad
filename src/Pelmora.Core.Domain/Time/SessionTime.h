/*
 * Wraps a count of milliseconds so that construction and Add refuse negative values and Add can
 * only move time forward.
 */
#pragma once

#include <compare>
#include <cstdint>

#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain {

// Milliseconds since a run or a screen started; never negative.
struct SessionTime {
    std::int64_t Milliseconds = 0;

    constexpr SessionTime() = default;
    // Explicit, so that a bare number is not taken for a time by accident.
    constexpr explicit SessionTime(std::int64_t milliseconds) : Milliseconds(milliseconds) {
        if (milliseconds < 0)
            throw Platform::ArgumentOutOfRangeException("milliseconds", "Session time cannot be negative.");
    }

    constexpr SessionTime Add(std::int64_t milliseconds) const {
        if (milliseconds < 0)
            throw Platform::ArgumentOutOfRangeException("milliseconds", "Elapsed time cannot be negative.");
        return SessionTime(Platform::CheckedAdd(Milliseconds, milliseconds));
    }

    // Also supplies == and !=, which TipJar uses to match a reminder's time.
    auto operator<=>(const SessionTime&) const = default;
};

}  // namespace Pelmora::Core::Domain
