#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <vector>

namespace Pelmora::Truck1::Domain {

// A bowl of gelato: as a customer orders it, or as far as the player has filled it.
struct Truck1Recipe {
    std::string BowlId;               // empty until the player places a bowl
    std::vector<std::string> Scoops;  // from first to last; the order matters
    std::string SideId;               // empty if there is none
    std::set<std::string> Addons;

    // The small bowl holds one scoop, the bigger one three.
    static std::size_t ScoopCount(const std::string& bowlId) { return bowlId == "bowl0" ? 1 : 3; }

    bool HasBowl() const { return !BowlId.empty(); }
    bool HasAllScoops() const { return HasBowl() && Scoops.size() == ScoopCount(BowlId); }
    std::int32_t ComponentCount() const;
    // Returns a text that identifies the recipe, such as "bowl=bowl0;scoops=main0;side=;addons=".
    std::string CanonicalKey() const;
    bool operator==(const Truck1Recipe&) const = default;
};

// A customer's order: a bowl of gelato, perhaps with a soft serve.
struct Truck1Order {
    static constexpr std::int32_t BaseComponentCount = 2;  // the simplest order has a bowl and a scoop

    Truck1Recipe MainDish;
    std::string SoftserveId;  // empty if there is none

    bool WantsSoftserve() const { return !SoftserveId.empty(); }
    std::int32_t ComplexityComponents() const { return MainDish.ComponentCount() + (WantsSoftserve() ? 2 : 0); }
    std::string CanonicalKey() const { return MainDish.CanonicalKey() + ";softserve=" + SoftserveId; }
};

}  // namespace Pelmora::Truck1::Domain
