#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/QueuedKitchenRules.h"
#include "Pelmora.Truck2.Domain/Gameplay/BurgerLoadout.h"

namespace Pelmora::Truck2::Domain {

enum class PattyState : std::int32_t { Locked, Empty, Cooking, Cooked, MeltingCheese, CheeseReady };
enum class BunTrayState : std::int32_t { Full, TopOnly, Replenishing };
enum class BurgerAssemblyPhase : std::int32_t { Empty, Bottom, Lettuce, Patty, Tomato, Closed };
enum class FryerState : std::int32_t { Idle, Cooking };

// The rules of a run in the burger truck. The player builds every burger in this order: bottom bun, lettuce, patty with
// melted cheese, tomato, top bun.
class Truck2GameplayRules final : public Core::Domain::QueuedKitchenRules {
public:
    static constexpr std::int64_t PattyMilliseconds = 6000;
    static constexpr std::int64_t CheeseMilliseconds = 1000;
    static constexpr std::int64_t BunRefillMilliseconds = 500;

    explicit Truck2GameplayRules(BurgerLoadout loadout);

    const BurgerLoadout& Loadout() const { return loadout; }
    Core::Domain::RunConfiguration Configuration() const override;
    std::string CaptureOutcomeCanonical() const override;

    // The four slots of the grill. PattyEnds() are the times when a patty is cooked or its cheese has melted.
    const std::array<PattyState, 4>& Patties() const { return patties; }
    const std::array<std::int64_t, 4>& PattyEnds() const { return pattyEnds; }
    // The trays of classic buns (0) and potato buns (1).
    const std::array<BunTrayState, 2>& Trays() const { return trays; }

    // The burger on the board: how far it is assembled, its bun and its addons.
    BurgerAssemblyPhase AssemblyPhase() const { return assemblyPhase; }
    std::int32_t AssemblyBun() const { return assemblyBun; }  // -1 if the board is empty
    BurgerAddons AssemblyAddons() const { return assemblyAddons; }

    FryerState Fryer() const { return fryer; }
    std::int64_t FryerEnds() const { return fryerEnds; }
    std::int32_t FriesInventory() const { return friesInventory; }

    const BurgerRecipe& RecipeOf(const Core::Domain::QueuedCustomer& customer) const {
        return orderedRecipes[static_cast<std::size_t>(customer.Sequence) - 1];
    }
    std::int32_t DiscardedBurgerCount() const { return discardedBurgers; }
    std::int32_t FriesOverflowCount() const { return friesOverflow; }

private:
    using Effects = Core::Domain::RunRuleEffects;

    Handling HandleKitchenCommand(const Core::Domain::GameplayCommand& command) override;
    bool HandleKitchenAction(std::string_view kind, std::int32_t index, Effects& effects) override;
    bool TakeOrder(std::int64_t sequence) override;
    std::int32_t ExtraComponents(const Core::Domain::QueuedCustomer& customer) const override;
    void ClearKitchen() override;
    std::int32_t WastedDishes() const override { return friesOverflow; }

    // Each function carries out one command of the player. `target` is the number of the grill slot or bun tray; all
    // other commands ignore their target.
    Handling Cook(const std::string&);
    Handling AddCheese(const std::string&);
    Handling TakePatty(const std::string& target);
    Handling PlaceBun(const std::string& target);
    Handling AddLettuce(const std::string&);
    Handling AddTomato(const std::string&);
    Handling Submit(const std::string&);
    Handling Discard(const std::string&);
    Handling Fry(const std::string&);
    Handling ServeFries(const std::string&);

    Handling Heat(PattyState from, PattyState to, std::int64_t duration, const char* device, const char* refusal);
    Handling AddOnTop(BurgerAddon addon, BurgerAssemblyPhase below, BurgerAssemblyPhase then, const char* event);
    void ClearAssembly();
    // Returns the version of the rules: 3 today, 2 before toppings had tiers, 1 before customers arrived in waves.
    std::int32_t Generation() const;
    const char* Kind() const { return loadout.Production ? "owned" : "preview"; }
    std::string RulesVersion() const;

    const BurgerLoadout loadout;
    std::array<PattyState, 4> patties{};
    std::array<std::int64_t, 4> pattyEnds{};
    std::array<BunTrayState, 2> trays{};
    BurgerAssemblyPhase assemblyPhase = BurgerAssemblyPhase::Empty;
    std::int32_t assemblyBun = -1;
    BurgerAddons assemblyAddons;
    FryerState fryer = FryerState::Idle;
    std::int64_t fryerEnds = 0;
    std::int32_t friesInventory = 0;

    std::vector<BurgerRecipe> orderedRecipes;  // the burger of each customer, in order of arrival
    std::int32_t cookedPatties = 0, takenPatties = 0, discardedBurgers = 0;
    std::int32_t friedFriesTotal = 0, servedFries = 0, friesOverflow = 0;
};

using BurgerRun = Core::Domain::TruckRunOf<Truck2GameplayRules>;

}  // namespace Pelmora::Truck2::Domain
