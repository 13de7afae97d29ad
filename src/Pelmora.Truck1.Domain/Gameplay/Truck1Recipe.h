#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <vector>

namespace Pelmora::Truck1::Domain {

// A bowl of gelato: as a customer wants it, or as far as it has got on the counter.
struct Truck1Recipe {
    std::string BowlId;               // empty as long as there is none
    std::vector<std::string> Scoops;  // in the order in which they were added, which counts
    std::string SideId;               // empty for none
    std::set<std::string> Addons;

    // The small bowl holds one scoop, the bigger one three.
    static std::size_t ScoopCount(const std::string& bowlId) { return bowlId == "bowl0" ? 1 : 3; }

    bool HasBowl() const { return !BowlId.empty(); }
    bool HasAllScoops() const { return HasBowl() && Scoops.size() == ScoopCount(BowlId); }
    std::int32_t ComponentCount() const;
    // "bowl=bowl0;scoops=main0;side=;addons="
    std::string CanonicalKey() const;
    bool operator==(const Truck1Recipe&) const = default;
};

// All that a customer wants.
struct Truck1Order {
    static constexpr std::int32_t BaseComponentCount = 2;  // of the simplest order: a small bowl and its scoop

    Truck1Recipe MainDish;
    std::string SoftserveId;  // empty for none

    bool WantsSoftserve() const { return !SoftserveId.empty(); }
    std::int32_t ComplexityComponents() const { return MainDish.ComponentCount() + (WantsSoftserve() ? 2 : 0); }
    std::string CanonicalKey() const { return MainDish.CanonicalKey() + ";softserve=" + SoftserveId; }
};

}  // namespace Pelmora::Truck1::Domain
