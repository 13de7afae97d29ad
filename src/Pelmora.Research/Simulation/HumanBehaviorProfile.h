#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Pelmora::Research {

// Some players cook before anybody has ordered, others wait.
namespace PreproductionStrategy {

inline constexpr std::string_view Version = "visible-preproduction.v1";
inline constexpr std::int32_t DefaultAdoptionPermille = 900;

// Whether this one does, with such a chance in a thousand. A seed always gets the same answer.
bool Adopts(std::uint64_t seed, std::int32_t adoptionPermille);

}  // namespace PreproductionStrategy

// The habits of one simulated person, the same in each of their runs. Chances are so many in a thousand.
struct HumanBehaviorProfile {
    static constexpr std::string_view Version = "persistent-preproduction-sparse-errors.v1";
    static constexpr std::string_view IdMarker = "-human-v4-p";

    std::uint64_t PlayerSeed;
    std::int32_t AdoptionPermille;  // of cooking before anybody has ordered
    std::int32_t ActionErrorPermille;
    std::int32_t ReadErrorPermille;
    bool UsesPreproduction;

    HumanBehaviorProfile(std::uint64_t playerSeed, std::int32_t adoptionPermille, std::int32_t actionErrorPermille,
        std::int32_t readErrorPermille);

    // What a player's id ends with who has these habits.
    std::string IdSuffix() const;
    std::string CaptureCanonical() const;
};

}  // namespace Pelmora::Research
