#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/QueuedKitchenRules.h"
#include "Pelmora.Truck3.Domain/Gameplay/CakeLoadout.h"

namespace Pelmora::Truck3::Domain {

enum class CakePanState : std::int32_t { Locked, Empty, Mixture, InOven };
enum class CakeOvenState : std::int32_t { Locked, Empty, Baking, Ready };
enum class ChocolateSlotState : std::int32_t { Locked, Empty, Filling, Ready };
enum class CakeAssemblyPhase : std::int32_t { Empty, Cake, Creamed };

struct CakePan {
    CakePanState State = CakePanState::Locked;
    std::int32_t Flavor = -1;     // -1 while the pan is empty
    std::int32_t OvenIndex = -1;  // -1 outside an oven
};

struct CakeOven {
    CakeOvenState State = CakeOvenState::Locked;
    std::int32_t PanIndex = -1;  // -1 while the oven is empty
    std::int64_t EndsAt = 0;     // when the current or last cake is ready
};

// A slot in which a cup fills with hot chocolate.
struct ChocolateSlot {
    ChocolateSlotState State = ChocolateSlotState::Locked;
    ChocolateAddons Addons;
    std::int64_t EndsAt = 0;  // when the current or last cup is full
};

// The rules of a run in the bundt-cake truck. The player fills a pan with dough, bakes it in an oven, and adds cream
// and a topping to the cake on the board. For hot chocolate, the player places a cup, which fills in 5 seconds.
class Truck3GameplayRules final : public Core::Domain::QueuedKitchenRules {
public:
    static constexpr char Version[] = "truck3-bundt-cake.research.v3";
    static constexpr std::int64_t ChocolateMilliseconds = 5000;

    explicit Truck3GameplayRules(CakeLoadout loadout);

    const CakeLoadout& Loadout() const { return loadout; }
    Core::Domain::RunConfiguration Configuration() const override;
    std::string CaptureOutcomeCanonical() const override;

    const std::array<CakePan, 3>& Pans() const { return pans; }
    const std::array<CakeOven, 2>& Ovens() const { return ovens; }
    const std::array<ChocolateSlot, 3>& Drinks() const { return drinks; }

    // Whether the board is empty, or has a cake without or with cream.
    CakeAssemblyPhase AssemblyPhase() const { return assemblyPhase; }
    std::int32_t AssemblyFlavor() const { return assemblyFlavor; }  // -1 if the board is empty
    std::int32_t AssemblyAddon() const { return assemblyAddon; }    // -1 without a topping

    const CakeOrder& OrderOf(const Core::Domain::QueuedCustomer& customer) const {
        return orders[static_cast<std::size_t>(customer.Sequence) - 1];
    }
    std::int32_t DiscardedCakeCount() const { return discardedCakes; }
    std::int32_t DiscardedChocolateCount() const { return discardedChocolates; }

private:
    using Effects = Core::Domain::RunRuleEffects;

    Handling HandleKitchenCommand(const Core::Domain::GameplayCommand& command) override;
    bool HandleKitchenAction(std::string_view kind, std::int32_t index, Effects& effects) override;
    bool TakeOrder(std::int64_t sequence) override;
    std::int32_t ExtraComponents(const Core::Domain::QueuedCustomer& customer) const override;
    void ClearKitchen() override;

    // The player's commands. `target` is a number, such as "0" for the first oven.
    Handling FillPan(const std::string& target);
    Handling BakePan(const std::string& target);
    Handling TakeCake(const std::string& target);
    Handling AddCream(const std::string&);
    Handling AddTopping(const std::string& target);
    Handling Submit(const std::string&);
    Handling Discard(const std::string&);
    Handling FillCup(const std::string&);
    Handling AddToDrink(const std::string& target);
    Handling ServeDrink(const std::string& target);

    void ClearAssembly();

    const CakeLoadout loadout;
    std::array<CakePan, 3> pans;
    std::array<CakeOven, 2> ovens;
    std::array<ChocolateSlot, 3> drinks;
    CakeAssemblyPhase assemblyPhase = CakeAssemblyPhase::Empty;
    std::int32_t assemblyFlavor = -1, assemblyAddon = -1;

    std::vector<CakeOrder> orders;  // the order of each customer, in order of arrival
    std::int32_t bakedCakes = 0, takenCakes = 0, discardedCakes = 0;
    std::int32_t filledChocolates = 0, servedChocolates = 0, discardedChocolates = 0;
};

using CakeRun = Core::Domain::TruckRunOf<Truck3GameplayRules>;

}  // namespace Pelmora::Truck3::Domain
