/*
 * Tells the shared code what is special about the burger truck: its pictures, music and sounds,
 * and how to create a run and its screen. CreateRun() applies the purchases to the default
 * parameters and starts a run with the resulting loadout.
 */
#include "Pelmora.Truck2.Engine/Truck2Description.h"

#include "Pelmora.Truck2.Application/Shop/Truck2ShopCatalog.h"
#include "Pelmora.Truck2.Application/Truck2ContentDescriptor.h"
#include "Pelmora.Truck2.Domain/Gameplay/Truck2GameplayRules.h"
#include "Pelmora.Truck2.Engine/Gameplay/Truck2GameplayBinding.h"

namespace Pelmora::Truck2::Engine {

namespace {

// The progress has no name because it is not used, but the signature has to fit the CreateRun
// field of the description.
std::unique_ptr<Core::Domain::TruckRun> CreateRun(const Core::Application::TruckProgressState&, const std::string& name,
    std::uint64_t seed, std::span<const std::string> purchasedItemIds) {
    using namespace Application;
    return std::make_unique<Domain::BurgerRun>(Core::Domain::RunSessionId("truck2.run." + name), seed,
        Truck2ShopCatalog::Newest()->Resolve(purchasedItemIds, BurgerRuntimeParameters::CurrentGameplayDefaults()));
}

}  // namespace

// Built on the first call; later calls return a reference to the same object.
const Presentation::TruckDescription& Truck2Description() {
    using Binding = Truck2GameplayBinding;
    static const Presentation::TruckDescription description{
        .Content = Application::Truck2ContentDescriptor::Create(),
        .Home = {Platform::Color::Bytes(237, 208, 170), "Truck2/Home/truck2-bg", "Truck2/Home/truck2-title"},
        .CardPath = "Shared/Trucks/icon-truck2",
        .SettlementIconPath = "Truck2/end-dialogue/icon-truck2",
        .Pictures = "Truck2",
        .Music = "Shared/Audio/Bgm/truck2",
        .Sounds = {Binding::Sizzle, Binding::Melt, Binding::Frying},
        .CreateRun = CreateRun,
        .CreateScreen = Presentation::CreateTruckScreen<Binding>,
    };
    return description;
}

}  // namespace Pelmora::Truck2::Engine
