#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Pelmora::Research {

// Decides which simulated players cook before a customer has ordered.
namespace PreproductionStrategy {

inline constexpr std::string_view Version = "visible-preproduction.v1";
inline constexpr std::int32_t DefaultAdoptionPermille = 900;

// Whether the player with this seed cooks ahead: `adoptionPermille` of 1000 players do.
bool Adopts(std::uint64_t seed, std::int32_t adoptionPermille);

}  // namespace PreproductionStrategy

// The habits of one simulated player, the same in all runs. "Permille" means a chance in 1000.
struct HumanBehaviorProfile {
    static constexpr std::string_view Version = "persistent-preproduction-sparse-errors.v1";
    static constexpr std::string_view IdMarker = "-human-v4-p";

    std::uint64_t PlayerSeed;
    std::int32_t AdoptionPermille;  // chance that the player cooks before customers have ordered
    std::int32_t ActionErrorPermille;
    std::int32_t ReadErrorPermille;
    bool UsesPreproduction;

    HumanBehaviorProfile(std::uint64_t playerSeed, std::int32_t adoptionPermille, std::int32_t actionErrorPermille,
        std::int32_t readErrorPermille);

    // Returns the end of a player's id that contains these habits: "-human-v4-p7-a900-e30-r10".
    std::string IdSuffix() const;
    std::string CaptureCanonical() const;
};

}  // namespace Pelmora::Research
