/*
 * Describes the ice-cream truck to the shared presentation code: its pictures, music and sounds,
 * and the two functions that create a run and its screen. Creating a run resolves the player's
 * purchases through the newest shop catalog into the loadout that the run is played with.
 */
#include "Pelmora.Truck1.Engine/Truck1Description.h"

#include "Pelmora.Truck1.Application/Shop/Truck1ShopCatalog.h"
#include "Pelmora.Truck1.Application/Truck1ContentDescriptor.h"
#include "Pelmora.Truck1.Engine/Gameplay/Truck1GameplayBinding.h"

namespace Pelmora::Truck1::Engine {

namespace {

// The progress has no name because nothing here reads it; it is there to fit the signature of the
// CreateRun field.
std::unique_ptr<Core::Domain::TruckRun> CreateRun(const Core::Application::TruckProgressState&, const std::string& name,
    std::uint64_t seed, std::span<const std::string> purchasedItemIds) {
    using namespace Application;
    return std::make_unique<Domain::Truck1Run>(
        Core::Domain::RunSessionId("truck1-" + name), seed, Truck1ShopCatalog::Newest()->Resolve(purchasedItemIds));
}

}  // namespace

const Presentation::TruckDescription& Truck1Description() {
    using Binding = Truck1GameplayBinding;
    // Built on the first call and kept until the program ends, so callers may hold on to the
    // reference.
    static const Presentation::TruckDescription description{
        .Content = Application::Truck1ContentDescriptor::Create(),
        .Home = {Platform::Color::Bytes(226, 204, 189), "Shared/Home/truck1-bg", "Shared/Home/truck1-title"},
        .CardPath = "Shared/Trucks/icon-truck1",
        .SettlementIconPath = "Truck0/end-dialogue/icon-truck1",  // the ramen truck's folder also has this icon
        .Pictures = "Truck1",
        .Music = "Shared/Audio/Bgm/truck1",
        .LoadingText = "truck1.runtime.loading",
        .Sounds = {Binding::Scoop, Binding::SlowCone, Binding::FastCone, Binding::Softserve},
        .CreateRun = CreateRun,
        .CreateScreen = Presentation::CreateTruckScreen<Binding>,
    };
    return description;
}

}  // namespace Pelmora::Truck1::Engine
