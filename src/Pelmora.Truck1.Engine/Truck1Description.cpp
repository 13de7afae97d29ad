#include "Pelmora.Truck1.Engine/Truck1Description.h"

#include "Pelmora.Truck1.Application/Truck1ContentDescriptor.h"
#include "Pelmora.Truck1.Engine/Gameplay/Truck1GameplayBinding.h"

namespace Pelmora::Truck1::Engine {

const Presentation::TruckDescription& Truck1Description() {
    using Binding = Truck1GameplayBinding;
    static const Presentation::TruckDescription description{
        .Content = Application::Truck1ContentDescriptor::Create(),
        .Home = {Platform::Color::Bytes(226, 204, 189), "Shared/Home/truck1-bg", "Shared/Home/truck1-title"},
        .CardPath = "Shared/Trucks/icon-truck1",
        .SettlementIconPath = "Truck0/end-dialogue/icon-truck1",
        .Pictures = "Truck1",
        .Music = "Shared/Audio/Bgm/truck1",
        .Sounds = {Binding::Scoop, Binding::SlowCone, Binding::FastCone, Binding::Softserve},
        .CreateScreen = Presentation::CreateTruckScreen<Binding>,
    };
    return description;
}

}  // namespace Pelmora::Truck1::Engine
