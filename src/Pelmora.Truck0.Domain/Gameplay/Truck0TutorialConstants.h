#pragma once

#include <cstdint>
#include <string_view>

namespace Pelmora::Truck0::Domain::Truck0TutorialConstants {

inline constexpr std::string_view Version = "truck0-first-run-tutorial.v1";
// The fingerprint of every tutorial run depends on this: never change it.
inline constexpr std::string_view SourceFingerprint =
    "376ef01853e057ae266e26c741cdea6a71f22a86710f937a24ee66d5c591190d";
inline constexpr std::int64_t CustomerPatienceMilliseconds = 30'000;

}  // namespace Pelmora::Truck0::Domain::Truck0TutorialConstants
