/*
 * Supplies the ramen truck's tests with a save, a screen and a simulated cook. NextMove looks only
 * at the pictures that are drawn, as a player would, and names the control to press next, or
 * returns "" when it is best to wait. It keeps no plan between calls, so it also copes with a
 * kitchen that a test has changed.
 */
#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Bootstrap/Support/TruckStage.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"
#include "Pelmora.Truck0.Engine/Truck0Description.h"

namespace Pelmora::Truck0::Engine {

struct RamenPlayerSave : Bootstrap::TruckPlayerSave {
    RamenPlayerSave() : TruckPlayerSave(Truck0Description()) {}
};

// The ramen truck's screen, with a simulated player who cooks what the customers order.
class RamenStage : public Bootstrap::TruckStage {
public:
    explicit RamenStage(const RamenPlayerSave& save, bool inShop = false)
        : RamenStage({.Player = save.Source()}, inShop) {}
    explicit RamenStage(Presentation::TruckScreenHooks hooks, bool inShop = false)
        : TruckStage(Truck0Description(), std::move(hooks), inShop) {}

private:
    static constexpr std::string_view DishFolder = "Truck0/gameplay/maindish/";

    // `kind` is "pot" or "cup". Returns the index of the first one on the counter whose picture in `folder` has a name
    // that ends with `wanted`; -1 if there is none.
    int FindOnCounter(std::string_view folder, std::string_view kind, std::string_view wanted) const {
        int index = -1;
        for (const auto& art : Drawn()) {
            if (art.Kind != "art" || !art.Id.starts_with(std::string(folder) + std::string(kind)) || !IsOnCounter(art))
                continue;
            // Counts each pot or cup on the counter, wanted or not, so the result is also the
            // number in the control's name. If the first pot boils and the second is empty,
            // FindPot("pot0") gives 1, for "noodle.station-1".
            ++index;
            if (art.Id.substr(folder.size()).ends_with(wanted)) return index;
        }
        return -1;
    }
    int FindPot(std::string_view wanted) const { return FindOnCounter("Truck0/gameplay/main0/", "pot", wanted); }
    int FindCup(std::string_view wanted) const { return FindOnCounter("Truck0/gameplay/smalldish/", "cup", wanted); }

    std::string NextMove() const override {
        const auto station = [](int index) { return "noodle.station-" + std::to_string(index); };
        if (const int empty = FindPot("pot0"); empty >= 0) return station(empty);
        if (Shows("Truck0/gameplay/tipjar/tipjar-coin0")) return "tip-jar";
        // Cups away from the counter belong to the customers' orders.
        const bool wantsTea = std::ranges::any_of(Drawn(),
            [](const auto& art) { return art.Id.starts_with("Truck0/gameplay/smalldish/cup") && !IsOnCounter(art); });
        if (const int full = FindCup("-1"); full >= 0 && wantsTea && FindCup("-0") != full)
            return "tea.cup-" + std::to_string(full);
        const bool isPouring =
            Shows("Truck0/gameplay/smalldish/pot0-pour") || Shows("Truck0/gameplay/smalldish/pot1-pour");
        if (FindCup("-0") >= 0 && !isPouring) return "tea.machine";

        const auto orders = Dishes(DishFolder, "bowl", false), plates = Dishes(DishFolder, "bowl", true);
        if (orders.empty()) return {};
        // Without a plate, the empty dish stands in. It fits every order, so the first order is
        // begun.
        const Dish plate = plates.empty() ? Dish{} : plates.front();
        const auto has = [](const Dish& dish, const std::string& part) {
            return std::ranges::find(dish, part) != dish.end();
        };
        for (const auto& order : orders) {
            // An order fits if it contains all that is on the plate already; parts still missing
            // are added one by one below.
            const bool fitsPlate = std::ranges::all_of(plate, [&](const auto& part) { return has(order, part); });
            if (!fitsPlate) continue;
            for (const auto& part : order) {
                if (has(plate, part)) continue;
                // Cuts the picture's name down to the bowl: "bowl1-0" becomes "bowl.bowl1".
                if (part.starts_with("bowl")) return "bowl." + part.substr(0, 5);
                if (part == "main1") return "broth";
                if (part != "main0") return "ingredient." + part;
                if (const int ready = FindPot("pot2"); ready >= 0) return station(ready);
                // The noodles are still boiling, so the cook waits.
                return {};
            }
            return "assembly.plate";
        }
        // Reached only with something on the plate that no order can use.
        return "hud.trash";
    }
};

}  // namespace Pelmora::Truck0::Engine
