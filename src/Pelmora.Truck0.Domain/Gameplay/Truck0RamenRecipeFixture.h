#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Pelmora::Truck0::Domain {

// A recipe for a ramen: a bowl, at most one side, and any add-ons in alphabetical order.
struct Truck0RamenRecipeFixture {
    static constexpr std::string_view BasicCanonicalKey = "bowl=bowl0;side=;addons=";

    std::string BowlId;
    std::string SideId;  // empty if there is no side
    std::vector<std::string> AddonIds;
    std::string CanonicalKey;  // a plate matches an order if their keys are equal

    Truck0RamenRecipeFixture(std::string bowlId, std::string sideId = {}, std::vector<std::string> addonIds = {});
    static Truck0RamenRecipeFixture CreateBasic() { return Truck0RamenRecipeFixture("bowl0"); }

    static bool IsKnownBowlId(std::string_view id);
    static bool IsKnownSideId(std::string_view id);
    static bool IsKnownAddonId(std::string_view id);
    static std::string CaptureCanonical(
        std::string_view bowlId, std::string_view sideId, const std::vector<std::string>& sortedAddonIds);
};

}  // namespace Pelmora::Truck0::Domain
