#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "Platform.Base/Checked.h"
#include "Platform.Base/EnumSet.h"

namespace Pelmora::Truck2::Domain {

enum class BurgerAddon : std::int32_t { Cheese = 1, Lettuce = 2, Tomato = 4 };

constexpr auto EnumMembers(BurgerAddon) {
    using Member = Platform::EnumMember<BurgerAddon>;
    return std::array{Member{BurgerAddon::Cheese, "Cheese"}, Member{BurgerAddon::Lettuce, "Lettuce"},
        Member{BurgerAddon::Tomato, "Tomato"}};
}

using BurgerAddons = Platform::EnumSet<BurgerAddon>;

// The bun and the toppings of a burger. Every burger also has a patty.
struct BurgerRecipe {
    std::int32_t Bun;  // 0 the classic bun, 1 the potato bun
    BurgerAddons Addons;

    BurgerRecipe(std::int32_t bun, BurgerAddons addons)
        : Bun(Platform::RequireRange(bun, 0, 1, "bun")), Addons(addons) {}

    // Returns the bun and the bits of the toppings: "0:3" is a classic bun with cheese and lettuce.
    std::string Text() const { return std::to_string(Bun) + ":" + std::to_string(Addons.Bits()); }
    bool operator==(const BurgerRecipe&) const = default;
};

}  // namespace Pelmora::Truck2::Domain
