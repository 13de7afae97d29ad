/*
 * Gives tests a save and a screen for the ice-cream truck, and decides what a simulated player
 * presses next. NextMove reads the current drawing each time and returns the id of one control, or
 * "" when there is nothing to do. It keeps no memory between moves, so a wrong dish is noticed
 * from the pictures alone. Pictures on the counter are the player's own work; the same pictures
 * elsewhere are customers' orders.
 */
#pragma once

#include <algorithm>
#include <string>

#include "Pelmora.Bootstrap/Support/TruckStage.h"
#include "Pelmora.Truck1.Engine/Truck1Description.h"

namespace Pelmora::Truck1::Engine {

struct IceCreamPlayerSave : Bootstrap::TruckPlayerSave {
    IceCreamPlayerSave() : TruckPlayerSave(Truck1Description()) {}
};

// The ice-cream truck's screen, with a simulated player who serves what the customers order.
class IceCreamStage : public Bootstrap::TruckStage {
public:
    explicit IceCreamStage(const IceCreamPlayerSave& save, bool inShop = false)
        : TruckStage(Truck1Description(), {.Player = save.Source()}, inShop) {}

private:
    static constexpr std::string_view Folder = "Truck1/gameplay/";

    // With onCounter true this finds something the player has made, with false something a
    // customer wants. The name must match the whole id after the folder.
    bool ShowsPart(std::string_view name, bool onCounter) const {
        const auto path = std::string(Folder).append(name);
        return std::ranges::any_of(Drawn(),
            [&](const auto& art) { return art.Kind == "art" && art.Id == path && IsOnCounter(art) == onCounter; });
    }

    // Returns the id of an idle cone maker if the truck needs new cones, because none are left; otherwise "".
    std::string IdleConeMaker() const {
        const auto makers = std::string(Folder) + "smalldish/conemaker/conemaker-";
        int maker = 0;
        for (const auto& art : Drawn()) {
            // A stack of cones met before an idle maker ends the search, since no new cone is
            // needed.
            if (art.Id.starts_with(std::string(Folder) + "smalldish/stacked-cone")) return {};
            // Covers are drawn as separate pictures and must not count as makers, or the numbers
            // of the makers after them would be wrong.
            if (!art.Id.starts_with(makers) || art.Id.ends_with("cover")) continue;
            // Makers are numbered in the order in which they are drawn, and a picture ending in
            // "0" is an idle one. If the first maker shows another picture and the second shows
            // "0", the result is "maker.1/start".
            if (art.Id == makers + "0") return "maker." + std::to_string(maker) + "/start";
            ++maker;
        }
        return {};
    }

    // The order of the checks is the player's priority: tips, then new cones, then ordered soft
    // serve, and the bowl last.
    std::string NextMove() const override {
        if (Shows("Truck0/gameplay/tipjar/tipjar-coin0")) return "tip-jar";
        if (const auto maker = IdleConeMaker(); !maker.empty()) return maker;
        for (const std::string number : {"0", "1", "2"}) {
            const auto cone = "smalldish/softserve/softserve" + number + "-12";
            if (!ShowsPart(cone, false)) continue;
            if (ShowsPart(cone, true)) return "softserve" + number + "/submit";
            const bool hasCone =
                ShowsPart("smalldish/stacked-cone0", true) || ShowsPart("smalldish/stacked-cone1", true);
            // The lever is pulled only with a cone in stock and the switch off, so a soft serve
            // that is still being filled is not started twice.
            if (hasCone && ShowsPart("smalldish/switch" + number + "-off", true))
                return "softserve" + number + "/start";
        }

        const std::string dishes = std::string(Folder) + "maindish/";
        const auto orders = Dishes(dishes, "bowl", false), plates = Dishes(dishes, "bowl", true);
        // Sorted reads the first dish of its list, so empty lists are dealt with here. No bowl on
        // the counter becomes an empty dish, for which the next step is the bowl.
        return orders.empty() ? "" : NextStep(Sorted(orders), plates.empty() ? Dish{} : Sorted(plates));
    }

    // Returns the parts of the first dish in the order in which the player adds them.
    static Dish Sorted(const std::vector<Dish>& dishes) {
        auto dish = dishes.front();
        const auto order = [](const std::string& part) {
            return part.starts_with("bowl") ? 0 : part.starts_with("main") ? 1 : 2;
        };
        // The sort is stable, so parts of the same kind keep the order in which they were drawn.
        std::ranges::stable_sort(dish, {}, order);
        // The screen draws scoop 3 before 1 and 2. This restores the order 1, 2, 3.
        if (std::ranges::count(dish, 1, order) == 3) std::rotate(dish.begin() + 1, dish.begin() + 2, dish.begin() + 4);
        return dish;
    }
    static std::string NextStep(const Dish& order, const Dish& plate) {
        if (plate == order) return "assembly/submit";
        const auto common = std::min(plate.size(), order.size());
        // Comparing both ranges with their ends also compares their lengths, so a plate with more
        // parts than the order is no beginning of it and goes to the trash.
        const bool isBeginningOfOrder = std::equal(plate.begin(), plate.end(), order.begin(), order.begin() + common);
        if (!isBeginningOfOrder) return "hud.trash";
        // The plate is now a shorter beginning of the order, so this index is valid. The part's
        // name up to the dash is the control's id: "main0-1" becomes "main0".
        return order[plate.size()].substr(0, order[plate.size()].find('-'));
    }
};

}  // namespace Pelmora::Truck1::Engine
