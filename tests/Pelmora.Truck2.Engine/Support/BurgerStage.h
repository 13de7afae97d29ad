/*
 * Plays the burger truck from its pictures alone. The grill's pictures become a list of slots, and
 * the dishes on the board and in the orders become lists of parts. Each move compares these and
 * names the next control to press, or is empty if the player should wait. Nothing is remembered
 * between moves, so a customer who leaves simply changes the next choice.
 */
#pragma once

#include <algorithm>
#include <ranges>
#include <string>
#include <vector>

#include "Pelmora.Bootstrap/Support/TruckStage.h"
#include "Pelmora.Truck2.Engine/Truck2Description.h"

namespace Pelmora::Truck2::Engine {

struct BurgerPlayerSave : Bootstrap::TruckPlayerSave {
    BurgerPlayerSave() : TruckPlayerSave(Truck2Description()) {}
};

// The burger truck's screen, with a simulated player who builds what the customers order.
class BurgerStage : public Bootstrap::TruckStage {
public:
    explicit BurgerStage(const BurgerPlayerSave& save, bool inShop = false)
        : TruckStage(Truck2Description(), {.Player = save.Source()}, inShop) {}

    // Returns the picture in each slot of the grill, such as "main-cooked", or "main-addon0-cooked" with melted cheese.
    std::vector<std::string> Grill() const {
        constexpr std::string_view Folder = "Truck2/gameplay/main/";
        std::vector<std::string> slots;
        for (const auto& art : Drawn()) {
            if (art.Kind != "art" || !art.Id.starts_with(Folder) || art.Id.find("hotgas") != std::string::npos)
                continue;
            const auto name = art.Id.substr(Folder.size());
            // Melted cheese is a second picture over its patty. It renames the last slot instead
            // of adding one, so that positions in the list stay equal to the numbers of the grill
            // controls. It therefore has to be drawn after its patty.
            if (name.starts_with("main-addon0")) slots.back() = name;
            else slots.push_back(name);
        }
        return slots;
    }

private:
    std::string NextMove() const override {
        const auto grill = Grill();
        // Gives the control of the first slot with this picture, such as "grill.2" for the third
        // slot, or "" if there is none.
        const auto find = [&](std::string_view patty) {
            const auto slot = std::ranges::find(grill, patty);
            return slot == grill.end() ? std::string() : "grill." + std::to_string(slot - grill.begin());
        };
        // The order of these checks is the player's priority: tips, a full grill, fries, and only
        // then the burger.
        if (Shows("Truck0/gameplay/tipjar/tipjar-coin0")) return "tip-jar";
        if (!find("main-unlocked").empty()) return "ingredient.main";
        const bool wantsFries = std::ranges::any_of(Drawn(), [](const auto& art) {
            return art.Id.starts_with("Truck2/gameplay/smalldish/sidedish") && !IsOnCounter(art);
        });
        if (wantsFries && Shows("fries.serve.0")) return "fries.serve.0";
        if (Shows("Truck2/gameplay/smalldish/fryer0") && !Shows("fries.serve.0")) return "fryer.start";

        constexpr std::string_view Folder = "Truck2/gameplay/maindish/";
        const auto orders = Dishes(Folder, "-bottom", false), boards = Dishes(Folder, "-bottom", true);
        const Dish board = boards.empty() ? Dish{} : boards.front();
        for (const auto& order : orders) {
            if (order == board) return "assembly.submit";
            // An empty board begins like any order, so the first order is started. A full match
            // has returned above, so a board that passes here is shorter than the order and the
            // index below is valid.
            const bool beginsLikeBoard =
                board.size() <= order.size() && std::ranges::equal(board, order | std::views::take(board.size()));
            if (!beginsLikeBoard) continue;
            const auto& part = order[board.size()];  // the next part to add
            if (part.starts_with("bowl")) return "bun." + part.substr(4, 1);
            if (part != "main") return "ingredient." + part;
            // Cheese melts on the grill, so it must be on the patty before the patty is taken.
            // While nothing is cooked, the result is empty and the player waits.
            const bool wantsCheese = std::ranges::find(order, "addon0") != order.end();
            if (!wantsCheese) return find("main-cooked");
            const auto ready = find("main-addon0-cooked");
            const bool needsCheese = ready.empty() && !find("main-cooked").empty();
            return needsCheese ? "ingredient.addon0" : ready;
        }
        // No order can be reached from this board any more. With no orders at all, it is kept for
        // the next customer.
        return orders.empty() ? "" : "hud.trash";
    }
};

}  // namespace Pelmora::Truck2::Engine
