#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "Platform.Base/Checked.h"
#include "Platform.Base/EnumSet.h"

namespace Pelmora::Truck3::Domain {

struct CakeRecipe {
    std::int32_t Flavor;      // 0 vanilla, 1 chocolate
    std::int32_t Addon = -1;  // the topping on the cream, 0 to 2; -1: none

    explicit CakeRecipe(std::int32_t flavor, std::int32_t addon = -1)
        : Flavor(Platform::RequireRange(flavor, 0, 1, "flavor")), Addon(Platform::RequireRange(addon, -1, 2, "addon")) {
    }

    // Returns flavor and topping: "1:-1" is a chocolate cake without a topping.
    std::string Text() const { return std::to_string(Flavor) + ":" + std::to_string(Addon); }
    bool operator==(const CakeRecipe&) const = default;
};

enum class ChocolateAddon : std::int32_t { Addon0 = 1, Addon1 = 2 };

constexpr auto EnumMembers(ChocolateAddon) {
    using Member = Platform::EnumMember<ChocolateAddon>;
    return std::array{Member{ChocolateAddon::Addon0, "Addon0"}, Member{ChocolateAddon::Addon1, "Addon1"}};
}

// The add-ons of a hot chocolate: marshmallows (Addon0) and cinnamon (Addon1).
using ChocolateAddons = Platform::EnumSet<ChocolateAddon>;

struct CakeOrder {
    CakeRecipe Recipe;
    bool WantsDrink = false;
    ChocolateAddons DrinkAddons;

    // Returns a text such as "1:0:True:3": the cake's flavor and topping, whether the customer also wants a hot
    // chocolate, and the bits of DrinkAddons.
    std::string Text() const {
        return Recipe.Text() + (WantsDrink ? ":True:" : ":False:") + std::to_string(DrinkAddons.Bits());
    }
};

}  // namespace Pelmora::Truck3::Domain
