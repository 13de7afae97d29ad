#pragma once

#include <concepts>
#include <limits>
#include <string_view>
#include <type_traits>
#include <utility>

#include "Platform.Base/Errors.h"

// Integer arithmetic for coins, counts and times. The Checked functions throw an OverflowException if the result does
// not fit into its type.
namespace Platform {

[[noreturn]] inline void ThrowOverflow() {
    throw OverflowException("Arithmetic operation resulted in an overflow.");
}

template <std::integral T>
constexpr T CheckedAdd(T a, std::type_identity_t<T> b) {
    T result;
    if (__builtin_add_overflow(a, b, &result)) ThrowOverflow();
    return result;
}

template <std::integral T>
constexpr T CheckedSubtract(T a, std::type_identity_t<T> b) {
    T result;
    if (__builtin_sub_overflow(a, b, &result)) ThrowOverflow();
    return result;
}

template <std::integral T>
constexpr T CheckedMultiply(T a, std::type_identity_t<T> b) {
    T result;
    if (__builtin_mul_overflow(a, b, &result)) ThrowOverflow();
    return result;
}

template <std::integral To, std::integral From>
constexpr To CheckedCast(From value) {
    if (!std::in_range<To>(value)) ThrowOverflow();
    return static_cast<To>(value);
}

// Returns the value if it is between `least` and `most`, else throws an ArgumentOutOfRangeException.
template <std::integral T>
T RequireRange(T value, std::type_identity_t<T> least, std::type_identity_t<T> most, std::string_view parameter) {
    if (value < least || value > most) throw ArgumentOutOfRangeException(std::string(parameter));
    return value;
}

template <std::integral T>
T RequireAtLeast(T value, std::type_identity_t<T> least, std::string_view parameter) {
    return RequireRange(value, least, std::numeric_limits<T>::max(), parameter);
}

}  // namespace Platform
