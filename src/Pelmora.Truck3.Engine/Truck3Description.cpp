/*
 * Builds the record through which the rest of the game knows the truck: its content, pictures,
 * music, sounds, and the functions that create a run and a screen. A new run gets its loadout from
 * the newest shop catalog, resolved with the items the player has bought. The screen reads the
 * same record back when it is constructed.
 */
#include "Pelmora.Truck3.Engine/Truck3Description.h"

#include "Pelmora.Truck3.Application/Shop/Truck3ShopCatalog.h"
#include "Pelmora.Truck3.Application/Truck3ContentDescriptor.h"
#include "Pelmora.Truck3.Domain/Gameplay/Truck3GameplayRules.h"
#include "Pelmora.Truck3.Engine/Gameplay/Truck3GameplayBinding.h"

namespace Pelmora::Truck3::Engine {

namespace {

std::unique_ptr<Core::Domain::TruckRun> CreateRun(const Core::Application::TruckProgressState&, const std::string& name,
    std::uint64_t seed, std::span<const std::string> purchasedItemIds) {
    using namespace Application;
    using enum Domain::CakeRunPurpose;
    // Until players can enter the truck, its runs are research.
    const auto purpose = Truck3Description().Content.Registration.GameplayReady() ? Gameplay : IsolatedResearch;
    // The seed and the purchases are passed on unchanged; the saved progress has no influence on
    // the run.
    return std::make_unique<Domain::CakeRun>(Core::Domain::RunSessionId("truck3.run." + name), seed,
        Truck3ShopCatalog::Newest()->Resolve(purchasedItemIds, CakeRuntimeParameters::DevelopmentDefaults(), purpose));
}

}  // namespace

const Presentation::TruckDescription& Truck3Description() {
    using Binding = Truck3GameplayBinding;
    // Built at the first call and then shared. CreateRun calls this function itself, so it may
    // only be stored here and not run while the record is being built.
    static const Presentation::TruckDescription description{
        .Content = Application::Truck3ContentDescriptor::Create(),
        .SettlementIconPath = "Truck3/end-dialogue/icon-truck3",
        .Pictures = "Truck3",
        .Music = "Shared/Audio/Bgm/truck3",
        .Sounds = {Binding::Mixture, Binding::Baking, Binding::CakeReady, Binding::Cream, Binding::Chocolate},
        .CreateRun = CreateRun,
        .CreateScreen = Presentation::CreateTruckScreen<Binding>,
    };
    return description;
}

}  // namespace Pelmora::Truck3::Engine
