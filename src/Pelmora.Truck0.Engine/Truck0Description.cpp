#include "Pelmora.Truck0.Engine/Truck0Description.h"

#include "Pelmora.Truck0.Application/Truck0ContentDescriptor.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0GameplayBinding.h"

namespace Pelmora::Truck0::Engine {

const Presentation::TruckDescription& Truck0Description() {
    using Sounds = Truck0SoundEffectCoordinator;
    static const Presentation::TruckDescription description{
        .Content = Application::Truck0ContentDescriptor::Create(),
        .Home = {Platform::Color::Bytes(216, 203, 203), "Shared/Home/truck0-bg", "Shared/Home/truck0-title"},
        .CardPath = "Shared/Trucks/icon-truck0",
        .SettlementIconPath = "Truck0/end-dialogue/icon-truck0",
        .Pictures = "Truck0",
        .Music = "Shared/Audio/Bgm/truck0",
        .Sounds = {Sounds::Boil, Sounds::Noodle, Sounds::Soup, Sounds::Tea},
        .CreateScreen = Presentation::CreateTruckScreen<Truck0GameplayBinding>,
    };
    return description;
}

}  // namespace Pelmora::Truck0::Engine
